// EXPO_PUBLIC_FORK chooses the edition that is built; everything else follows from it.
const editions = {
  quorvo: { name: 'Quorvo', scheme: 'quorvo', id: 'app.quorvo', color: '#64d950' },
  t8feldor: { name: 'Quorvo Business', scheme: 'quorvobusiness', id: 'app.quorvo.business', color: '#2b6cb0' },
}

const fork = process.env.EXPO_PUBLIC_FORK || 'quorvo'
const edition = editions[fork]
if (!edition)
  throw new Error(`EXPO_PUBLIC_FORK is "${fork}", but there are only ${Object.keys(editions).join(' and ')}`)

module.exports = {
  name: edition.name,
  slug: edition.scheme,
  scheme: edition.scheme,
  version: require('./package.json').version,
  orientation: 'portrait',
  userInterfaceStyle: 'light',
  platforms: ['android', 'ios', 'web'],
  icon: `./assets/editions/${fork}/icon.png`,
  web: { bundler: 'metro', output: 'single', favicon: `./assets/editions/${fork}/icon.png` },
  ios: { bundleIdentifier: edition.id, supportsTablet: true },
  android: {
    package: edition.id,
    adaptiveIcon: { foregroundImage: `./assets/editions/${fork}/icon.png`, backgroundColor: edition.color },
  },
  plugins: [
    ['./scripts/withRootComponent', 'tindrelApp'],
    [
      'expo-splash-screen',
      { image: `./assets/editions/${fork}/splash.png`, backgroundColor: '#ffffff', imageWidth: 220 },
    ],
  ],
}
