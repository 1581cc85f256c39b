import { test } from '../browserTest'
import { until } from '../steps'
import { playAsAnna, testPhone } from './testPhone'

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

test('the back key ends the search for an opponent, leaves a match, and never leads into it again', () =>
  playAsAnna('android', async (phone) => {
    const search = async () => {
      await phone.screen.press('DuzuDuver', () => phone.screen.sees('Find DuzuDuver'))
      await phone.screen.press('Find DuzuDuver', () => phone.screen.sees('Searching for an opponent...'))
    }
    const goBackTo = async (place: string, left: string) => {
      phone.pressBack()
      await until(() => phone.screen.sees(place) && !phone.screen.sees(left))
    }
    await search()
    await goBackTo('Find DuzuDuver', 'Searching for an opponent...')
    await search()
    await phone.screen.see('Ready')
    await goBackTo('Find DuzuDuver', 'Ready')
    await goBackTo('Start training', 'Find DuzuDuver')
  }))
