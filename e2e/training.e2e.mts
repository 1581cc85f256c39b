import assert from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import { test as nodeTest } from 'node:test'
import { isDeepStrictEqual } from 'node:util'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { closeWhenever, signIn, until, waitForFiles, wordsOf } from './steps'

const app = serveApp({ tellsGoals: true })
/** A round that gets stuck ends its test. */
const test = (name: string, run: () => Promise<void>) => nodeTest(name, { timeout: 240_000 }, run)
const [anna, ben, , david] = sampleAccounts()

interface Row {
  ID: number
  Word: string
  Picture: string
}
const rowsOf = (file: string): Row[] => JSON.parse(readFileSync(`local-cloud/content/files/Words/${file}.json`, 'utf8'))

/** A course with what makes every exercise the same: four words for a picture. It is the first or the last that suits. */
const german = { folder: 'Deutsch/Beginner', words: rowsOf('Deutsch/Beginner/3.7'), choice: 'first' }
const english = { folder: 'English/Beginner', words: rowsOf('English/Beginner/1.2'), choice: 'first' }
const pictures = { folder: 'English/Pictures', words: rowsOf('English/Pictures/1'), choice: 'last' }
type Course = typeof german

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

async function openLearner(account: { email: string; password: string }, course = german, locale = 'en-GB') {
  const page = await app.open({ locale })
  await signIn(page, account)
  await waitForFiles(page)
  await simplify(page, course)
  return page
}

const simplify = (page: Page, { choice }: Course) =>
  page.evaluate((place) => {
    const random = Math.random
    Math.random = () => (place === 'first' ? random() / 1000 : 1 - random() / 1000 - 1e-9)
  }, choice)

/** How far the round is. The screens beneath have bars of their own. */
const progress = (page: Page) => page.getByRole('progressbar').last()

/** Answers the card on screen. Gives its word, or nothing when it was only introduced. */
async function answer(page: Page, { folder, words }: Course, fails = false): Promise<Row | undefined> {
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
 * Plays to the round's result, past whatever there is to celebrate. `failed` is the place of a card to fail. Gives the
 * words of the cards, and how long the screen after the last one took.
 */
async function playRound(page: Page, course: Course, { failed = -1 } = {}) {
  const cards: (string | undefined)[] = []
  let [end, wait] = [0, 0]
  const word = await wordsOf(page)
  const finish = button(page, word('BUTTON__FINISH_TRAINING'))
  const goOn = button(page, word('GLOBAL_BUTTON__CONTINUE'))
    .or(button(page, word('PUSH_NOTIFICATION_POPUP_DONT_ACTIVATE')))
    .first()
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
const progressOn = (page: Page, course: string) =>
  page.evaluate(async (name) => {
    const open = indexedDB.open('app-storage')
    await new Promise((resolve) => {
      open.onsuccess = resolve
    })
    const store = open.result.transaction('entries').objectStore('entries')
    const keys = store.getAllKeys()
    const values = store.getAll()
    await new Promise((resolve) => {
      values.onsuccess = resolve
    })
    open.result.close()
    const place = keys.result.findIndex((key) => /^DBUser\d+/.test(`${key}`) && `${key}`.endsWith(name))
    const rows: { WordID: number; Phase: number; DueDate: number }[] = JSON.parse(values.result[place]).data
      .UserProgress.rows
    return rows.map(({ WordID, Phase, DueDate }) => [WordID, Phase, DueDate]).sort(([one], [other]) => one - other)
  }, course)

interface Statistics {
  Score: number
  SessionsCount: number
}
const statisticsOf = ({ uid }: { uid: string }) => app.database().read(`users/${uid}/statistics`) as Statistics

test('new words are introduced, asked and celebrated; another device knows them, too', async () => {
  const before = statisticsOf(david)
  const page = await openLearner(david)
  await button(page, 'Start training').click()
  await page.getByText('New words to learn from this topic: 4').waitFor()
  await button(page, "Let's go").click()
  const { cards } = await playRound(page, german)
  assert.deepEqual([cards.length, new Set(cards.slice(0, 4)).size, new Set(cards.slice(4)).size], [8, 1, 4])
  await page.getByText('+8').waitFor()

  await button(page, 'Finish training').click()
  await page.getByText('Wow!').waitFor()
  await until(() => statisticsOf(david).Score === before.Score + 8)
  await button(page, 'Finish training').click()
  await button(page, 'Start training').waitFor()

  const other = await openLearner(david)
  const own = await progressOn(page, 'DeutschBeginner')
  assert.equal(own.length, 9)
  assert.deepEqual(await progressOn(other, 'DeutschBeginner'), own)
})

const startRound = async (page: Page, name = 'Start training') => {
  await button(page, name).click()
  await button(page, "Let's go").click()
}

test('a failed word comes again; a second tap, a reload and a quit round count nothing twice', async () => {
  const before = statisticsOf(anna)
  const page = await openLearner(anna)
  await startRound(page)
  const { cards } = await playRound(page, german, { failed: 1 })
  assert.deepEqual([cards.length, cards[10]], [11, cards[1]])
  await page.getByText('Words repeated: 11').waitFor()

  await button(page, 'Continue training').dblclick()
  await button(page, "Let's go").dblclick()
  const known = await progressOn(page, 'DeutschBeginner')
  const word = await answer(page, german)
  await button(page, 'Next').waitFor()
  await page.reload()
  await button(page, 'Start training').waitFor()
  const changed = (await progressOn(page, 'DeutschBeginner')).filter((row, index) => `${row}` !== `${known[index]}`)
  assert.deepEqual(
    changed.map(([id]) => id),
    [word?.ID],
  )

  await simplify(page, german)
  await startRound(page)
  await answer(page, german)
  await button(page, 'Next').click()
  await page.goBack()
  await button(page, 'Done for today').click()
  await page.getByText('Wow!').waitFor()
  await until(() => statisticsOf(anna).SessionsCount > before.SessionsCount)
  const { Score, SessionsCount } = statisticsOf(anna)
  assert.deepEqual([Score, SessionsCount], [before.Score + 10, before.SessionsCount + 1])
})

async function openPictures(page: Page) {
  await button(page, 'German 1 - Beginner').click()
  await page
    .getByRole('button', { name: /^English in pictures/ })
    .first()
    .click()
  await simplify(page, pictures)
}

test('twelve chosen words are learnt in three rounds', async () => {
  const page = await openLearner(anna)
  await openPictures(page)
  await page.getByRole('button', { name: /^You and your things/ }).click()
  await page.getByRole('button', { name: /^The body/ }).click()
  await page.getByRole('checkbox', { name: 'The body' }).click()
  // Pictures and sounds come after the words.
  const unfinished = page.getByRole('dialog', { name: 'Download not finished yet' }).getByRole('button')
  await page.addLocatorHandler(unfinished, async () => {
    await unfinished.click()
    await page.waitForTimeout(1000)
    await button(page, 'Start training').last().click()
  })
  await button(page, 'Start training').last().click()
  await progress(page).click({ trial: true })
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

test('a round unlocks a subtopic, which the next one teaches; then the way home', async () => {
  // In German, "next" and "continue" are the same word.
  app.database().write(`users/${ben.uid}/user/Locale`, 'es')
  const page = await openLearner(ben, english, 'es')
  const word = await wordsOf(page)
  const press = (name: string) => page.getByText(name, { exact: true }).last().click()
  await closeWhenever(page, page.getByRole('dialog', { name: 'A good start' }))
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
  const later = button(page, word('PUSH_NOTIFICATION_POPUP_DONT_ACTIVATE'))
  await page.addLocatorHandler(later, () => later.click())
  await press(word('BUTTON__FINISH_TRAINING'))
  await page.getByRole('tablist').waitFor()
})

test('what two devices learn, one of them without a connection, both know in the end', async () => {
  const sessionsBefore = statisticsOf(anna).SessionsCount
  const [one, other] = [await openLearner(anna), await openLearner(anna)]
  await startRound(one)
  await playRound(one, german)
  await one.context().setOffline(true)
  await button(one, 'Continue training').click()
  await button(one, "Let's go").click()
  const { wait } = await playRound(one, german)
  assert.ok(wait < 4000, `Without a connection the result took ${wait} ms`)
  const learnt = await progressOn(one, 'DeutschBeginner')

  await openPictures(other)
  await startRound(other, 'Repeat words')
  await playRound(other, pictures)
  await button(other, 'Finish training').click()
  await other.getByText('Wow!').waitFor()
  const repeated = await progressOn(other, 'EnglishPictures')

  await one.context().setOffline(false)
  await button(one, 'Finish training').click()
  await one.getByText('Wow!').waitFor()
  // A reload would break off the uploads, and the other device would hear of them at a later start.
  const sent = (course: string) => {
    const rows = app.database().read(`users/${anna.uid}/wordsProgress/${course}`) as Record<string, number>[]
    return Object.values(rows)
      .map(({ WordID, Phase, DueDate }) => [WordID, Phase, DueDate])
      .sort(([first], [second]) => first - second)
  }
  await until(() => isDeepStrictEqual(sent('Deutsch/Beginner'), learnt))
  await until(() => isDeepStrictEqual(sent('English/Pictures'), repeated))
  await until(() => statisticsOf(anna).SessionsCount > sessionsBefore + 1)
  // Each upload ends with a mark, by which the other device knows of it.
  const markOf = () => app.database().read(`users/${anna.uid}/lastUpload`)
  for (let mark: unknown; mark !== markOf(); await one.waitForTimeout(3000)) mark = markOf()
  for (const page of [one, other]) {
    const knowsAll = async () => {
      const words = [await progressOn(page, 'DeutschBeginner'), await progressOn(page, 'EnglishPictures')]
      return isDeepStrictEqual(words, [learnt, repeated])
    }
    await page.reload()
    // A start that has to wait too long for the cloud goes on without it.
    await until(knowsAll, 30_000).catch(() => page.reload())
    await until(knowsAll)
  }
})
