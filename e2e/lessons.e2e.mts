import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { test } from './browserTest'
import { until, waitForFiles, wordsOf } from './steps'

const app = serveApp({ tellsGoals: true })
const [, ben] = sampleAccounts()

/** Opens a lesson of Ben's, who learns English in German. */
async function openLesson(topic: string, lesson: string, { offline = false, hanging = /^never$/ } = {}) {
  const page = await app.openAs(ben, { locale: 'de' })
  const word = await wordsOf(page)
  const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
  await waitForFiles(page)
  await page.getByText(topic, { exact: true }).last().click()
  const entry = page.getByText(lesson, { exact: true }).last()
  await entry.waitFor()
  await page.context().setOffline(offline)
  await page.context().route(hanging, () => {})
  await entry.click()
  return { page, word, button }
}

type Lesson = Awaited<ReturnType<typeof openLesson>>

/** Past what there is to celebrate. */
async function goOnTo(result: string, { page, word, button }: Lesson) {
  const wanted = page.getByText(result, { exact: true })
  const goOn = button(word('GLOBAL_BUTTON__CONTINUE'))
  while (!(await wanted.isVisible())) {
    // The next screen may already lie over the button.
    if (await goOn.isVisible()) await goOn.click({ timeout: 1000 }).catch(() => {})
    await page.waitForTimeout(100)
  }
}

async function finish(result: string, lesson: Lesson) {
  await goOnTo(result, lesson)
  await lesson.button(lesson.word('BUTTON__FINISH_TRAINING')).click()
  await lesson.page.getByRole('tablist').waitFor()
}

const isPlaying = (page: Page, isSo: boolean) =>
  page.waitForFunction((wanted) => {
    const film = document.querySelector('video')
    return !!film && film.currentTime > 0 && film.paused !== wanted
  }, isSo)

const countDone = () =>
  Object.keys((app.database().read(`users/${ben.uid}/subtopicProgress`) as object | null) ?? {}).length

test('a film plays once there is a connection, and pauses while a word is translated', async () => {
  const lesson = await openLesson('Kennenlernen', 'Meine Familie', { offline: true })
  const { page, word, button } = lesson
  await page.getByText(word('ALERT__NO_CONNECTION_MESSAGE')).first().waitFor()
  await page.context().setOffline(false)
  await isPlaying(page, true)
  // It shall not end before a slow machine is through.
  await page.evaluate(() => Object.assign(document.querySelector('video') as object, { loop: true }))
  await button('mother').click()
  const translation = button('die Mutter')
  await translation.waitFor()
  await isPlaying(page, false)
  await translation.click()
  await translation.waitFor({ state: 'detached' })
  await isPlaying(page, true)

  // The controls fade while it plays, unless the keyboard is on them; it and screen readers still find them.
  const play = button(word('BUTTON__PLAY'))
  const place = page.getByRole('slider', { name: word('TITLE__PLAYBACK_POSITION') })
  const look = () => play.evaluate((element) => getComputedStyle(element.parentElement as Element).opacity)
  await until(async () => Number(await look()) < 0.1)
  await place.press('ArrowRight')
  await page.waitForTimeout(4500)
  assert.equal(await look(), '1')
  await button(word('TITLE__AUDIO')).click()
  await until(async () => Number(await look()) < 0.1)
  await page.keyboard.press('ArrowRight')
  await until(async () => (await look()) === '1')
  await play.press('Enter')
  await isPlaying(page, false)
  await play.press('Enter')
  await isPlaying(page, true)
  // A media key and the system do it without the app.
  await page.evaluate(() => document.querySelector('video')?.pause())
  await page.getByRole('button', { name: word('BUTTON__PLAY'), pressed: false }).press('Enter')
  await isPlaying(page, true)
  // Scrolling the text pauses the film.
  await button('mother').hover()
  await page.mouse.wheel(0, 10)
  await isPlaying(page, false)
  await play.press('Enter')
  await isPlaying(page, true)

  await button(word('DESCRIPTION_SETTINGS__VIDEO_RESOLUTION')).press('Enter')
  await page.getByRole('radio', { name: '480p', checked: true }).press(' ')
  await isPlaying(page, true)

  // Escape and the way back lead out of the full screen first.
  for (const leave of [() => page.keyboard.press('Escape'), () => page.goBack()]) {
    await button(word('TITLE__VIDEO')).press('Enter')
    await page.getByRole('switch').waitFor({ state: 'detached' })
    await leave()
    await page.getByRole('switch').waitFor()
  }
  await page.getByRole('switch').click()
  await page.getByText('Mutter', { exact: true }).waitFor()
  assert.equal(await button('Mutter').count(), 0)
  await button(word('BUTTON__SKIP_VIDEO')).click()
  await goOnTo('Angesehene Videos: 1', lesson)

  // Its result comes again when the lesson is closed.
  await button(word('GLOBAL__BACK')).click()
  // A tap right after that would count as a double tap.
  await page.waitForTimeout(400)
  await button(word('BUTTON_BADGES__CLOSE')).click()
  await button(word('GLOBAL__YES')).click()
  await finish('Angesehene Videos: 1', lesson)
  await until(() => countDone() === 1)
})

test('a film starts even if its text doesn’t load, and the text in the other language shows', async () => {
  const { page } = await openLesson('Kennenlernen', 'Meine Familie', { hanging: /en\.srt\?alt=media/ })
  await isPlaying(page, true)
  await page.getByRole('switch').click()
  await page.getByText('Mutter', { exact: true }).waitFor()
})

test('words of an article can be translated, and its result leads back to the article', async () => {
  const lesson = await openLesson('Essen und Trinken', 'Ein englisches Frühstück')
  const { page, word, button } = lesson
  await button('breakfast.').click()
  await button('das Frühstück').waitFor()
  await button(word('BUTTON_BADGES__CLOSE')).click()
  await button(word('GLOBAL__NO')).click()
  await button('das Frühstück').click()
  const close = async () => {
    await button(word('BUTTON_BADGES__CLOSE')).click()
    await button(word('GLOBAL__YES')).click()
  }
  await close()

  await goOnTo('Gelesene Artikel: 1', lesson)
  await button(word('GLOBAL__BACK')).click()
  await button('breakfast.').waitFor()
  await page.waitForTimeout(400)
  await close()
  await finish('Gelesene Artikel: 1', lesson)
})

test('repeating an exercise lesson adds only the points by which the result is better', async () => {
  const scoreOf = () => (app.database().read(`users/${ben.uid}/statistics`) as { Score: number }).Score
  const before = scoreOf()
  const lesson = await openLesson('Essen und Trinken', 'Was steht auf der Karte?')
  const { page, word, button } = lesson
  const play = async (last: string) => {
    await button('coffee').click()
    const bread = page.getByRole('button').filter({ has: page.locator('img[src$="/bread.png"]') })
    await bread.last().click()
    // The next card offers some of the same answers.
    await bread.first().waitFor({ state: 'detached' })
    await button('der Käse').click()
    await button(word('EXERCISES__CHECK_ANSWER')).waitFor()
    await page.keyboard.type('tea')
    await page.keyboard.press('Enter')
    await button('The bill, please.').click()
    await button(last).click()
  }
  await button(word('MESSAGE_MATCH__LETS_GO')).click()
  await play('rice')
  await goOnTo('+5', lesson)
  await button(word('BUTTON_CHALLENGE__TRY_AGAIN')).click()
  await play('juice')
  await goOnTo('5+1', lesson)
  await button(word('EXERCISE_OUTRO_BUTTON_SECONDARY')).click()
  await page.getByText('6/6', { exact: true }).waitFor()
  await until(() => scoreOf() >= before + 6)
  assert.equal(scoreOf(), before + 6)

  // The learner's profile knows it, too, and not only after the next start.
  const readPoints = async () => {
    await page.getByRole('tab').last().click()
    return page.locator(':text-matches("^\\\\d+/\\\\d+$"):visible').last().innerText()
  }
  const points = await readPoints()
  await page.reload()
  assert.equal(await readPoints(), points)
})
