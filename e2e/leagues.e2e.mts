import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { monthKey } from '../src/basics/monthKey'
import { serveApp } from './app'
import { test } from './browserTest'
import { matchesOf } from './matches'
import { makeMortal, setSearchSecond, until } from './steps'

const app = serveApp()
const [anna, , , david] = sampleAccounts()
const CHALLENGE = '-QvMonthlyChallenge0'

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' }).last()
const openTab = (page: Page, number: number) => page.getByRole('tab').nth(number).click()
const openMatches = (page: Page) => openTab(page, 2)
const openProfile = (page: Page) => openTab(page, 4)

interface Account {
  uid: string
  name: string
}
const challenge = ({ uid }: { uid: string }, day = new Date()) =>
  app.database().read(`challengeLeagues/${CHALLENGE}/${monthKey(day.getTime())}/${uid}`) as
    | { data: { score: number }; matches?: Record<string, { score: number }> }
    | undefined
const totalOf = ({ uid }: Account) => app.database().read(`users/${uid}/statistics/Score`) as number
const leagueEntry = ({ uid }: Account) => {
  const league = app.database().read(`users/${uid}/user/QuorvoLeague`)
  return app.database().read(`quorvoLeagues/${league}/members/${uid}`) as { score: number } | undefined
}

const sumOf = (matches: { score: number }[]) => matches.reduce((sum, { score }) => sum + score, 0)

const rowOf = (page: Page, { name }: Account) => button(page, new RegExp(`\\d+\\.\\s*${name}`))
const pointsOf = async (page: Page, player: Account) =>
  Number((await rowOf(page, player).innerText()).match(/\d+$/)?.[0])

test('after a match between strangers, the challenge and the league show the new points', async () => {
  const players = [
    { ...anna, name: 'Anna' },
    { ...david, name: 'David' },
  ]
  const pages = await Promise.all(players.map((player) => app.openAs(player)))
  const before = players.map((player) => ({ total: totalOf(player), matches: 0, best: 0 }))
  for (const [index, page] of pages.entries()) {
    await openMatches(page)
    // Everybody who opens the tab takes part.
    await until(() => challenge(players[index]))
    const matches = Object.values(challenge(players[index])?.matches ?? {})
    Object.assign(before[index], { matches: matches.length, best: sumOf(matches) })
  }
  for (const page of pages) {
    await setSearchSecond(page, 10_000)
    await button(page, 'Find DuzuDuver').click()
  }
  await matchesOf(app).playQuickly(...players.map(({ uid }, index) => ({ uid, page: pages[index] })))

  // The two devices settle the match together: both stay until it is done.
  const results = await Promise.all(
    players.map(async (player, index) => {
      const { total, matches, best: bestBefore } = before[index]
      const entry = await until(() => {
        const found = challenge(player)
        return Object.keys(found?.matches ?? {}).length === matches + 1 && found
      })
      const best = sumOf(Object.values(entry.matches ?? {}))
      await until(() => challenge(player)?.data.score === best)
      await until(() => totalOf(player) === total + best - bestBefore && leagueEntry(player)?.score === totalOf(player))
      return { matches: matches + 1, best }
    }),
  )

  for (const [index, page] of pages.entries()) {
    const player = players[index]
    const { matches, best } = results[index]
    await page.reload()
    await openMatches(page)
    await page.getByText(`DuzuDuveres played: ${matches}`).waitFor()
    await page.getByText(`${best} points`, { exact: true }).waitFor()
    await button(page, /Your 20 best/).click()
    await button(page, 'Leaderboard').click()
    await until(async () => (await pointsOf(page, player)) === best)

    await openProfile(page)
    await button(page, /league/).click()
    await until(async () => (await pointsOf(page, player)) === totalOf(player))
    // The table goes to the user's row by itself.
    await page.waitForFunction(
      (row) => {
        const { top, bottom } = (row as Element).getBoundingClientRect()
        return top >= 0 && bottom <= innerHeight
      },
      await rowOf(page, player).elementHandle(),
    )
    await page.context().close()
  }
})

test('without a connection, every table shows an error and can be left', async () => {
  const page = await app.openAs(anna)
  let isReachable = false
  await page.context().routeWebSocket(/\/\.ws/, (socket) => (isReachable ? socket.connectToServer() : socket.close()))
  await page.reload()
  const missing = page.getByText('You need to have an internet connection.').last()
  const checkMissing = async () => {
    await button(page, 'Back').waitFor()
    await page.context().setOffline(true)
    await missing.waitFor()
    await page.context().setOffline(false)
  }

  await openMatches(page)
  await button(page, /Your 20 best/).click()
  const ownMatches = button(page, 'My best matches')
  for (const name of ['Leaderboard', 'Hall of fame', 'My best matches']) {
    await button(page, name).click()
    await checkMissing()
    await button(page, 'Back').click()
    // A table that still slides out has a button of the same name.
    await ownMatches.click({ trial: true })
    await page.waitForTimeout(500)
  }
  await openProfile(page)
  await button(page, /league/).click()
  await checkMissing()
  isReachable = true
  await button(page, /\d+\.\s*Anna/).waitFor()
})

test('an open match tab follows other players’ scores, and switches to the new month', async () => {
  const page = await app.openAs(anna)
  await openMatches(page)
  const now = new Date()
  const month = (offset: number) => new Date(now.getFullYear(), now.getMonth() + offset, 2, 12)
  const heading = (date: Date) => page.getByText(`${date.toLocaleString('en', { month: 'long' })} challenge`)
  await heading(now).waitFor()
  const comeBack = () => page.evaluate(() => window.dispatchEvent(new Event('focus')))
  const place = Number((await page.getByText(/^Place: \d/).innerText()).slice('Place: '.length))
  const rival = { name: 'Zoe', character: '1-w-1', score: 1_000_000, timestamp: 1 }
  app.database().write(`challengeLeagues/${CHALLENGE}/${monthKey(now.getTime())}/info/zoe`, rival)
  await comeBack()
  await page.getByText(`Place: ${place + 1}`).waitFor()

  await page.clock.setFixedTime(month(1))
  await comeBack()
  await heading(month(1)).waitFor()
  await until(() => challenge(anna, month(1)))
})

test('a table shows an error over a dead connection, and loads once it is back', async () => {
  const page = await app.openAs(anna)
  const line = await makeMortal(page)
  await page.reload()
  await openMatches(page)
  await button(page, /Your 20 best/).click()
  // So that the screen itself is there.
  await button(page, 'Hall of fame').click()
  await button(page, 'Back').click()
  await page.waitForTimeout(500)
  line.die()
  await button(page, 'Hall of fame').click()
  const missing = page.getByText('You need to have an internet connection.').last()
  await missing.waitFor()
  line.revive()
  await missing.waitFor({ state: 'hidden' })
})
