import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { GameConstants } from '../src/core/GameConstants'
import { serveApp } from './app'
import { test } from './browserTest'
import { type Match, matchesOf, press, sideOf } from './matches'

const app = serveApp()
const { makeLearner, makeMatch, open, until, sidesOf, totalOf, checkResult, playHalves, playQuickly } = matchesOf(app)
const [anna, , , david] = sampleAccounts()
const { RESULTS } = GameConstants
/** The winner and the loser. */
const [quick, slow] = [{ points: 3 }, { pause: 4000 }]

/** What the result says on the device of each player, from the home side on. */
async function checkScreens(matchId: string, ...pages: Page[]) {
  const sides = sidesOf(matchId)
  for (const [index, page] of pages.entries()) {
    const { score, result } = sides[index]
    await page.getByLabel(sides.map((side) => side.score).join(' : '), { exact: true }).waitFor()
    await page.getByText(`${result === RESULTS.WON ? 2 * score : score} Points`, { exact: true }).waitFor()
  }
}

/** As by the other player's window, on the same screen. */
const cover = (page: Page) =>
  page.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })

/** The newest match of this home player. */
const matchOf = (uid: string) => {
  const matches = Object.entries(app.database().read('duzuDuveres') as Record<string, Match>)
  return matches.filter(([, { match }]) => match.homeUser?.userID === uid).at(-1)?.[0]
}

test('a friend link leads to a match with the same result on both devices, and to a rematch', async () => {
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
  await playQuickly({ ...david, page: one, ...quick }, { ...anna, page: other, ...slow })

  const matchId = await until(() => matchOf(david.uid))
  const results = await checkResult(matchId, before)
  assert.deepEqual(results, { [anna.uid]: RESULTS.LOST, [david.uid]: RESULTS.WON })
  await checkScreens(matchId, one, other)
  await press(one, 'Rematch')
  await other.getByText('You were challenged to a rematch.').waitFor()
})

test('strangers who meet by a match link can play, send emojis and ask for a rematch', async () => {
  const [mila, noah] = [await makeLearner('Mila'), await makeLearner('Noah')]
  const before = { [mila.uid]: totalOf(mila.uid), [noah.uid]: totalOf(noah.uid) }
  const [one, other] = await Promise.all([open(mila), open(noah)])
  makeMatch('strangers', sideOf(mila.uid, 'Mila'))
  await other.goto('/?matchID=strangers&eventPairKey=pair-strangers')
  await press(one, "Yes, let's go!")
  await press(one, 'Ready')
  await cover(one)
  await press(other, 'Ready')
  await playHalves({ ...noah, page: other, ...quick }, { ...mila, page: one, ...slow })
  await checkResult('strangers', before)

  await press(one, 'Send emoji')
  // A mouse reaches every kind, too.
  const kinds = one.getByRole('dialog').getByRole('tab')
  await kinds.nth(1).hover()
  await one.mouse.wheel(0, 1000)
  await until(async () => Number((await kinds.last().boundingBox())?.x) < 390)
  // One for which the list is to be scrolled.
  await one.getByText('🤔', { exact: true }).last().click()
  await other.getByText('🤔', { exact: true }).waitFor()
  // No rematch without a connection, and the points aren't counted once more.
  await one.context().setOffline(true)
  await press(one, 'Rematch')
  await press(one, 'OK')
  await one.getByText(`${sidesOf('strangers')[0].score} Points`, { exact: true }).waitFor()
  // An open app takes what comes out of its inbox at once.
  await one.context().close()
  await press(other, 'Add friend')
  await press(other, 'Yes')
  await press(other, 'OK')
  await until(() => JSON.stringify(app.database().read(`foreignEvents/${mila.uid}`))?.includes('"EventId":13'))
  await press(other, 'Rematch')
  await until(() => JSON.stringify(app.database().read(`duzuDuverInvites/${mila.uid}`))?.includes('"rematch":true'))
})
