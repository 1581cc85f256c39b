import { testPhone } from './testPhone'

testPhone('ios', [
  // Only Android has them.
  ...['AccessibilityInfo', 'IntentAndroid', 'NativeModulesProxy', 'NativeUnimoduleProxy', 'SoundManager'],
  ...[
    'ExpoDevice.designName',
    'ExpoDevice.productName',
    'ExpoDevice.osBuildFingerprint',
    'ExpoDevice.platformApiLevel',
  ],
  // They belong to packages that aren't installed, or to none any more.
  ...['EXDevLauncher', 'ExpoGo', 'ExpoUpdates', 'FrameRateLogger', 'PlatformConstants.forceTouchAvailable'],
  // Looked for by those who listen, and not needed.
  ...['ExpoNotificationsEmitter.removeListeners', 'ExpoNotificationsHandlerModule.removeListeners'],
])
