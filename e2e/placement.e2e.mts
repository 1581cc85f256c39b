import assert from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { serveApp } from './app'
import { test } from './browserTest'
import { wordsOf } from './steps'

const app = serveApp()

interface Row {
  Word: string
  Picture: string
}
const rows: Row[] = JSON.parse(readFileSync('src/placement/wordLists/EnglishTesting.json', 'utf8'))

type Words = Awaited<ReturnType<typeof wordsOf>>
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()

/** A new learner who speaks German, before the choice of the first English course. The test there is a short one. */
async function openOffer({ startpoints = [0, 8], duration = 10 } = {}) {
  const tests = Object.values(app.database().read('languageTests') as object)
  app.database().write(
    'languageTests',
    tests.map((each) => ({ ...each, startpoints, duration })),
  )
  const page = await app.open({ locale: 'de-DE' })
  const word = await wordsOf(page)
  await press(page, word('BUTTON_ONBOARDING__I_AM_NEW_HERE'))
  await press(page, word('GLOBAL_BUTTON__CONTINUE'))
  await page.getByLabel(word('FORM_PLACEHOLDER__PLAYER_NAME'), { exact: true }).fill('Kora')
  await press(page, word('GLOBAL_BUTTON__CONTINUE'))
  // A busy machine takes longer than learners wait for an account, and for the offer.
  const offer = page.getByText(word('LANGUAGE_TEST_INFO_RUFO_TEST_TITLE'))
  const retry = page.getByRole('button', { name: word('ALERT_BUTTON__RETRY'), exact: true })
  const firstCourse = page.getByText('Englisch Anfänger')
  for (;;) {
    await offer.or(retry).or(firstCourse).first().waitFor()
    if (await offer.isVisible()) return { page, word }
    if (await retry.isVisible()) await retry.click()
    else {
      await press(page, word('GLOBAL__BACK'))
      await press(page, word('GLOBAL_BUTTON__CONTINUE'))
    }
  }
}

const beginTest = (page: Page, word: Words) => page.getByText(word('LANGUAGE_TEST_INFO_RUFO_TEST_TITLE')).click()

/** Every question shows a word and four pictures; the bot knows nothing. */
const simplify = (page: Page) =>
  page.evaluate(() => {
    const random = Math.random
    Math.random = () => random() / 1000
  })

/** Answers until the test is over. Returns the number of right ones. */
async function play(page: Page, word: Words) {
  const start = page.getByRole('button', { name: word('BUTTON_ONBOARDING__START_WITH_THIS_COURSE'), exact: true })
  let asked = ''
  let score = 0
  while (!(await start.isVisible())) {
    const texts = (await page.getByText(/^[a-z ]+$/).allInnerTexts()).filter((text) => text !== asked)
    const row = rows.find(({ Word }) => texts.includes(Word))
    const picture = row && page.locator(`img[src$="/English/Testing/${row.Picture}"]`).last()
    if (!row || !(await picture?.isVisible())) continue
    await picture?.click()
    score++
    asked = row.Word
  }
  return score
}

test('a placement test ends with its last question, and recommends a course that can be started', async () => {
  const { page, word } = await openOffer({ duration: 600 })
  await simplify(page)
  await beginTest(page, word)
  const score = await play(page, word)
  assert.equal(score, 2 * rows.length)
  await page.getByText('Englisch in Bildern').waitFor()
  await press(page, word('BUTTON_ONBOARDING__START_WITH_THIS_COURSE'))
  await page.getByText('Kora!').waitFor()
})

test('a placement test without right answers recommends the first course', async () => {
  const { page, word } = await openOffer({ duration: 3 })
  await beginTest(page, word)
  await page.getByText(word('DESCRIPTION_ONBOARDING__YOUR_RECOMMENDED_COURSE')).waitFor()
  await page.getByText('Englisch Anfänger').waitFor()
})

test('a placement test that is left, fails or finds no course still leads to the choice of courses', async () => {
  const { page, word } = await openOffer({ startpoints: [5, 8], duration: 600 })
  const question = page.locator('img[src*="/English/Testing/"]')
  const running = page.getByText(word('MESSAGE_MATCH__GET READY!')).or(question).first()
  const leaving = page.getByRole('dialog', { name: word('ALERT_MATCH__LEAVE_TITLE') })
  await beginTest(page, word)
  await running.waitFor()
  await press(page, word('GLOBAL__BACK'))
  await leaving.getByRole('button', { name: word('GLOBAL__NO') }).click()
  await page.goBack()
  await leaving.getByRole('button', { name: word('GLOBAL__YES') }).click()

  await page.context().setOffline(true)
  await beginTest(page, word)
  const failure = page.getByRole('dialog', { name: word('ALERT__ERROR_TITLE') })
  await failure.getByText(word('ALERT__NO_CONNECTION_MESSAGE')).waitFor()
  await failure.getByRole('button').click()
  await page.getByText('Englisch in Bildern').waitFor()
  await page.context().setOffline(false)
  await page.goBack()

  await beginTest(page, word)
  await running.waitFor()
  await app.passTime(700_000)
  await press(page, word('BUTTON_ONBOARDING__PICK_COURSE_MANUALLY'))
  await page.getByText('Englisch Anfänger').waitFor()
  assert.equal(await page.getByText(word('BUTTON_ONBOARDING__START_WITH_THIS_COURSE')).count(), 0)
})
