import assert from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import { before, describe, test as nodeTest } from 'node:test'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { GameConstants } from '../src/core/GameConstants'
import { serveApp } from './app'
import { signIn, until as waitUntil } from './steps'

const app = serveApp()
/** A match takes 105 seconds. */
const test = (name: string, run: () => Promise<void>) => nodeTest(name, { timeout: 600_000 }, run)
const [anna, , , david] = sampleAccounts()
const { MS_TIME_TO_END_HALF_TIME, MS_TIME_TO_END_MATCH, RESULTS } = GameConstants

const words: { Word: string; Transen: string }[] = JSON.parse(
  readFileSync('local-cloud/content/files/Words/Deutsch/Beginner/3.7.json', 'utf8'),
)
const meanings = Object.fromEntries(words.map(({ Word, Transen }) => [Word, Transen]))

interface Learner {
  uid: string
  email: string
  password: string
}

/** Somebody who knows as much as David, and nobody else. */
async function makeLearner(name: string): Promise<Learner> {
  const account = { email: `${name.toLowerCase()}@quorvo.example`, password: 'secret123' }
  const address = `${app.url()}/identitytoolkit.googleapis.com/v1/accounts:signUp`
  const answer = await fetch(address, { method: 'POST', body: JSON.stringify(account) })
  const uid: string = (await answer.json()).localId
  const record = structuredClone(app.database().read(`users/${david.uid}`)) as { user: object }
  Object.assign(record.user, { FirebaseId: uid, Name: name, Provider: 'Mail' })
  app.database().write(`users/${uid}`, record)
  return { uid, ...account }
}

const sideOf = (userID: string, userName: string, others = {}) => ({
  ...{ userID, userName, userCharacter: '1-m-2', sponsorId: 1, language: 'Deutsch', title: 'Beginner' },
  ...{ score: 0, errors: 0, result: 0, collectedPoints: false, ready: false, ...others },
})

/** As somebody leaves it who has invited others by a link, or whom a bot challenges. */
function makeMatch(matchId: string, homeUser: object, guestUser?: object) {
  const match = { homeUser, ...(guestUser && { guestUser }), eventPairKey: `pair-${matchId}`, version: 2 }
  app.database().write(`duzuDuveres/${matchId}`, { match, ping: { homeUser: 0, guestUser: 0 } })
  return match
}

/** The match that a tap leads to is no page to wait for. */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click({ noWaitAfter: true })

async function open(learner: { email: string; password: string }) {
  const page = await app.open()
  page.setDefaultTimeout(150_000)
  await signIn(page, learner)
  return page
}

/** Pages that nobody looks at any more would only slow down the others. */
const close = (...pages: Page[]) => Promise.all(pages.map((page) => page.context().close()))

/** The cloud's records, which may have to wait for the end of a match. */
const until = <Value,>(find: () => Value | undefined | false | null) => waitUntil(find, 150_000)

/** Taps the right answer, or any if the card asks for something else than a word's meaning. */
const answer = (page: Page) =>
  page.evaluate((meanings) => {
    const clock = document.querySelector('[role=timer]')?.getBoundingClientRect()
    if (!clock) return
    // The screens beneath have texts and buttons, too.
    const onShow = [...document.querySelectorAll<HTMLElement>('[role=button], div:not(:has(*))')].filter((element) => {
      const { x, y, width, height } = element.getBoundingClientRect()
      return y > clock.bottom && element.contains(document.elementFromPoint(x + width / 2, y + height / 2))
    })
    const question = onShow.find(({ textContent }) => textContent && textContent in meanings)?.textContent ?? ''
    const answers = onShow.filter((element) => element.role === 'button')
    const right = answers.find(({ textContent }) => textContent === meanings[question])
    const tapped = right ?? answers[Date.now() % answers.length]
    tapped?.click()
  }, meanings)

const seesResult = (page: Page) => page.getByText('Match result', { exact: true }).isVisible()

/** Plays until `isOver`, with a pause after each answer. */
async function play(page: Page, pause: number, isOver: () => boolean | Promise<boolean> = () => seesResult(page)) {
  // Of what is drawn by lot, the first: exercises that ask for a meaning. The screens' names need real lots.
  await page.evaluate(() => {
    const { random } = Math
    Math.random = Object.assign(() => random() / 1000, { random })
  })
  while (!(await isOver())) {
    await answer(page)
    await page.waitForTimeout(pause)
  }
  await page.evaluate(() => {
    Math.random = (Math.random as unknown as Math).random
  })
}
/** The quick one wins. */
const playBoth = (quick: Page, slow: Page) => Promise.all([play(quick, 1000), play(slow, 4000)])

interface Side {
  userID: string
  score: number
  result: number
  userDeviceStartTime?: number
}
interface Match {
  match: { homeUser: Side; guestUser: Side; serverStartTime?: number }
  ping: { homeUser: number; guestUser: number }
}
const read = (matchId: string) => app.database().read(`duzuDuveres/${matchId}`) as Match
const sidesOf = (matchId: string) => [read(matchId).match.homeUser, read(matchId).match.guestUser]
const totalOf = (uid: string) => (app.database().read(`users/${uid}/statistics/Score`) as number | null) ?? 0

/** Whether so much of the match is over, by the clocks of both devices. */
function isPast(matchId: string, time: number) {
  const start = read(matchId).match.serverStartTime
  return !!start && sidesOf(matchId).every((side) => (side.userDeviceStartTime || start) + time < Date.now())
}

/**
 * Score, result and points agree in the histories and in the cloud, and are counted once. `before` has the players'
 * totals before the match.
 */
async function checkResult(matchId: string, before: Record<string, number>) {
  const results: Record<string, number> = {}
  for (const [uid, total] of Object.entries(before)) {
    const place = `userMatches/${uid}/${matchId}`
    const entry = await until(() => app.database().read(place) as { score: string; result: number } | null)
    const sides = sidesOf(matchId)
    const own = sides.find(({ userID }) => userID === uid) as Side
    assert.deepEqual([entry.score, entry.result], [sides.map(({ score }) => score).join(':'), own.result])
    await until(() => totalOf(uid) === total + (own.result === RESULTS.WON ? 2 : 1) * own.score)
    results[uid] = own.result
  }
  return results
}

/** What the result says on the device of each player, from the home side on. */
async function checkScreens(matchId: string, ...pages: Page[]) {
  const sides = sidesOf(matchId)
  for (const [index, page] of pages.entries()) {
    const { score, result } = sides[index]
    await page.getByLabel(sides.map((side) => side.score).join(' : '), { exact: true }).waitFor()
    await page.getByText(`${result === RESULTS.WON ? 2 * score : score} Points`, { exact: true }).waitFor()
  }
}

/** The newest match of this home player. */
const matchOf = (uid: string) => {
  const matches = Object.entries(app.database().read('duzuDuveres') as Record<string, Match>)
  return matches.filter(([, { match }]) => match.homeUser?.userID === uid).at(-1)?.[0]
}

// Side by side, but no more players at a time than a busy machine can draw.
describe('live matches', { concurrency: 2 }, () => {
  // Their popups would lie over the matches.
  before(() => app.database().write('MilestonesV2', null))

  test('a friend link leads to a match, whose result is the same everywhere', async () => {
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
    await playBoth(one, other)

    const matchId = await until(() => matchOf(david.uid))
    const results = await checkResult(matchId, before)
    assert.deepEqual(results, { [anna.uid]: RESULTS.LOST, [david.uid]: RESULTS.WON })
    await checkScreens(matchId, one, other)
    await close(one, other)
  })

  test('strangers meet by a match link, answer each other and play again', async () => {
    const [mila, noah] = [await makeLearner('Mila'), await makeLearner('Noah')]
    const before = { [mila.uid]: totalOf(mila.uid), [noah.uid]: totalOf(noah.uid) }
    const [one, other] = await Promise.all([open(mila), open(noah)])
    makeMatch('strangers', sideOf(mila.uid, 'Mila'))
    await other.goto('/?matchID=strangers&eventPairKey=pair-strangers')
    await press(one, "Yes, let's go!")
    for (const page of [one, other]) await press(page, 'Ready')
    await playBoth(other, one)
    await checkResult('strangers', before)

    await press(one, 'Send emoji')
    await one.getByText('😄', { exact: true }).last().click()
    await other.getByText('😄', { exact: true }).waitFor()
    // An open app takes what comes out of its inbox at once.
    await close(one)
    await press(other, 'Add friend')
    await press(other, 'Yes')
    await press(other, 'OK')
    await until(() => JSON.stringify(app.database().read(`foreignEvents/${mila.uid}`))?.includes('"EventId":13'))
    await press(other, 'Rematch')
    await until(() => JSON.stringify(app.database().read(`duzuDuverInvites/${mila.uid}`))?.includes('"rematch":true'))
    await close(other)
  })

  test('who closes the app in the second half gets the result at the next start, and so does the other', async () => {
    const [olga, paul] = [await makeLearner('Olga'), await makeLearner('Paul')]
    const before = { [olga.uid]: totalOf(olga.uid), [paul.uid]: totalOf(paul.uid) }
    const [one, other] = await Promise.all([open(olga), open(paul)])
    makeMatch('closed', sideOf(olga.uid, 'Olga'))
    await other.goto('/?matchID=closed&eventPairKey=pair-closed')
    await press(one, "Yes, let's go!")
    for (const page of [one, other]) await press(page, 'Ready')
    const played = play(one, 4000)
    await play(other, 1000, () => isPast('closed', MS_TIME_TO_END_HALF_TIME + 10_000))
    await other.goto('about:blank')
    await one.getByText('Waiting for your opponent').waitFor()
    await until(() => isPast('closed', MS_TIME_TO_END_MATCH))
    await other.goto('/')
    await played
    await checkResult('closed', before)
    await close(one, other)
  })

  test('a match against a bot that was left in the first half is settled at a later start', async () => {
    const rosa = await makeLearner('Rosa')
    const before = totalOf(rosa.uid)
    const page = await open(rosa)
    const match = makeMatch('bot', sideOf(rosa.uid, 'Rosa'), sideOf('0', 'Mina', { userScore: 2500 }))
    const invite = { match, matchId: 'bot', inviteTime: Date.now(), inviterUserType: 'guestUser' }
    app.database().write(`duzuDuverInvites/${rosa.uid}/nowReady/pair-bot`, invite)
    await press(page, "Yes, let's go!")
    await press(page, 'Ready')
    await play(page, 500, () => sidesOf('bot')[0].score > 0)
    await page.goBack()
    await press(page, 'Yes, give up')
    await until(() => isPast('bot', MS_TIME_TO_END_MATCH))
    await page.reload()
    await checkResult('bot', { [rosa.uid]: before })
    assert.ok(totalOf(rosa.uid) > before)
    await close(page)
  })
})
