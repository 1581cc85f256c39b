import assert from 'node:assert/strict'
import { test } from 'node:test'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { signIn } from './steps'

const app = serveApp()
const [anna, , , david] = sampleAccounts()
const WON = 3

/** The match that a tap leads to is no page to wait for. */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click({ noWaitAfter: true })

async function open(learner: { email: string; password: string }) {
  const page = await app.open()
  page.setDefaultTimeout(150_000)
  await signIn(page, learner)
  return page
}

async function until<Value>(find: () => Value | undefined | false | null): Promise<Value> {
  for (const end = Date.now() + 150_000; ; ) {
    const value = find()
    if (value) return value
    assert.ok(Date.now() < end, `${find}`)
    await new Promise((resolve) => setTimeout(resolve, 200))
  }
}

/** Answers whatever is asked, without much thought. */
const answer = (page: Page) =>
  page.evaluate(() => {
    const clock = document.querySelector('[role=timer]')?.getBoundingClientRect()
    if (!clock) return
    // The screens beneath have buttons, too.
    const answers = [...document.querySelectorAll<HTMLElement>('[role=button]')].filter((button) => {
      const { x, y, width, height } = button.getBoundingClientRect()
      return y > clock.bottom && button.contains(document.elementFromPoint(x + width / 2, y + height / 2))
    })
    answers[Date.now() % answers.length]?.click()
  })

/** Plays to the end. */
async function play(page: Page) {
  // Of what is drawn by lot, the first: exercises without words to put together. The screens' names need real lots.
  await page.evaluate(() => {
    const { random } = Math
    Math.random = Object.assign(() => random() / 1000, { random })
  })
  while (!(await page.getByText('Match result', { exact: true }).isVisible())) {
    await answer(page)
    await page.waitForTimeout(300)
  }
  await page.evaluate(() => {
    Math.random = (Math.random as unknown as Math).random
  })
}

interface Side {
  userID: string
  score: number
  result: number
}
const sidesOf = (matchId: string) => {
  const { homeUser, guestUser } = app.database().read(`duzuDuveres/${matchId}/match`) as Record<string, Side>
  return [homeUser, guestUser]
}
const totalOf = (uid: string) => (app.database().read(`users/${uid}/statistics/Score`) as number | null) ?? 0

/**
 * Score, result and points agree on both devices, in both histories and in the cloud, and are counted once. `before` has
 * the players' totals before the match.
 */
async function checkResult(matchId: string, before: Record<string, number>) {
  for (const [uid, total] of Object.entries(before)) {
    const place = `userMatches/${uid}/${matchId}`
    const entry = await until(() => app.database().read(place) as { score: string; result: number } | null)
    const sides = sidesOf(matchId)
    const own = sides.find(({ userID }) => userID === uid) as Side
    assert.deepEqual([entry.score, entry.result], [sides.map(({ score }) => score).join(':'), own.result])
    await until(() => totalOf(uid) === total + (own.result === WON ? 2 : 1) * own.score)
  }
}

/** The newest match of this home player. */
const matchOf = (uid: string) => {
  const matches = Object.entries(app.database().read('duzuDuveres') as Record<string, { match: { homeUser: Side } }>)
  return matches.filter(([, { match }]) => match.homeUser?.userID === uid).at(-1)?.[0]
}

test('a friend link leads to a match, whose result is the same everywhere', { timeout: 600_000 }, async () => {
  // Their popups would lie over the match.
  app.database().write('MilestonesV2', null)
  const before = { [anna.uid]: totalOf(anna.uid), [david.uid]: totalOf(david.uid) }
  const [one, other] = await Promise.all([open(david), open(anna)])
  const friend = Buffer.from(JSON.stringify({ name: 'Anna', character: '114-w-0', score: 1, timePlayed: 1 }))
  const link = { userId: anna.uid, friendData: friend.toString('base64'), eventPairKey: 'friends', sponsorID: '114' }
  await one.goto(`/?${new URLSearchParams(link)}`)
  await press(other, 'Not now')
  await press(one, 'Invite to a DuzuDuver')
  await press(one, 'OK')
  await press(other, 'Accept')
  await press(one, "Yes, let's go!")
  for (const page of [one, other]) await press(page, 'Ready')
  await Promise.all([play(one), play(other)])
  await checkResult(await until(() => matchOf(david.uid)), before)
})
