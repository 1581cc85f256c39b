import { test } from '../browserTest'
import { until } from '../steps'
import type { Phone } from './Phone'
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

const goBackTo = async (phone: Phone, place: string, left: string) => {
  phone.pressBack()
  await until(() => phone.screen.sees(place) && !phone.screen.sees(left))
}

test('the back key ends the search for an opponent, leaves a match, and never leads into it again', () =>
  playAsAnna('android', async (phone) => {
    const search = async () => {
      await phone.screen.press('DuzuDuver', () => phone.screen.sees('Find DuzuDuver'))
      await phone.screen.press('Find DuzuDuver', () => phone.screen.sees('Searching for an opponent...'))
    }
    await search()
    await goBackTo(phone, 'Find DuzuDuver', 'Searching for an opponent...')
    await search()
    await phone.screen.see('Ready')
    await goBackTo(phone, 'Find DuzuDuver', 'Ready')
    await goBackTo(phone, 'Start training', 'Find DuzuDuver')
  }))

test('the back key leads from words and old results to where they were opened', () =>
  playAsAnna('android', async (phone) => {
    await phone.screen.press('Dictionary', () => phone.screen.sees('Search...'))
    await phone.screen.write('Search...', 'penguin')
    await phone.screen.press('penguin', () => phone.screen.sees('Pinguin'))
    await goBackTo(phone, 'Search...', 'Pinguin')

    await phone.screen.press('Profile', () => phone.screen.sees('Show friends'))
    await phone.screen.press('Ben', () => phone.screen.sees('Remove friend'))
    await phone.screen.press('Anna 10:9 Ben', () => phone.screen.sees('Match result'))
    await goBackTo(phone, 'Remove friend', 'Match result')
    await goBackTo(phone, 'Show friends', 'Remove friend')
    await phone.screen.press('DuzuDuver', () => phone.screen.sees('Find DuzuDuver'))
  }))
