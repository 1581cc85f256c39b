// npm run cutTexts [de ru …]
// Opens the main road's screens on a small phone and lists, in every language, each text that its box cuts or that sticks
// out of its button or of the screen. Languages that are named also get pictures of these screens, in .looks/.
// `npm run dev` has to run in another window.
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { borrowApp } from '../e2e/borrowApp'
import { launchBrowser, smallPhone } from '../e2e/browser'
import { findLogin, signIn, wordsOf } from '../e2e/steps'
import { startCloud } from '../local-cloud/server'
import { I18N_FILES, isRightToLeft } from '../src/texts/texts'
import { sampleAccounts } from './cloud.mts'

/** For a screen to slide in, and for one that stands to change its language. */
const [OPENING_MS, CHANGE_MS] = [2000, 200]

const afterTraining = {
  TrainingResult: '{ wordsCount: 8, correctAnswers: 8, isRepetition: true, numSelectedWords: -1, totalWordsCount: 8 }',
  TrainingSuccess: '{ correctAnswers: 8, showTrainingReminder: true }',
}
const screens = [
  ...['DictionaryStack', 'DuzuDuverStack', 'TickerStack', 'MeStack', 'MeSettings', 'MePlayerProfile'],
  ...['ReminderSettings', 'PushInviteSettings', 'ChangeAvatar', 'FriendsList', 'AddCourse', 'Registration'],
]

/** Each text on screen whose letters are cut or lie outside, with how many pixels are missing. */
const findCutTexts = `[...document.querySelectorAll('body *')].flatMap((element) => {
  const own = [...element.childNodes].filter((node) => node.nodeType === 3 && node.data.trim())
  const box = element.getBoundingClientRect()
  const isShown = element.checkVisibility({ opacityProperty: true, visibilityProperty: true })
  const middle = document.elementFromPoint(box.left + box.width / 2, box.top + box.height / 2)
  if (!own.length || !isShown || !box.width || !element.contains(middle)) return []
  const range = document.createRange()
  range.selectNodeContents(element)
  const text = range.getBoundingClientRect()
  const button = element.closest('[role=button], [role=tab]')?.getBoundingClientRect()
  const around = button ?? { left: 0, right: innerWidth }
  const missing = Math.max(
    element.scrollWidth - element.clientWidth,
    getComputedStyle(element).overflowY === 'hidden' ? element.scrollHeight - element.clientHeight - 4 : 0,
    around.left - text.left,
    text.right - around.right,
  )
  return missing > 1 ? [Math.round(missing) + ' px: ' + element.textContent] : []
})`

async function check(languages: string[]) {
  const context = await browser.newContext({ ...smallPhone, locale: 'en-GB' })
  await context.routeWebSocket(/\/(hot|message)$/, () => {})
  if (isRightToLeft(languages[0])) await context.addInitScript(() => localStorage.setItem('layout', 'rtl'))
  const page = await context.newPage()
  page.setDefaultTimeout(60_000)
  const word = await wordsOf(page)
  const button = (key: Parameters<typeof word>[0]) => page.getByRole('button', { name: word(key), exact: true })

  /** `again` draws a screen anew that doesn't hear of a change. */
  async function look(screen: string, again = '') {
    await page.waitForTimeout(OPENING_MS)
    for (const language of languages) {
      await page.evaluate(`speak('${language}').then(() => { ${again} })`)
      await page.waitForTimeout(CHANGE_MS)
      const found = (await page.evaluate(findCutTexts)) as string[]
      if (found.length > 0) {
        // What slides past the edge is elsewhere by now.
        await page.waitForTimeout(CHANGE_MS)
        const still = (await page.evaluate(findCutTexts)) as string[]
        for (const text of new Set(found)) if (still.includes(text)) console.log(`${language} ${screen}: ${text}`)
      }
      if (chosen.length > 0) await page.screenshot({ path: `.looks/cut-${language}-${screen}.png` })
    }
    await page.evaluate(`speak('en')`)
  }
  async function open(screen: string, parameters = 'undefined') {
    await page.evaluate(`goTo('${screen}', ${parameters})`)
    await look(screen)
  }

  await page.goto(app.url)
  await (await findLogin(page)).waitFor()
  await look('start', `goTo('AppStart', {})`)
  await open('Login')
  await page.reload()
  await signIn(page, sampleAccounts()[0])
  const start = button('TRAINING_DESCRIPTION__BUTTON_START_TRAINING').or(button('BUTTON__REPEAT_WORDS'))
  await start.waitFor()
  await look('home')
  await start.click()
  await look('introduction')
  await button('BUTTON__LETS_GO_WITHOUT_EXCLAMATION_MARK').click()
  await look('card')
  for (const [screen, parameters] of Object.entries(afterTraining)) await open(screen, parameters)
  for (const screen of screens) await open(screen)
  await context.close()
}

const chosen = process.argv.slice(2)
const languages = Object.keys(I18N_FILES).filter((code) => !chosen.length || chosen.includes(code))
// The direction is settled when the app starts.
const groups = [true, false].map((isRight) => languages.filter((code) => isRightToLeft(code) === isRight))

mkdirSync('.looks', { recursive: true })
const dataFolder = mkdtempSync(join(tmpdir(), 'app-cloud-'))
const cloud = await startCloud({ dataFolder })
const app = await borrowApp('http://localhost:8081', cloud.url)
const browser = await launchBrowser()
try {
  await Promise.all(groups.filter((group) => group.length > 0).map(check))
} finally {
  await browser.close()
  app.close()
  await cloud.close()
  rmSync(dataFolder, { recursive: true, force: true })
}
process.exit(0)
