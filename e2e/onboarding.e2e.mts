import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { companyLink } from '../scripts/companyLink.mts'
import brand from '../src/basics/brand.json'
import { loadTable, t } from '../src/texts/texts'
import { serveApp } from './app'
import { test } from './browserTest'

const app = serveApp()

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()

/** The course's name above the matches opens the list, whose courses can be selected. */
const openCourses = (page: Page, course: RegExp) =>
  page.getByRole('button', { name: course }).and(page.locator(':not([aria-pressed])')).last().click()

/** From the first screen to the name, with the languages that the app proposes. */
async function openProfile(page: Page, name: string) {
  await press(page, "I'm new here")
  await press(page, 'Continue')
  await page.getByLabel('Name', { exact: true }).fill(name)
}

/** A placement test is offered before, where the cloud has told of one in time. */
async function chooseGerman(page: Page) {
  const again = page.getByRole('button', { name: 'Try again' })
  const manually = page.getByRole('button', { name: /^Choose a course/ })
  const course = page.getByRole('button', { name: 'German 1 - Beginner' })
  await manually.or(course).or(again).first().waitFor()
  // A busy machine takes longer than learners wait.
  while (await again.isVisible()) {
    await again.click()
    await manually.or(course).or(again).first().waitFor()
  }
  if (await manually.isVisible()) await manually.click()
  await course.click()
  await press(page, 'Download')
}

test('a new learner gets to a first training, stays after a reload, and adds a course', async () => {
  const page = await app.open()
  await openProfile(page, 'Ko.ra')

  // Without a connection nothing is lost, and a second try works.
  await page.context().setOffline(true)
  await press(page, 'Continue')
  const alert = page.getByRole('dialog', { name: 'Error' })
  await alert.getByRole('button', { name: 'OK' }).click()
  await page.context().setOffline(false)
  await press(page, 'Continue')

  await chooseGerman(page)
  await page.getByText('Hi Kora!').waitFor()
  await press(page, 'Start course')
  await page.getByText('Start learning').waitFor()
  // A browser's translator would turn it into what it means.
  const word = page.getByText('Auf Wiedersehen', { exact: true })
  assert.equal(await word.evaluate((element: HTMLElement) => element.translate), false)

  await page.reload()
  await page.getByRole('button', { name: 'Start training' }).waitFor()
  await press(page, 'German 1 - Beginner')
  await press(page, /Add a new course/)
  // The learner's courses aren't offered again.
  await press(page, /^German$/)
  await page.getByRole('button', { name: /^German - Tourism/ }).waitFor()
  assert.equal(await page.getByRole('button', { name: 'German 1 - Beginner' }).count(), 0)
  await press(page, 'Back')
  await press(page, /^English$/)
  await press(page, /^English in pictures/)
  await press(page, 'Download')
  await page.getByText('Animals and plants').waitFor()

  // The way beside the matches stays open, and starts afresh.
  await page.getByRole('tab').nth(2).click()
  await openCourses(page, /^English in pictures/)
  await press(page, /Add a new course/)
  await press(page, /^German$/)
  await press(page, /^German - Tourism/)
  await press(page, 'Download')
  await openCourses(page, /^German - Tourism/)
  await press(page, /Add a new course/)
  // Nothing is left to add.
  await page.getByRole('button', { name: 'Recommendations' }).waitFor()
  assert.equal(await page.getByRole('button', { name: /^(English|German)$/ }).count(), 0)
  assert.equal(await page.getByText(/go online/).count(), 0)
})

test('a company’s link leads to the other edition, and creates no user in this one', async () => {
  const page = await app.open()
  const [account] = sampleAccounts()
  await page.goto(companyLink('', account, { companyId: 100001 }))
  await page.getByRole('link', { name: brand.t8feldor.name }).waitFor()
  await press(page, 'Close')
  await press(page, "I'm new here")
  await page.getByText('Choose a language to learn').waitFor()
})

test('a deleted course of own words can be added again, even without a connection', async () => {
  const finn = sampleAccounts().find(({ email }) => email.startsWith('finn@'))
  assert.ok(finn)
  const page = await app.openAs(finn)
  // An invitation to a match, a friend request and a message of the sponsor, in the order of their arrival.
  const answers = ['No, not now', 'Not now', 'OK']
  await Promise.all(answers.map((name) => page.getByRole('button', { name, exact: true }).click()))
  await page.getByRole('tab').last().click()
  await press(page, 'Settings')
  await press(page, 'Add or remove courses')
  await press(page, 'Delete: German Personal')
  await press(page, 'OK')
  await page.getByRole('button', { name: 'Delete: German Personal' }).waitFor({ state: 'detached' })
  await press(page, /Add a new course/)
  await press(page, /^German$/)
  await page.context().setOffline(true)
  await press(page, 'German Personal')
  await page.getByText('Unit 2').waitFor()
})

test('when the cloud answers only after ten seconds, the second try goes on with the same account', async () => {
  const page = await app.open()
  await page.route(
    /accounts:signUp/,
    async (route) => {
      await new Promise((resolve) => setTimeout(resolve, 10_000))
      await route.continue()
    },
    { times: 1 },
  )
  await openProfile(page, 'Lea')
  await press(page, 'Continue')
  await press(page, 'Try again')
  await chooseGerman(page)
  await page.getByText('Hi Lea!').waitFor()
  type Account = { user?: { Name?: string }; userLanguages?: object }
  const accounts = () =>
    Object.values(app.database().read('users') as Record<string, Account>).filter(({ user }) => user?.Name === 'Lea')
  assert.equal(accounts().length, 1)
  // The course follows the account into the cloud.
  const hasCourse = () => JSON.stringify(accounts()[0].userLanguages ?? {}).includes('Beginner')
  for (let waited = 0; !hasCourse() && waited < 30; waited++) await page.waitForTimeout(1000)
  assert.ok(hasCourse())
})

test('choosing Arabic offers a restart, after which the app reads from right to left', async () => {
  const page = await app.open()
  await press(page, "I'm new here")
  // The language of the app stands above those to learn.
  await page.getByRole('button', { name: 'English', exact: true }).first().click()
  await press(page, 'العربية')
  await loadTable('ar')
  await press(page, t('ALERT_RTL_CHANGE_BTN_1_RESTART_NOW', {}, 'ar'))
  await page.getByRole('button', { name: t('BUTTON_ONBOARDING__I_AM_NEW_HERE', {}, 'ar') }).waitFor()
  assert.equal(await page.evaluate(() => document.documentElement.dir), 'rtl')
})
