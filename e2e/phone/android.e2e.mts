import assert from 'node:assert/strict'
import { setTimeout as pause } from 'node:timers/promises'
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

/** What the app notes with each notification. */
interface Planned {
  type: string
  _at: number
}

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
    await goBackTo(phone, 'Repeat words', 'Find DuzuDuver')
  }))

test('the back key leads from words and old results to where they were opened', () =>
  playAsAnna('android', async (phone) => {
    await phone.screen.press('Dictionary', () => phone.screen.sees('Search...'))
    await phone.screen.write('Search...', 'penguin')
    await phone.screen.press('penguin', () => phone.screen.sees('der Pinguin'))
    await goBackTo(phone, 'Search...', 'der Pinguin')

    await phone.screen.press('Profile', () => phone.screen.sees('Show friends'))
    await phone.screen.press('Ben', () => phone.screen.sees('Remove friend'))
    await phone.screen.press('Anna 10:9 Ben', () => phone.screen.sees('Match result'))
    await goBackTo(phone, 'Remove friend', 'Match result')
    await goBackTo(phone, 'Show friends', 'Remove friend')
    await phone.screen.press('DuzuDuver', () => phone.screen.sees('Find DuzuDuver'))
  }))

test('reminders come on the chosen days, at the same hour after a journey, and end with a logout', () =>
  playAsAnna('android', async (phone) => {
    const planned = () => [...phone.notifications.planned.values()].map(({ content }) => content.data as Planned)
    const reminders = () => {
      const times = planned().flatMap(({ type, _at }) => (type === 'reminder' ? `${new Date(_at)}` : []))
      return [...new Set(times.map((time) => time.replace(/ .* 0?(\d+:\d+):.*/, ' $1')))].sort()
    }
    await phone.screen.press('Profile', () => phone.screen.sees('Change avatar'))
    await phone.screen.press('Settings', () => phone.screen.sees('Silent mode'))
    await phone.screen.press("Reminder isn't active", () => phone.screen.sees('Sunday'))
    const time = phone.screen.texts().find((text) => /^\d+:\d+$/.test(text))
    for (const day of ['Tuesday', 'Wednesday', 'Friday', 'Saturday', 'Sunday'])
      await phone.screen.press(day, () => !phone.screen.isChecked(day))
    await phone.screen.press('Save')
    await phone.screen.see('Reminder is active')
    const chosen = [`Mon ${time}`, `Thu ${time}`]
    assert.deepEqual(reminders(), chosen)

    // The app stays open on a flight, after which the learner comes back to it.
    phone.turnTo('background')
    process.env.TZ = 'Asia/Tokyo'
    assert.notDeepEqual(reminders(), chosen)
    phone.turnTo('active')
    await until(() => `${reminders()}` === `${chosen}`)
    delete process.env.TZ

    await phone.screen.press('Change user')
    await pause(1000)
    assert.deepEqual(
      planned().filter(({ type }) => type !== 'sponsorReminder'),
      [],
    )
  }))
