const { withShareExtension } = require('expo-share-extension/metro')
const { withLicences } = require('./scripts/licences')
const { checksumOfTables } = require('./src/texts/checksum')
const config = withLicences(withShareExtension(require('expo/metro-config').getDefaultConfig(__dirname)))

config.transformer.getTransformOptions = async (_, { platform }) => ({
  // Phones load a module when it is first used, by when screens can be measured. On the web, this breaks expo-video.
  transform: { experimentalImportSupport: true, inlineRequires: platform !== 'web' },
})

config.resolver.blockList = [
  config.resolver.blockList,
  // The packages that make pictures and courses have tools of their own, which are none of the app's.
  new RegExp(`^${__dirname.replace(/\W/g, '\\$&')}[/\\\\](art|courses)[/\\\\]node_modules[/\\\\]`),
  // The settings in .env come with the others. As a file, a development server puts it above them: then the app that
  // tests and `npm run dev` start would talk to a real project.
  /[/\\]\.env[^/\\]*$/,
].flat()

process.env.EXPO_PUBLIC_TEXTS = checksumOfTables()

// When the connection drops in the middle of an answer, Expo's fetch waits for ever on iPhones, and on Android returns the
// part that has come as the whole. React Native's fails.
process.env.EXPO_PUBLIC_USE_RN_FETCH = '1'

// EXPO_PUBLIC_… values are built into the bundle, but Metro's cache doesn't notice when they change. While developing, the
// cloud's address isn't, nor the checksum of the texts: the server hands them over by itself, and they change often.
const isHandedOver = (name) =>
  process.env.NODE_ENV === 'development' && ['EXPO_PUBLIC_CLOUD_URL', 'EXPO_PUBLIC_TEXTS'].includes(name)
const isBuiltIn = (name) => name.startsWith('EXPO_PUBLIC_') && !isHandedOver(name)
const builtIn = Object.entries(process.env).filter(([name]) => isBuiltIn(name))
config.cacheVersion = JSON.stringify(builtIn.sort())

module.exports = config
