import assert from 'node:assert/strict'
import { existsSync } from 'node:fs'
import { join } from 'node:path'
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

/** A card whose picture is still on its way asks in another manner. */
const hasPictures = ({ folder }: Phone) =>
  german.words.every(({ Picture }) => existsSync(join(folder, 'documents', german.folder, Picture)))

/** The app ends in the middle of the training. */
async function answerFirstCards(phone: Phone, start: 'Start training' | 'Repeat words') {
  await until(() => hasPictures(phone))
  await phone.screen.press(start)
  phone.engine.evaluate('{ const random = Math.random; Math.random = () => random() / 1000 }')
  await phone.screen.press("Let's go")
  for (let card = 0; card < CARDS; card++) await answerCard(phone)
  phone.restart()
  await phone.screen.see('Repeat words')
}

type Steps = (phone: Phone, cloud: Cloud) => Promise<void>

/** Plays with a new phone. */
export async function play(system: System, steps: Steps) {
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
    await steps(phone, cloud)
    assert.deepEqual(phone.faults, [])
  } finally {
    phone.throwAway()
    await cloud.close()
  }
}

/** Anna has signed in. */
export const playAsAnna = (system: System, steps: Steps) =>
  play(system, async (phone, cloud) => {
    await phone.screen.press("I've been here before")
    await phone.screen.write('Email address', anna.email)
    await phone.screen.write('Password', anna.password)
    await phone.screen.press('Login')
    await phone.screen.see('Repeat words')
    await steps(phone, cloud)
  })

/** A user who doesn't register, with a first course and a word of their own. */
async function beginAnew(phone: Phone) {
  let { screen } = phone
  await screen.press("I'm new here")
  await screen.press('Continue', () => screen.sees("What's your name?"))
  await screen.write('Name', 'Kora')
  await screen.press('Continue', () => !screen.sees("What's your name?"))
  await screen.press('Choose a course...')
  await screen.press('German 1 - Beginner', () => screen.sees('Download'))
  await screen.press('Download')
  await screen.press('Go to course overview')
  await answerFirstCards(phone, 'Start training')
  screen = phone.screen
  await screen.press('Dictionary', () => screen.sees('Search...'))
  await screen.write('Search...', 'penguin')
  await screen.press('penguin', () => screen.sees('der Pinguin'))
  await screen.press('der Pinguin', () => screen.sees('Add to practice'))
  await screen.press('Add to practice')
  await screen.see('German')
}

/** `absent` are the native modules and members that packages ask for, but that this system doesn't have. */
export function testPhone(system: System, absent: string[]) {
  test('a user can sign in, is still there after a restart, and earns stars for the first cards', () =>
    playAsAnna(system, async (phone) => {
      phone.restart()
      await phone.screen.see('Repeat words')
      const stars = countStars(phone)
      await answerFirstCards(phone, 'Repeat words')
      await until(() => countStars(phone) === stars + CARDS)
      assert.deepEqual([...phone.missing].sort(), absent.sort())
    }))

  test('an unregistered user restored from a backup has the same courses, and can play matches', () =>
    play(system, async (phone) => {
      await beginAnew(phone)
      // Passwords and sessions are in no backup.
      phone.keychain.clear()
      phone.restart()
      await phone.screen.see('Repeat words')
      await until(() => countStars(phone) >= CARDS)
      await phone.screen.press('Profile', () => phone.screen.sees('Settings'))
      await phone.screen.press('Settings', () => phone.screen.sees('Add or remove courses'))
      await phone.screen.press('Add or remove courses')
      await phone.screen.see('German Personal')

      phone.restart()
      await phone.screen.see('Repeat words')
      await phone.screen.press('DuzuDuver', () => phone.screen.sees('Find DuzuDuver'))
      await phone.screen.press('Find DuzuDuver', () => phone.screen.sees('VS.'))
    }))

  test('a push token that arrives late is uploaded, and removed when the user logs out', () =>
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

  test('a tap on a reminder opens a training, but doesn’t interrupt one that is under way', () =>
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
