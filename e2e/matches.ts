import assert from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { GameConstants } from '../src/core/GameConstants'
import type { ServedApp } from './app'
import { button, until as waitUntil } from './steps'

const { MS_TIME_TO_END_FIRST_HALF, RESULTS } = GameConstants
const [, , , david] = sampleAccounts()

const words: { Word: string; Transen: string }[] = JSON.parse(
  readFileSync('local-cloud/content/files/Words/Deutsch/Beginner.json', 'utf8'),
)
const meanings = Object.fromEntries(words.map(({ Word, Transen }) => [Word, Transen]))

interface Learner {
  uid: string
  email: string
  password: string
}

interface Side {
  userID: string
  score: number
  result: number
  userDeviceStartTime?: number
}

export interface Match {
  match: { homeUser: Side; guestUser: Side; serverStartTime?: number }
  ping: { homeUser: number; guestUser: number }
}

export const sideOf = (userID: string, userName: string, others = {}) => ({
  ...{ userID, userName, userCharacter: '1-m-2', sponsorId: 1, language: 'Deutsch', title: 'Beginner' },
  ...{ score: 0, errors: 0, result: 0, collectedPoints: false, ready: false, ...others },
})

export const press = (page: Page, name: string) => button(page, name).click()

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

const result = (page: Page) => page.getByText('Match result', { exact: true })
const seesResult = (page: Page) => result(page).isVisible()

/** Plays until `isOver`, with a pause after each answer. */
export async function play(
  page: Page,
  pause: number,
  isOver: () => boolean | Promise<boolean> = () => seesResult(page),
) {
  // Near 0, random choices take the first: exercises that ask for a meaning. Screens' keys must differ.
  await page.evaluate(() => {
    const { random } = Math
    Math.random = Object.assign(() => random() / 1000, { random })
  })
  for (let next = 0; !(await isOver()); await page.waitForTimeout(200)) {
    if (Date.now() < next) continue
    await answer(page)
    next = Date.now() + pause
  }
  await page.evaluate(() => {
    Math.random = (Math.random as unknown as Math).random
  })
}

interface Player {
  uid: string
  page: Page
  /** After each answer, in milliseconds. */
  pause?: number
  /** How many each half has to bring. */
  points?: number
}

/** What the tests of live matches do and look up in the app that one file serves. */
export function matchesOf(app: ServedApp) {
  /** Makes a learner with David's progress, and no friends. */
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

  /** Stores a new match, as after an invitation by a link or a bot's challenge. */
  function makeMatch(matchId: string, homeUser: object, guestUser?: object) {
    const match = { homeUser, ...(guestUser && { guestUser }), eventPairKey: `pair-${matchId}`, version: 2 }
    app.database().write(`duzuDuveres/${matchId}`, { match, ping: { homeUser: 0, guestUser: 0 } })
    return match
  }

  async function open(learner: Learner) {
    const page = await app.openAs(learner)
    page.setDefaultTimeout(150_000)
    return page
  }

  /** The cloud's records, which may have to wait for the end of a match. */
  const until = <Value>(find: () => Value | undefined | false | null) => waitUntil(find, 150_000)

  const read = (matchId: string) => app.database().read(`duzuDuveres/${matchId}`) as Match
  const sidesOf = (matchId: string) => [read(matchId).match.homeUser, read(matchId).match.guestUser]
  const totalOf = (uid: string) => (app.database().read(`users/${uid}/statistics/Score`) as number | null) ?? 0

  /** Whether so much of the match is over, by the clocks of both devices. */
  function isPast(matchId: string, time: number) {
    const start = read(matchId).match.serverStartTime
    return !!start && sidesOf(matchId).every((side) => (side.userDeviceStartTime || start) + time < app.now())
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

  /** A player's score in all matches. */
  function scoreOf(uid: string) {
    const matches = Object.values(app.database().read('duzuDuveres') as Record<string, Match>)
    const sides = matches.flatMap(({ match }) => [match.homeUser, match.guestUser])
    return sides.reduce((sum, side) => sum + (side?.userID === uid ? side.score : 0), 0)
  }

  /** Each half is over as soon as everybody has their points. */
  async function playHalves(...players: Player[]) {
    for (let half = 1; half <= 2; half++) {
      const winPoints = ({ uid, page, pause = 300, points = 1 }: Player) => {
        const wanted = scoreOf(uid) + points
        return play(page, pause, async () => scoreOf(uid) >= wanted || (await seesResult(page)))
      }
      await Promise.all(players.map(winPoints))
      await app.passTime(MS_TIME_TO_END_FIRST_HALF)
    }
    for (const { page } of players) await result(page).waitFor()
  }

  /** From the lobby to the result. */
  async function playQuickly(...players: Player[]) {
    for (const { page } of players) await press(page, 'Ready')
    await playHalves(...players)
  }

  return { makeLearner, makeMatch, open, until, read, sidesOf, totalOf, isPast, checkResult, playHalves, playQuickly }
}
