import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import type { ChallengeRecord } from '../src/core/records/challenges'
import { serveApp } from './app'
import { test } from './browserTest'
import { matchesOf } from './matches'
import { openPage } from './openPage'
import { button, signIn } from './steps'

/** The sample challenge, as the cloud has it. */
type Cup = Required<ChallengeRecord> & { participants: Record<string, { name: string; points: number }> }
declare const readChallenge: (id: string) => Promise<Cup>
const readCup = (page: Page) => page.evaluate(() => readChallenge('sampleWordCup'))

const app = serveApp({ isDeveloped: true })
const [anna] = sampleAccounts()
const TEAM = 'switzerland'
const answers = {
  'Which animal barks?': 'the dog',
  'Which animal lives in the water?': 'the fish',
  'Which animal gives us milk?': 'the cow',
}

async function signUp(page: Page) {
  await button(page, 'Which team do you play for?').click()
  await page.getByText('Switzerland').last().click()
  await button(page, 'Sign up now').click()
  await button(page, 'OK').click()
  await page.getByLabel('Your motto').fill('One word a day')
  await button(page, 'Sign up now').click()
  await button(page, 'OK').click()
  await page.getByText('My contribution').waitFor()
}

/** The posts stand beside each other, the newest first. */
async function openPost(page: Page, name: string) {
  await button(page, name).scrollIntoViewIfNeeded()
  await button(page, name).click()
}

async function watchFilm(page: Page) {
  await openPost(page, 'Watch the film')
  await page.waitForFunction(() => (document.querySelector('video')?.currentTime ?? 0) > 3)
  await button(page, 'Continue').click()
}

async function playQuiz(page: Page) {
  await openPost(page, 'Start the quiz')
  for (const [question, answer] of Object.entries(answers)) {
    // The card before offers some of the same answers.
    await page.getByText(question).waitFor()
    await button(page, answer).click()
  }
  const end = button(page, 'End session')
  while (!(await end.isVisible())) {
    const next = await page
      .getByRole('button')
      .last()
      .elementHandle({ timeout: 500 })
      .catch(() => null)
    // The end may have come meanwhile.
    if (next && !(await next.textContent())?.includes('End session')) await next.click({ timeout: 500 }).catch(() => {})
    await page.waitForTimeout(300)
  }
  await end.click()
}

async function winPoints(page: Page) {
  await openPost(page, 'Start the match')
  await matchesOf(app).playQuickly({ page, uid: anna.uid })
}

test('a film, a quiz and a match earn points for the learner and the team', async () => {
  const page = await app.open()
  await signIn(page, anna)
  await openPage(page, new URL(page.url()).origin, 'challenges')
  const before = await readCup(page)
  await signUp(page)

  const teamBefore = before.divisions.list?.[TEAM].points ?? 0
  let points = 0
  for (const earn of [watchFilm, playQuiz, winPoints]) {
    await page.getByText(`${points} Points`, { exact: true }).first().waitFor()
    await earn(page)
    // The cloud hears of the points a moment later.
    let cup = await readCup(page)
    for (; cup.participants[anna.uid].points === points; cup = await readCup(page)) await page.waitForTimeout(500)
    points = cup.participants[anna.uid].points
    await page.waitForTimeout(1000)
    assert.equal((await readCup(page)).divisions.list?.[TEAM].points, teamBefore + points)
  }
})
