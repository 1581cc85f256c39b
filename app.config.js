const { readdirSync, readFileSync } = require('node:fs')
const {
  AndroidConfig,
  withAndroidManifest,
  withAndroidStyles,
  withAppDelegate,
  withGradleProperties,
  withMainActivity,
} = require('expo/config-plugins')
const addLines = require('./src/platform/addLines')
const changeGenerated = require('./src/platform/changeGenerated')

// EXPO_PUBLIC_FORK chooses the edition that is built; everything else follows from it.
const { quorvo, t8feldor } = require('./src/basics/brand.json')
const editions = { quorvo, t8feldor }

const fork = process.env.EXPO_PUBLIC_FORK || 'quorvo'
const edition = editions[fork]
if (!edition)
  throw new Error(`EXPO_PUBLIC_FORK is "${fork}", but there are only ${Object.keys(editions).join(' and ')}`)

/** Stores take each number once. The app's settings are TypeScript, which Node 20 can't import. */
const [, versionNumber] = /VERSION_NUMBER: (\d+)/.exec(
  readFileSync(`${__dirname}/src/core/config/constants.ts`, 'utf8'),
)

/** The address under which Google's sign-in comes back to the app on iOS is the client id, turned round. */
const googleClientId = process.env.EXPO_PUBLIC_GOOGLE_IOS_CLIENT_ID
const googleScheme = googleClientId?.split('.').reverse().join('.')

/** Where the edition's links lead: phones open the app with them in place of the browser. */
const linkUrl = fork === 'quorvo' ? process.env.EXPO_PUBLIC_LINK_URL : process.env.EXPO_PUBLIC_LINK_URL_BUSINESS
const linkAddress = linkUrl ? new URL(linkUrl) : undefined

const icon = `./assets/editions/${fork}/icon.png`
const group = `group.${edition.id}`

/**
 * Why the system asks, shown when a learner first uses the feature. An iPhone also takes these languages for those of the
 * app: simple Japanese is none to it, and Pashto would turn a layout that runs from left to right.
 */
const reasons = require('./src/platform/reasons.json')
/** Languages that have another name here than on an iPhone. */
const tags = { br: 'pt-BR', cz: 'cs', er: 'es-AR', ex: 'es-MX', no: 'nb', zh: 'zh-Hans', zt: 'zh-Hant' }
const locales = Object.fromEntries(
  Object.entries(reasons).map(([code, { microphone, speech, camera, photos }]) => {
    const ios = {
      NSMicrophoneUsageDescription: microphone,
      NSSpeechRecognitionUsageDescription: speech,
      NSCameraUsageDescription: camera,
      NSPhotoLibraryUsageDescription: photos,
    }
    return [tags[code] ?? code, { ios }]
  }),
)

/** The phone starts the root component by the name under which index.ts registers it. */
function withRootComponent(config) {
  const named = withMainActivity(config, (mod) => {
    const name = /(?<=getMainComponentName\(\): String = )".*"/
    mod.modResults.contents = changeGenerated(mod.modResults.contents, name, '"tindrelApp"')
    return mod
  })
  return withAppDelegate(named, (mod) => {
    mod.modResults.contents = addLines(mod.modResults.contents, {
      tag: 'root-component',
      anchor: /class AppDelegate: .*ExpoReactNativeFactoryProvider/,
      offset: 1,
      newSrc: '  var reactNativeFactoryModuleName: String { "tindrelApp" }',
    })
    return mod
  })
}

/** The store keeps an app from devices that lack what its permissions are for, unless it says that it can do without. */
const optionalFeatures = ['camera', 'camera.autofocus', 'microphone', 'wifi']

/** Without these, Android would begin an open app anew when they change. */
const changesWithoutRestart = ['locale', 'layoutDirection', 'fontScale', 'fontWeightAdjustment', 'navigation']

/** Screens are measured once, at the start: the app always has the whole screen, upright. So has its dictionary. */
const withWholeScreen = (config) =>
  withAndroidManifest(config, (mod) => {
    for (const activity of AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults).activity) {
      const changes = activity.$['android:configChanges'].split('|')
      activity.$['android:configChanges'] = [...new Set([...changes, ...changesWithoutRestart])].join('|')
      activity.$['android:screenOrientation'] = 'portrait'
      activity.$['android:resizeableActivity'] = 'false'
      // Large screens would do as they like.
      const name = 'android.window.PROPERTY_COMPAT_ALLOW_RESTRICTED_RESIZABILITY'
      activity.property = [{ $: { 'android:name': name, 'android:value': 'true' } }]
    }
    return mod
  })

const withOptionalFeatures = (config) =>
  withAndroidManifest(config, (mod) => {
    mod.modResults.manifest['uses-feature'] = optionalFeatures.map((name) => ({
      $: { 'android:name': `android.hardware.${name}`, 'android:required': 'false' },
    }))
    return mod
  })

const withOwnTheme = (config) =>
  withAndroidStyles(config, (mod) => {
    const theme = mod.modResults.resources.style.find(({ $ }) => $.name === 'AppTheme')
    const switchOff = (name, since) => {
      const others = theme.item.filter((item) => item.$.name !== name)
      theme.item = [...others, { $: { name, 'tools:targetApi': since }, _: 'false' }]
    }
    // Texts without a colour of their own take the theme's: white ones, on a phone in dark mode.
    theme.$.parent = 'Theme.AppCompat.Light.NoActionBar'
    // In that mode, Xiaomi's phones repaint each app that doesn't refuse it, and some letters and icons vanish.
    switchOff('android:forceDarkAllowed', '29')
    // From Android 15 on, a text breaks before a letter that juts out of its room, as "J" and "f" do. React Native measures
    // without that, so the last letters or words would stand in an invisible line (react/react-native#53286).
    switchOff('android:useBoundsForWidth', '35')
    return mod
  })

/** Gradle checks what goes to the store, and often runs out of the memory that Expo allows it. */
const withMoreMemory = (config) =>
  withGradleProperties(config, (mod) => {
    const memory = mod.modResults.find(({ key }) => key === 'org.gradle.jvmargs')
    memory.value = changeGenerated(memory.value, /(?<=MaxMetaspaceSize=)\w+/, '1g')
    return mod
  })

/** The names of these files are those of the faces that they hold. */
const fonts = readdirSync(`${__dirname}/assets/fonts`)
  .filter((name) => name.endsWith('.ttf'))
  .map((name) => `./assets/fonts/${name}`)

module.exports = {
  name: edition.name,
  slug: edition.scheme,
  scheme: edition.scheme,
  version: require('./package.json').version,
  orientation: 'portrait',
  platforms: ['android', 'ios', 'web'],
  locales,
  icon,
  web: { bundler: 'metro', output: 'single', favicon: icon },
  ios: {
    bundleIdentifier: edition.id,
    buildNumber: versionNumber,
    supportsTablet: true,
    // The app keeps the size that it had at its start. So an iPad doesn't turn it, and resizes it in a few steps only.
    requireFullScreen: true,
    infoPlist: {
      // Else the system's own parts, such as the camera, speak English in the app, and its first start runs from left to right.
      CFBundleLocalizations: Object.keys(locales),
      'UISupportedInterfaceOrientations~ipad': [
        'UIInterfaceOrientationPortrait',
        'UIInterfaceOrientationPortraitUpsideDown',
      ],
    },
    usesAppleSignIn: true,
    associatedDomains: linkAddress && [`applinks:${linkAddress.hostname}`],
    userInterfaceStyle: 'light',
    // Apple refuses apps that ask how much space is free and don't say why. Expo's part that asks is ready-made, and its own
    // reason isn't in it.
    privacyManifests: {
      NSPrivacyAccessedAPITypes: [
        {
          NSPrivacyAccessedAPIType: 'NSPrivacyAccessedAPICategoryDiskSpace',
          NSPrivacyAccessedAPITypeReasons: ['E174.1'],
        },
      ],
    },
    // The dictionary extension reads the same entries and credentials.
    entitlements: {
      'com.apple.security.application-groups': [group, `${group}.indices`],
      'keychain-access-groups': [`$(AppIdentifierPrefix)${group}`],
    },
  },
  android: {
    package: edition.id,
    versionCode: Number(versionNumber),
    googleServicesFile: process.env.GOOGLE_SERVICES_FILE || undefined,
    // With it, expo-audio switches a call's loudspeaker on, and screen readers leave the headphones for it.
    blockedPermissions: ['android.permission.MODIFY_AUDIO_SETTINGS'],
    intentFilters: linkAddress && [
      {
        action: 'VIEW',
        category: ['BROWSABLE', 'DEFAULT'],
        autoVerify: true,
        data: { scheme: 'https', host: linkAddress.hostname, pathPrefix: linkAddress.pathname },
      },
    ],
    adaptiveIcon: {
      foregroundImage: `./assets/editions/${fork}/icon-foreground.png`,
      backgroundColor: edition.color,
    },
  },
  plugins: [
    [
      'expo-splash-screen',
      { image: `./assets/editions/${fork}/splash.png`, backgroundColor: '#ffffff', imageWidth: 220 },
    ],
    ['expo-font', { fonts }],
    // Android shows only the outline.
    ['expo-notifications', { icon: `./assets/editions/${fork}/splash.png`, color: edition.color }],
    ['expo-audio', { microphonePermission: reasons.en.microphone, enableBackgroundPlayback: false }],
    [
      'expo-speech-recognition',
      { microphonePermission: reasons.en.microphone, speechRecognitionPermission: reasons.en.speech },
    ],
    [
      'expo-camera',
      {
        cameraPermission: reasons.en.camera,
        microphonePermission: false,
        recordAudioAndroid: false,
        barcodeScannerEnabled: false,
      },
    ],
    ['expo-image-picker', { cameraPermission: reasons.en.camera, photosPermission: reasons.en.photos }],
    ...(googleScheme ? [['@react-native-google-signin/google-signin', { iosUrlScheme: googleScheme }]] : []),
    // The last of these plugins is the first to change a file: scenes are there when the root component gets its name.
    withRootComponent,
    ['expo-build-properties', { ios: { enableSceneSupport: true } }],
    withMoreMemory,
    withOwnTheme,
    withWholeScreen,
    withOptionalFeatures,
    './src/platform/mainActivity.plugin.js',
    './src/platform/backup.plugin.js',
    // The dictionary, for texts that are selected in other apps. It needs the beta of version 6: version 5 starts React
    // Native without Expo's modules, so that nothing stored can be read there.
    ['expo-share-extension', { activationRules: [{ type: 'text' }] }],
    ['./src/platform/textAction.plugin.js', { label: edition.name }],
  ],
}
