import assert from 'node:assert/strict'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { test } from './browserTest'
import { english, openLearner, openPictures, pictures, playRound } from './rounds'
import { button, pressOnceLoaded, wordsOf } from './steps'

const app = serveApp({ tellsGoals: true })
const [anna, ben] = sampleAccounts()

test('twelve chosen words are learnt in three rounds', async () => {
  const page = await openLearner(app, anna)
  await openPictures(page)
  await page.getByRole('button', { name: /^You and your things/ }).click()
  await page.getByRole('button', { name: /^The body/ }).click()
  await page.getByRole('checkbox', { name: 'The body' }).click()
  await pressOnceLoaded(page, button(page, 'Start training').last(), button(page, 'Next'))
  for (const [learnt, count] of [
    [5, 5],
    [9, 4],
    [12, 3],
  ]) {
    assert.equal((await playRound(page, pictures)).cards.length, 2 * count)
    await page.getByText(`Selected words learned: ${learnt}/12`).waitFor()
    await button(page, 'Continue training').click()
    if (learnt < 12) await button(page, "Let's go").click()
  }
})

test('a round unlocks a subtopic, and the next round teaches it', async () => {
  // In German, "next" and "continue" are the same word.
  app.database().write(`users/${ben.uid}/user/Locale`, 'es')
  const page = await openLearner(app, ben, 'es')
  const word = await wordsOf(page)
  const press = (name: string) => page.getByText(name, { exact: true }).last().click()
  await press('Comer y beber')
  await press('Fruta')
  await press(word('TRAINING_DESCRIPTION__BUTTON_START_TRAINING'))
  await press(word('BUTTON__LETS_GO_WITHOUT_EXCLAMATION_MARK'))
  const { cards } = await playRound(page, english)
  assert.equal(cards.length, 10)
  await page.getByText(word('TITLE__SUBTOPIC_UNLOCKED')).waitFor()
  await press(word('ALERT_TRAINING__QUESTIONING_CONTINUE'))
  await page.getByText('apple', { exact: true }).waitFor()
  await page.goBack()
  await page.getByText(word('SUCCESS_WOW')).waitFor()
  await press(word('BUTTON__FINISH_TRAINING'))
  await page.getByRole('tablist').waitFor()
})
