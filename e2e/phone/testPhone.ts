import assert from 'node:assert/strict'
import { type Cloud, startTemporaryCloud } from '../../local-cloud/server'
import { build } from '../../scripts/build.mts'
import { sampleAccounts } from '../../scripts/cloud.mts'
import { test } from '../browserTest'
import { german } from '../rounds'
import { until } from '../steps'
import type { System } from './nativeSources'
import { Phone } from './Phone'

const CARDS = 3
const [anna] = sampleAccounts()

/** The stars of all topics on the course's tab. */
const countStars = ({ screen }: Phone) =>
  screen.texts().reduce((sum, text) => sum + Number(/^(\d+)\/\d+$/.exec(text)?.[1] ?? 0), 0)

async function answerCard({ screen }: Phone) {
  const asked = await until(() =>
    german.words.find(({ Word, Picture }) => screen.sees(Word) && screen.shows(`/${german.folder}/${Picture}`)),
  )
  await screen.press(asked.Word, () => screen.sees('Next'))
  await screen.press('Next')
}

/** Plays with a new phone on which Anna has signed in. */
async function playAsAnna(system: System, play: (phone: Phone, cloud: Cloud) => Promise<void>) {
  await build(system, 'quorvo')
  const phone = await Phone.make(system)
  const cloud = await startTemporaryCloud()
  // From its second start on, the app reports what it otherwise only notes.
  cloud.database.write('SyncVersions/DebugLevel', 2)
  // No popups: neither for goals nor for a rating.
  cloud.database.write('MilestonesV2', null)
  cloud.database.write(`users/${anna.uid}/user/AppReviewGiven`, true)
  phone.cloudUrl = cloud.url
  try {
    phone.start()
    await phone.screen.press("I've been here before")
    await phone.screen.write('Email address', anna.email)
    await phone.screen.write('Password', anna.password)
    await phone.screen.press('Login')
    await phone.screen.see('Start training')
    await play(phone, cloud)
    assert.deepEqual(phone.faults, [])
  } finally {
    phone.throwAway()
    await cloud.close()
  }
}

/** `absent` are the native modules and members that packages ask for, but that this system doesn't have. */
export function testPhone(system: System, absent: string[]) {
  test('a learner signs in on a new phone, answers the first cards, and finds everything again', () =>
    playAsAnna(system, async (phone) => {
      phone.restart()
      await phone.screen.see('Start training')
      const stars = countStars(phone)
      await phone.screen.press('Start training')
      phone.engine.evaluate('{ const random = Math.random; Math.random = () => random() / 1000 }')
      await phone.screen.press("Let's go")
      for (let card = 0; card < CARDS; card++) await answerCard(phone)

      phone.restart()
      await phone.screen.see('Start training')
      await until(() => countStars(phone) === stars + CARDS)
      assert.deepEqual([...phone.missing].sort(), absent.sort())
    }))

  test('others reach the phone at the address that it gets late, until its learner leaves', () =>
    playAsAnna(system, async (phone, cloud) => {
      const place = `users/${anna.uid}/notificationTokens`
      const isKnown = () => Object.values(cloud.database.read(place) as object).includes(phone.notifications.pushToken)
      phone.notifications.pushToken = 'late'
      phone.tellPushToken('late')
      await until(isKnown)
      await phone.screen.press('Profile', () => phone.screen.sees('Change avatar'))
      await phone.screen.press('Settings', () => phone.screen.sees('Silent mode'))
      await phone.screen.press('Change user')
      await until(() => !isKnown())
    }))

  test('a reminder leads into the training, and not out of one that is under way', () =>
    playAsAnna(system, async (phone) => {
      const remind = (notificationKey: string) => phone.tapNotification({ data: { type: 'reminder', notificationKey } })
      remind('first')
      await phone.screen.press("Let's go")
      await phone.screen.see('Close')
      remind('second')
      // Where it led, there would be a new training by then.
      await phone.screen.press('Close', () => phone.screen.sees('Quit training'))
      remind('third')
      await phone.screen.press('Continue training')
      await phone.screen.see('Close')
    }))
}
