import { testPhone } from './testPhone'

testPhone('android', [
  // Only iOS has them.
  ...['AccessibilityManager', 'KeyboardObserver', 'LinkingManager'],
  ...['ExpoDevice.modelId', 'FileSystem.appleSharedContainers'],
  // They belong to packages that aren't installed, or to none any more.
  ...[
    'EXDevLauncher',
    'ExpoGo',
    'ExpoUpdates',
    'FrameRateLogger',
    'PlatformConstants.forceTouchAvailable',
    'RNEdgeToEdge',
  ],
  // Looked for by those who listen, and not needed.
  ...['ExpoNotificationsEmitter.removeListeners', 'ExpoNotificationsHandlerModule.removeListeners'],
])
