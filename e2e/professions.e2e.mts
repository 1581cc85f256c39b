import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { companyLink } from '../scripts/companyLink.mts'
import brand from '../src/basics/brand.json'
import { loadTable, t } from '../src/texts/texts'
import { serveApp } from './app'
import { test } from './browserTest'
import { until, wordsOf } from './steps'

const app = serveApp({ edition: 't8feldor' })

function account(name: string) {
  const found = sampleAccounts().find(({ email }) => email.startsWith(`${name}@`))
  assert.ok(found)
  return found
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click({ timeout: 30_000 })
const findTabs = (page: Page) => page.getByRole('tablist').waitFor({ timeout: 60_000 })
/** For a moment, the login page lies beneath its own first look. */
const loginField = (page: Page, name: string) => page.getByLabel(name, { exact: true }).last()
const findLogin = (page: Page) => loginField(page, 'Email address').waitFor({ timeout: 30_000 })

async function logIn(page: Page, name: string, password = account(name).password) {
  await findLogin(page)
  await loginField(page, 'Email address').fill(account(name).email)
  await loginField(page, 'Password').fill(password)
  await press(page, 'Login')
}

test('a company’s link begins a profile, and the next link signs in another user on the same device', async () => {
  const emil = account('emil')
  const tests = Object.values(app.database().read('languageTests') as object)
  app.database().write(
    'languageTests',
    tests.map((each) => ({ ...each, duration: 3 })),
  )
  // Of the sample companies, only the hotels offer a test.
  app.database().write(`registrations/${emil.uid}/companyId`, 100001)
  const page = await app.open()
  await findLogin(page)
  // The company that the cloud knows counts, not the one in the link.
  await page.goto(companyLink('', emil, { companyId: 100002 }))
  await page.getByLabel('Name', { exact: true }).fill('Em. il', { timeout: 30_000 })
  await press(page, 'Continue')
  await press(page, t('BUTTON_ONBOARDING__START_LANGUAGE_TEST_LIVE_MATCH'))
  await press(page, t('BUTTON_ONBOARDING__START_WITH_THIS_COURSE'))
  await findTabs(page)

  // On another device, the same link leads to the same learner.
  const other = await app.open()
  await findLogin(other)
  await other.goto(companyLink('', emil, { companyId: 100002 }))
  await press(other, 'Continue')
  await findTabs(other)
  await other.context().close()

  await page.goto(companyLink('', account('clara'), { directLogin: true }))
  await findTabs(page)
  await page.reload()
  await findTabs(page)
  // Clara reads German.
  await page.getByRole('button', { name: 'Englisch Anfänger' }).first().waitFor()

  // Logging out leads to the list of the device's users, and the next one has their own courses.
  await loadTable('de')
  await page.getByRole('tab', { name: t('TITLE__PLAYER_PROFILE', {}, 'de'), exact: true }).click()
  await press(page, t('TITLE_SETTINGS', {}, 'de'))
  await press(page, t('DESCRIPTION_SETTINGS__LOGOUT', {}, 'de'))
  await press(page, t('BUTTON_ONBOARDING__NEW_PLAYER', {}, 'de'))
  await press(page, t('GLOBAL__BACK', {}, 'de'))
  await press(page, 'Emil')
  await findTabs(page)
  await page.getByRole('button', { name: 'German 1 - Beginner' }).first().waitFor()
})

test('a link in a language with another direction is followed after the restart', async () => {
  const page = await app.open()
  await findLogin(page)
  await page.goto(companyLink('', account('clara'), { directLogin: true }).replace('language=en', 'language=ar'))
  await loadTable('ar')
  await press(page, t('ALERT_RTL_CHANGE_BTN_1_RESTART_NOW', {}, 'ar'))
  await page.locator('html[dir=rtl]').waitFor()
  // Clara reads German, whatever her company's link says.
  await loadTable('de')
  await press(page, t('ALERT_RTL_CHANGE_BTN_2_RESTART_LATER', {}, 'de'))
  await findTabs(page)
})

test('the back key cancels a login in progress, and a late answer changes nothing', async () => {
  const page = await app.open()
  let answer = () => {}
  await page.route(/signInWithPassword/, async (route) => {
    await new Promise<void>((resolve) => {
      answer = resolve
    })
    await route.continue()
  })
  await logIn(page, 'clara')
  await page.getByText(t('MESSAGE_ONBOARDING__SYNCHRONIZE_USER_DATA')).waitFor()
  await page.goBack()
  await findLogin(page)
  answer()
  await page.waitForTimeout(2000)
  await page.unroute(/signInWithPassword/)
  await press(page, 'Login')
  await findTabs(page)
})

test('an account of the other edition is turned away once, and the login page stays', async () => {
  const page = await app.open()
  await findLogin(page)
  // The link counts once, too.
  await page.goto(companyLink('', account('anna'), { directLogin: true }))
  await press(page, 'Close')
  await findLogin(page)
  await page.waitForTimeout(1000)
  assert.equal(await page.getByText(`${brand.quorvo.name} user`).count(), 0)

  await logIn(page, 'clara', 'mistyped')
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click()
  // The refused password was cleared.
  await loginField(page, 'Password').pressSequentially(account('clara').password)
  await press(page, 'Login')
  await findTabs(page)
})

test('the login page works before the app has loaded, and is skipped by links and signed-in users', async () => {
  // One would bring the app's code past the test.
  const page = await app.open({ serviceWorkers: 'block' })
  await findLogin(page)
  let deliver = () => {}
  /** Opens a page whose app comes late, up to the moment when it is asked for. */
  const openSlowly = async (address: string) => {
    const isDue = new Promise<void>((resolve) => {
      deliver = resolve
    })
    await page.unroute(/AppNavigation/)
    await page.route(/AppNavigation/, (route) => isDue.then(() => route.continue()))
    await Promise.all([page.waitForRequest(/AppNavigation/), page.goto(address, { waitUntil: 'commit' })])
  }
  const countFields = () => page.getByRole('textbox').count()

  await openSlowly(companyLink('', account('clara'), { directLogin: true }))
  assert.equal(await countFields(), 0)
  await openSlowly('/')
  assert.equal(await countFields(), 2)
  await logIn(page, 'clara')
  deliver()
  await page.getByText('Kurs wird geladen').waitFor()
  await openSlowly('/')
  assert.equal(await countFields(), 0)
})

/** One jersey on, or back from the others, with a mouse. */
async function swipeJerseys(page: Page) {
  const chosen = page.getByRole('radio', { name: /^Avatar/, checked: true })
  const isFirst = (await chosen.getAttribute('aria-label')) === 'Avatar 1'
  const before = await chosen.elementHandle()
  await chosen.hover()
  const { y = 0, height = 0 } = (await chosen.boundingBox()) ?? {}
  await page.mouse.down()
  await page.mouse.move(isFirst ? 60 : 330, y + height / 2, { steps: 5 })
  await page.mouse.up()
  await page.waitForFunction((jersey) => jersey?.getAttribute('aria-checked') === 'false', before)
}

test('users without a company can start in the open community, one after the other', async () => {
  const page = await app.open()
  const word = await wordsOf(page)
  const begin = async (name: string) => {
    await press(page, 'Open community')
    await press(page, 'Accept & start')
    const field = page.getByLabel('Name', { exact: true })
    assert.equal(await field.inputValue(), '')
    await field.fill(name)
    await swipeJerseys(page)
    await press(page, 'Continue')
    await press(page, 'German')
    await page.getByRole('button', { name: /^German 1 - Beginner/ }).click()
    await findTabs(page)
  }
  await begin('Frida')
  await page.getByRole('tab', { name: word('TITLE__PLAYER_PROFILE'), exact: true }).click()
  await press(page, word('TITLE_SETTINGS'))
  await press(page, word('DESCRIPTION_SETTINGS__LOGOUT'))
  await press(page, word('BUTTON_ONBOARDING__NEW_PLAYER'))
  await begin('Gina')
  await page.reload()
  await findTabs(page)

  // The password of such an account is unknown: the list is the only way back to it.
  await page.getByRole('tab', { name: 'Profile', exact: true }).click()
  await press(page, 'Settings')
  await press(page, 'Change user')
  await press(page, 'Frida')
  await findTabs(page)
})

test('a user whose community has closed can log in again and continue in the open one', async () => {
  const page = await app.open()
  await logIn(page, 'clara')
  await findTabs(page)
  // Without its file, the list of communities comes from the database.
  app.database().write('SyncVersions/Communities', 'gone')
  app.database().write('SyncVersions/Sponsors', 5000)
  app.database().write('Communities/100001/ExpirationDate', Date.now() - 1000)
  // A start may still use the former list, unless that says the same.
  const closed = page.getByText('Deine Community wurde')
  for (let start = 0; start < 10 && !(await closed.isVisible()); start++) {
    await page.reload()
    await page.getByRole('tablist').or(closed).first().waitFor({ timeout: 60_000 })
    await closed.waitFor({ timeout: 5000 }).catch(() => {})
  }
  await page.getByRole('dialog').getByRole('button').click()
  await press(page, 'Clara')
  await press(page, 'Offene Community')
  await page.getByRole('button', { name: 'Englisch Anfänger' }).first().waitFor()
  await until(() => app.database().read(`users/${account('clara').uid}/sponsor/0/SponsorID`) === 100005)
})
