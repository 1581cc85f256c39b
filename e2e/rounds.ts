import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import type { SampleAccount } from '../local-cloud/content/readContent'
import type { ServedApp } from './app'
import { button, readDatabases, waitForFiles, wordsOf } from './steps'

interface Row {
  ID: number
  Word: string
  Picture: string
}
const rowsOf = (file: string): Row[] => JSON.parse(readFileSync(`local-cloud/content/files/Words/${file}.json`, 'utf8'))

export const german = { folder: 'Deutsch/Beginner', words: rowsOf('Deutsch/Beginner') }
export const english = { folder: 'English/Beginner', words: rowsOf('English/Beginner') }
export const pictures = { folder: 'English/Pictures', words: rowsOf('English/Pictures') }
type Course = typeof german

export async function openLearner(app: ServedApp, learner: SampleAccount, locale = 'en-GB') {
  const page = await app.openAs(learner, { locale })
  await waitForFiles(page)
  await simplify(page)
  return page
}

/** Makes every exercise the same, four words for a picture: the first that `src/training/exerciseChoice.ts` offers. */
export const simplify = (page: Page) =>
  page.evaluate(() => {
    const random = Math.random
    Math.random = () => random() / 1000
  })

/** How far the round is. The screens beneath have bars of their own. */
const progress = (page: Page) => page.getByRole('progressbar').last()

/** Answers the card on screen. Returns its word, or nothing when it was only introduced. */
export async function answer(page: Page, { folder, words }: Course, fails = false): Promise<Row | undefined> {
  const next = button(page, (await wordsOf(page))('BUTTON__NEXT'))
  let options: Row[] = []
  while (options.length < 4 && !(await next.isVisible())) {
    const names = await page.getByRole('button').allInnerTexts()
    options = words.filter(({ Word }) => names.includes(Word))
  }
  if (options.length < 4) return
  const shown = await Promise.all(
    options.map(({ Picture }) => page.locator(`img[src$="/${folder}/${Picture}"]`).count()),
  )
  const asked = options[shown.findIndex(Boolean)]
  if (fails) await button(page, options.find((option) => option !== asked)?.Word ?? '').click()
  await button(page, asked.Word).click()
  return asked
}

/**
 * Plays to the round's result, past whatever there is to celebrate. `failed` is the place of a card to fail. Returns
 * the cards' words, and how long the screen after the last one took.
 */
export async function playRound(page: Page, course: Course, { failed = -1 } = {}) {
  const cards: (string | undefined)[] = []
  let [end, wait] = [0, 0]
  const word = await wordsOf(page)
  const finish = button(page, word('BUTTON__FINISH_TRAINING'))
  const goOn = button(page, word('GLOBAL_BUTTON__CONTINUE'))
  while (!(await finish.isVisible())) {
    if (await goOn.isVisible()) {
      wait ||= Date.now() - end
      // The next screen may already lie over the button.
      await goOn.click({ timeout: 1000 }).catch(() => {})
    } else if (await progress(page).isVisible()) {
      const before = await progress(page).getAttribute('aria-valuenow')
      cards.push((await answer(page, course, cards.length === failed))?.Word)
      await button(page, word('BUTTON__NEXT')).click()
      end = Date.now()
      await page.waitForFunction((value) => {
        const bars = [...document.querySelectorAll('[role=progressbar]')].filter((bar) => bar.checkVisibility())
        return bars.pop()?.getAttribute('aria-valuenow') !== value
      }, before)
    }
  }
  return { cards, wait: wait || Date.now() - end }
}

/** The learner's words in a course, as the device has them: id, phase and due date. */
export async function progressOn(page: Page, course: string) {
  const [{ UserProgress }] = (await readDatabases(page, new RegExp(`^DBUser\\d+${course}$`))).values()
  return UserProgress.map(({ WordID, Phase, DueDate }) => [WordID, Phase, DueDate] as number[]).sort(
    ([one], [other]) => one - other,
  )
}

interface Statistics {
  Score: number
  SessionsCount: number
}
export const statisticsOf = (app: ServedApp, { uid }: { uid: string }) =>
  app.database().read(`users/${uid}/statistics`) as Statistics

export const startRound = async (page: Page) => {
  await button(page, 'Repeat words').click()
  await button(page, "Let's go").click()
}

export async function openPictures(page: Page) {
  await button(page, 'German 1 - Beginner').click()
  await page
    .getByRole('button', { name: /^English in pictures/ })
    .first()
    .click()
}
