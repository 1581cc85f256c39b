import assert from 'node:assert/strict'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { test } from './browserTest'
import { answer, german, openLearner, playRound, progressOn, simplify, startRound, statisticsOf } from './rounds'
import { button, until } from './steps'

const app = serveApp({ tellsGoals: true })
const [anna, , , david] = sampleAccounts()

test('new words are introduced, asked and known on another device, and a reached goal shows in the feed', async () => {
  const { Score } = statisticsOf(app, david)
  app.database().write('MilestonesV2/DeutschBeginner/4', {
    milestoneId: 190,
    course: { language: 'Deutsch', title: 'Beginner' },
    milestone: { type: 'PointsTotal', target: { amount: Score + 5 } },
    action: 'Ticker',
    data: { title: { default: 'Well done!' }, text: { default: 'You kicked five points.' }, image: '', videoPath: '' },
  })
  const page = await openLearner(app, david)
  await page.getByRole('button', { name: /^Greetings/ }).click()
  await button(page, 'Start training').click()
  await page.getByText('New words to learn from this topic: 4').waitFor()
  await button(page, "Let's go").click()
  const next = button(page, 'Next')
  for (const introduced of [13, 25]) {
    await page.locator(`[role=progressbar][aria-valuenow="${introduced}"]`).waitFor()
    await next.click()
  }
  // The second click of a double click passes none by.
  await page.locator('[role=progressbar][aria-valuenow="38"]').waitFor()
  await next.click({ trial: true })
  await page.mouse.down({ clickCount: 2 })
  await page.mouse.up({ clickCount: 2 })
  await page.waitForTimeout(500)
  const { cards } = await playRound(page, german)
  assert.deepEqual([cards.length, new Set(cards.slice(0, 2)).size, new Set(cards.slice(2)).size], [6, 1, 4])
  await page.getByText('+8').waitFor()

  await button(page, 'Finish training').click()
  await page.getByText('Wow!').waitFor()
  await until(() => statisticsOf(app, david).Score === Score + 8)
  await button(page, 'Finish training').click()
  await button(page, 'Repeat words').waitFor()
  await page.getByRole('tab', { name: /^Notifications/ }).click()
  await page.getByRole('tab', { name: 'Tailwind Bicycles' }).click()
  await page.getByText('You kicked five points.').waitFor()

  const other = await openLearner(app, david)
  const own = await progressOn(page, 'DeutschBeginner')
  assert.equal(own.length, 9)
  assert.deepEqual(await progressOn(other, 'DeutschBeginner'), own)
})

test('a failed word comes again; a second tap, a reload and a quit round count nothing twice', async () => {
  const before = statisticsOf(app, anna)
  const page = await openLearner(app, anna)
  await startRound(page)
  const { cards } = await playRound(page, german, { failed: 1 })
  assert.deepEqual([cards.length, cards[10]], [11, cards[1]])
  await page.getByText('Repetitions: 11').waitFor()

  await button(page, 'Continue training').dblclick()
  await button(page, "Let's go").dblclick()
  const known = await progressOn(page, 'DeutschBeginner')
  const word = await answer(page, german)
  await button(page, 'Next').waitFor()
  await page.reload()
  await button(page, 'Repeat words').waitFor()
  const changed = (await progressOn(page, 'DeutschBeginner')).filter((row, index) => `${row}` !== `${known[index]}`)
  assert.deepEqual(
    changed.map(([id]) => id),
    [word?.ID],
  )

  await simplify(page)
  await startRound(page)
  await answer(page, german)
  await button(page, 'Next').click()
  await page.goBack()
  await button(page, 'Done for today').click()
  await page.getByText('Wow!').waitFor()
  await until(() => statisticsOf(app, anna).SessionsCount > before.SessionsCount)
  const { Score, SessionsCount } = statisticsOf(app, anna)
  assert.deepEqual([Score, SessionsCount], [before.Score + 10, before.SessionsCount + 1])
})
