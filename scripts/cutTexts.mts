// npm run cutTexts [de ru …]
// Opens the main road's screens on a small phone and lists, in every language, each text that is cut, sticks out of its
// button or of the screen, runs into another text or has a word broken. Languages that are named also get pictures of
// these screens, in .looks/. `npm run dev` has to run in another window. Letters are as wide as in the fonts of this
// machine: without one for Thai or Japanese, these can't be judged.
import { mkdirSync } from 'node:fs'
import { borrowApp } from '../e2e/borrowApp'
import { ignoreEdits, launchBrowser, newDevice, smallPhone } from '../e2e/browser'
import { findLogin, signIn, wordsOf } from '../e2e/steps'
import { startTemporaryCloud } from '../local-cloud/server'
import { I18N_FILES, isRightToLeft } from '../src/texts/texts'
import { sampleAccounts } from './cloud.mts'
import { findCutTexts } from './findCutTexts'

/** For a screen to slide in, and for one that stands to change its language. */
const [OPENING_MS, CHANGE_MS] = [2000, 200]
/** So many share the languages that run from the left. */
const PAGES = 3

const afterTraining = {
  TrainingResult: '{ wordsCount: 8, correctAnswers: 8, isRepetition: true, numSelectedWords: -1, totalWordsCount: 8 }',
  TrainingSuccess: '{ correctAnswers: 8, showTrainingReminder: false }',
}
const screens = [
  ...['DictionaryStack', 'DuzuDuverStack', 'TickerStack', 'MeStack', 'MeSettings', 'MePlayerProfile'],
  ...['ReminderSettings', 'PushInviteSettings', 'ChangeAvatar', 'FriendsList', 'AddCourse', 'Registration'],
  ...['SettingsPopupBottom', 'CourseList', 'MeSupport', 'QuorvoLeague', 'ChallengeLeagueStandings', 'MatchCenter'],
]

/** Fonts come when a text first needs them. */
const drawn =
  'document.fonts.ready.then(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))))'

async function check(languages: string[]) {
  const context = await newDevice(browser, app.url, smallPhone)
  await ignoreEdits(context)
  if (isRightToLeft(languages[0])) await context.addInitScript(() => sessionStorage.setItem('layout', 'rtl'))
  // The names that our compiler gives to functions aren't there in a page.
  await context.addInitScript('globalThis.__name = (value) => value')
  const page = await context.newPage()
  page.setDefaultTimeout(60_000)
  const word = await wordsOf(page)
  const button = (key: Parameters<typeof word>[0]) => page.getByRole('button', { name: word(key), exact: true })

  /** `again` draws a screen anew that doesn't hear of a change. */
  async function look(screen: string, again = '') {
    await page.waitForTimeout(OPENING_MS)
    for (const language of languages) {
      await page.evaluate(`speak('${language}').then(() => { ${again} })`)
      await page.evaluate(drawn)
      let found = await page.evaluate(findCutTexts)
      if (found.length > 0) {
        // Texts that were sliding have moved by now.
        await page.waitForTimeout(CHANGE_MS)
        const still = await page.evaluate(findCutTexts)
        found = [...new Set(found)].filter((text) => still.includes(text))
      }
      for (const text of found) console.log(`${language} ${screen}: ${text}`)
      count += found.length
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
  await open('PasswordReset')
  /** The layout runs as these languages do, which the learner's own doesn't. */
  const keepLayout = async () => {
    if (isRightToLeft(languages[0])) await button('ALERT_RTL_CHANGE_BTN_2_RESTART_LATER').click()
  }
  await page.evaluate(`goTo('Onboarding')`)
  await keepLayout()
  await look('Onboarding')
  await page.reload()
  await signIn(page, sampleAccounts()[0])
  await keepLayout()
  const start = button('TRAINING_DESCRIPTION__BUTTON_START_TRAINING').or(button('BUTTON__REPEAT_WORDS'))
  await start.waitFor()
  await look('home')
  await start.click()
  await look('introduction')
  await button('BUTTON__LETS_GO_WITHOUT_EXCLAMATION_MARK').click()
  await look('card')
  for (const [screen, parameters] of Object.entries(afterTraining)) await open(screen, parameters)
  for (const screen of screens) await open(screen)
  // The first time, a popup lies over the list.
  await page.evaluate(`goTo('FriendsList')`)
  await page.waitForTimeout(OPENING_MS)
  await page.keyboard.press('Escape')
  await look('friends')
  await context.close()
}

let count = 0
const chosen = process.argv.slice(2)
const unknown = chosen.filter((code) => !(code in I18N_FILES))
if (unknown.length > 0) throw new Error(`src/texts/ has no language ${unknown.join(', ')}`)
const languages = Object.keys(I18N_FILES).filter((code) => !chosen.length || chosen.includes(code))
// The direction is settled when the app starts.
const [mirrored, others] = [true, false].map((isRight) => languages.filter((code) => isRightToLeft(code) === isRight))
const size = Math.ceil(others.length / PAGES)
const groups = [mirrored, ...Array.from({ length: PAGES }, (_, page) => others.slice(page * size, (page + 1) * size))]

mkdirSync('.looks', { recursive: true })
const cloud = await startTemporaryCloud()
const app = await borrowApp('http://localhost:8081', cloud.url)
const browser = await launchBrowser()
try {
  console.log(`Looking at the screens in ${chosen.join(', ') || 'all languages'}, which takes some minutes …`)
  await Promise.all(groups.filter((group) => group.length > 0).map(check))
  console.log(count === 0 ? 'Every text fits.' : `Texts that don't fit: ${count}`)
} finally {
  await browser.close()
  app.close()
  await cloud.close()
}
process.exit(0)
