import assert from 'node:assert/strict'
import type { Locator, Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { test } from './browserTest'
import { pressOnceLoaded, signIn, until, waitForFiles } from './steps'

const app = serveApp()
const [anna, , , david] = sampleAccounts()
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()

/** A start hears of what is new while it goes on. One of the next acts on it. */
async function startAgainUntil(page: Page, shown: Locator) {
  for (let start = 0; start < 10; start++) {
    await page.reload()
    // A popup hides the tabs beneath it.
    await page.getByRole('tablist').or(shown).first().waitFor()
    const isShown = shown.waitFor({ timeout: 5000 }).then(() => true)
    if (await isShown.catch(() => false)) return
  }
  assert.fail(`No start has shown ${shown}`)
}

test('another course can be chosen and stays after a reload, and the back key leaves the app', async () => {
  const page = await app.open()
  const foreign: string[] = []
  page.context().on('request', (request) => {
    if (/^https?:\/\/(?!localhost|127\.)/.test(request.url())) foreign.push(request.url())
  })
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: typeof name === 'string' })
  await signIn(page, anna)

  const openCourses = () =>
    page
      .getByText(/^German/)
      .last()
      .click()
  await button('Repeat words').waitFor()
  await openCourses()
  await button('Close').first().waitFor()
  await page.goBack()
  await button('Repeat words').click({ trial: true })
  // Neither keys nor screen readers find a closed list.
  await button('Close').first().waitFor({ state: 'hidden' })
  await openCourses()
  await button(/English/)
    .first()
    .click()
  await page.getByText('Animals and plants').last().click()
  await page.getByText('Wild animals').last().click()
  await button(/^bear/).waitFor()
  // Keys go on where they were before.
  await button('Back').last().press('Enter')
  await until(() => page.evaluate(() => document.activeElement === document.body))
  await page.keyboard.press('Tab')
  await page.locator(':focus').getByText('Wild animals').waitFor()
  await page.getByText('Vegetables').last().waitFor()

  await page.reload()
  await page
    .getByText(/^English/)
    .last()
    .waitFor()
  await page.goBack()
  await button('Yes').click()
  await page.waitForURL('about:blank')
  // Animations, for one, look elsewhere for their player when they don't find it here.
  assert.deepEqual(foreign, [])
})

test('a known word can be read on its card, deactivated and reactivated', async () => {
  const page = await app.openAs(anna)
  const bear = page.getByRole('checkbox', { name: 'bear', exact: true })
  await page.getByRole('button', { name: 'Repeat words', exact: true }).waitFor()
  await page
    .getByText(/^German/)
    .last()
    .click()
  await page
    .getByRole('button', { name: /^English in pictures/ })
    .first()
    .click()
  await page.getByText('Animals and plants').last().click()
  await page.getByText('Wild animals').last().click()
  const word = page.getByRole('button', { name: /^bear/ })
  const close = page.getByRole('button', { name: 'Close', exact: true })
  await pressOnceLoaded(page, word, close)
  await press(page, 'Close')
  await word.click()
  await close.waitFor()
  await page.goBack()

  await bear.click()
  await press(page, 'Deactivate words')
  await bear.click()
  await press(page, 'Reactivate words')
  await press(page, 'Continue where I left off')
  await bear.click()
  await page.getByRole('button', { name: 'Deactivate words' }).waitFor()

  // The list stays in its course when the learner turns to another one elsewhere.
  const countOff = (course: string) => {
    const words = app.database().read(`users/${anna.uid}/wordsProgress/${course}`) as { Deactivated?: boolean }[]
    return Object.values(words).filter(({ Deactivated }) => Deactivated).length
  }
  await until(() => countOff('English/Pictures') === 0)
  await page.getByRole('tab', { name: 'Profile', exact: true }).click()
  await press(page, 'Settings')
  await press(page, 'Add or remove courses')
  await page
    .getByRole('button', { name: /^German/ })
    .last()
    .click()
  await page.goBack()
  await page.getByRole('tab').first().click()
  await press(page, 'Deactivate words')
  await until(() => countOff('English/Pictures') === 1)
  assert.equal(countOff('Deutsch/Beginner'), 0)
})

test('a match link lets the user join the match', async () => {
  const page = await app.openAs(david)
  await page.goto('/?matchID=-QvSampleMatch&eventPairKey=-QvSampleInvitation')
  await page.getByText('Ben', { exact: true }).first().waitFor()
  const { guestUser } = app.database().read('duzuDuveres/-QvSampleMatch/match') as { guestUser: { userID: string } }
  assert.equal(guestUser.userID, david.uid)
})

test('new terms and then a new privacy text are asked for, each until it is answered', async () => {
  const versions = app.database().read('SyncVersions')
  const page = await app.openAs(anna)
  app.database().write('SyncVersions/TermsAndConditions', 1002)
  app.database().write('SyncVersions/PrivacyPolicy', 1001)
  const terms = page.getByRole('button', { name: 'Yes, I agree' })
  const privacy = page.getByText('Privacy policy', { exact: true })
  await startAgainUntil(page, terms)
  assert.equal(await privacy.count(), 0)
  await terms.click()
  await privacy.waitFor()

  await page.reload()
  // Nothing leads to a button that is still below the screen, past what keeps early presses off.
  const scrolled = await page
    .getByRole('dialog')
    .getByRole('button')
    .evaluate((button) => {
      button.scrollIntoView()
      let sum = 0
      for (let place = button.parentElement; place; place = place.parentElement) sum += place.scrollTop
      return sum
    })
  assert.equal(scrolled, 0)
  await privacy.waitFor()
  assert.equal(await terms.count(), 0)
  await press(page, 'OK')
  await page.getByRole('button', { name: 'Repeat words' }).click({ trial: true })
  await page.reload()
  await page.getByRole('button', { name: 'Repeat words' }).click({ trial: true })
  assert.equal(await privacy.count(), 0)
  assert.ok(Number(app.database().read(`users/${anna.uid}/user/AcceptedTerms`)) > Date.now() - 60_000)
  // No other user is asked on sign-in.
  app.database().write('SyncVersions', versions)
})

test('leaving a screen leaks no elements or listeners', async () => {
  const page = await app.openAs(anna)
  await waitForFiles(page)
  const start = page.getByRole('button', { name: 'Repeat words', exact: true })
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Performance.enable')

  async function visit(times: number) {
    for (let visited = 0; visited < times; visited++) {
      await start.click()
      await page.getByRole('button', { name: "Let's go" }).waitFor()
      await page.goBack()
      await start.click({ trial: true })
    }
  }
  /** Elements and listeners that the browser can't let go of. */
  async function countKept() {
    await devtools.send('HeapProfiler.collectGarbage')
    const { metrics } = await devtools.send('Performance.getMetrics')
    return metrics.filter(({ name }) => ['Nodes', 'JSEventListeners'].includes(name)).map(({ value }) => value)
  }
  await visit(5)
  const before = await countKept()
  await visit(10)
  // On a busy machine, the last one is still leaving, and the first count may have missed a tenth. Ten screens are more.
  await until(async () => (await countKept()).every((count, index) => count < 1.2 * before[index]), 10_000)
})

test('a course that was deleted in the settings is still gone after a reload', async () => {
  const page = await app.openAs(david)
  await page.getByRole('tab', { name: 'Profile', exact: true }).click()
  await press(page, 'Settings')
  await press(page, 'Add or remove courses')
  // Also found while the popup still lies over it.
  const bin = page.getByLabel(/^Delete: /)
  await bin.click()
  await press(page, 'OK')
  await bin.waitFor({ state: 'detached' })
  await page.reload()
  // A user without a course begins with the choice of one.
  await page.getByRole('button', { name: /^Choose a course/ }).waitFor()
})

test('a user whose sponsor has left can choose another one', async () => {
  const page = await app.openAs(anna)
  // Without its file, the list of communities comes from the database.
  app.database().write('SyncVersions/Communities', 'gone')
  app.database().write('SyncVersions/Sponsors', 5000)
  app.database().write('Communities/114/ExpirationDate', Date.now() - 1000)
  await startAgainUntil(page, page.getByText('Your sponsor has left'))
  await press(page, 'Choose new sponsor')
  await page.getByText('Please choose your version:').waitFor()
})
