import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { loadTable, t } from '../src/texts/texts'
import { serveApp } from './app'
import { test } from './browserTest'
import { signIn, until } from './steps'

const app = serveApp()
const account = (name: string) => {
  const found = sampleAccounts().find(({ email }) => email.startsWith(`${name}@`))
  assert.ok(found)
  return found
}

const press = (page: Page, name: string | RegExp) =>
  page
    .getByRole('button', { name, exact: typeof name === 'string' })
    .last()
    .click()
const openProfile = (page: Page) => page.getByRole('tab').last().click()
async function openSettings(page: Page) {
  await openProfile(page)
  await press(page, 'Settings')
}
/** The names of the picture files on screen. */
const pictures = (page: Page) =>
  page.locator('img').evaluateAll((images) => images.map((image) => (image as HTMLImageElement).src.split('/').at(-1)))
async function seesPicture(page: Page, name: RegExp) {
  const wanted = async () => (await pictures(page)).some((picture) => name.test(picture ?? ''))
  for (let attempt = 0; attempt < 40 && !(await wanted()); attempt++) await page.waitForTimeout(500)
  assert.ok(await wanted(), `There is no picture ${name}`)
}

/** Until it has come, the same placeholder stands for each. */
const isJersey = (file = '') => /^(?!avatar-placeholder).*\.png$/.test(file)

/** The jerseys stand in another order each time. The one that is worn is on the page twice, as soon as it has come. */
async function chooseOtherJersey(page: Page) {
  const offered = page.getByRole('radio', { name: /^Avatar \d/ })
  await until(async () => {
    const shown = await pictures(page)
    const isWorn = (file?: string) => shown.filter((picture) => picture === file).length > 1
    // One may still be without a picture.
    const addresses = await offered.evaluateAll((jerseys) => jerseys.map((jersey) => jersey.querySelector('img')?.src))
    const files = addresses.map((address) => address?.split('/').at(-1))
    if (!files.every(isJersey) || !files.some(isWorn)) return false
    await offered.nth(files.findIndex((file) => !isWorn(file))).click()
    return true
  })
}

test('a name that was changed offline is uploaded later, and keeps the jersey that another device has chosen', async () => {
  const { uid } = account('anna')
  const stored = () => app.database().read(`users/${uid}/user`) as { Name: string; Character: string }
  const [phone, tablet] = [await app.openAs(account('anna')), await app.openAs(account('anna'))]
  for (const page of [phone, tablet]) await openProfile(page)
  await press(phone, 'Settings')
  await press(phone, 'Profile')
  await phone.context().setOffline(true)
  await phone.getByLabel('Name', { exact: true }).fill('Annabel')
  await press(phone, 'Save')
  await phone.getByText('Vibrate on error').waitFor()
  await phone.close()

  const { Character: before } = stored()
  await press(tablet, 'Change avatar')
  await chooseOtherJersey(tablet)
  await press(tablet, 'Change avatar')
  const jersey = await until(() => stored().Character !== before && stored().Character)
  assert.notEqual(stored().Name, 'Annabel')

  await phone.context().setOffline(false)
  await (await phone.context().newPage()).goto('/')
  await until(() => stored().Name === 'Annabel')
  assert.equal(stored().Character, jersey)
  await tablet.reload()
  await openProfile(tablet)
  await tablet.getByText('Annabel').waitFor()
})

test('others see a new name, jersey and photo', async () => {
  const anna = await app.openAs(account('anna'))
  await openProfile(anna)
  await press(anna, 'Change avatar')
  const jersey = anna.getByRole('radio', { name: 'Avatar 4' })
  await anna.getByRole('radio', { name: 'Avatar 3' }).press('ArrowRight')
  const file = await until(async () => {
    const shown = (await jersey.locator('img').getAttribute('src'))?.split('/').at(-1)
    return isJersey(shown) && shown
  })
  await press(anna, 'Change avatar')
  await press(anna, 'Back')

  await openSettings(anna)
  await press(anna, 'Profile')
  await anna.getByLabel('Name', { exact: true }).fill('Ann-Kris')
  await press(anna, 'Save')
  await anna.getByText('Vibrate on error').waitFor()
  await press(anna, 'Back')
  await anna.getByText('AnnKris').last().waitFor()

  const ben = await app.openAs(account('ben'))
  await openProfile(ben)
  await ben.getByText('AnnKris').waitFor()
  await seesPicture(ben, new RegExp(`^${file}$`))

  await press(anna, /camera/i)
  const choosing = anna.waitForEvent('filechooser')
  await press(anna, /gallery/i)
  await (await choosing).setFiles('assets/img/example_dict.jpg')
  const photo = new RegExp(`^${account('anna').uid}.*\\.jpg$`)
  await seesPicture(anna, photo)
  await ben.reload()
  await openProfile(ben)
  await seesPicture(ben, photo)
})

test('a photo taken with the camera becomes the profile picture', async () => {
  const page = await app.open({ permissions: ['camera'] })
  const ben = account('ben')
  app.database().write(`users/${ben.uid}/user/Locale`, 'en')
  await signIn(page, ben)
  await openProfile(page)
  // It says that it is ready before it has a picture.
  await page.evaluate(() => {
    let asked = 0
    Object.defineProperty(HTMLVideoElement.prototype, 'readyState', {
      get() {
        return asked++ < 2 ? 1 : 4
      },
    })
  })
  await press(page, /camera/i)
  await press(page, 'Camera')
  // The picture of the browser's own camera for tests.
  await page.locator('video').waitFor()
  await page.locator('[aria-label=Camera]:not([aria-disabled=true])').last().click()
  await seesPicture(page, new RegExp(`^${ben.uid}.*\\.jpg$`))
})

test('a user whose sponsor has left can choose another one, and gets its colour and jersey', async () => {
  const { uid, ...ben } = account('ben')
  app.database().write(`users/${uid}/user/Locale`, 'en')
  app.database().write(`users/${uid}/sponsor`, [{ SponsorID: 55 }])
  app.database().write(`users/${uid}/user/Character`, '55-m-2')
  // There, a sponsor with a colour of its own is offered.
  const page = await app.open({ locale: 'en-ZA' })
  await signIn(page, ben)
  await press(page, 'Choose new sponsor')
  await page.getByText('FC Squirrels').waitFor()
  await press(page, 'Choose & start')
  await page.locator('[style*="rgb(232, 105, 44)"]').filter({ visible: true }).first().waitFor()
  await page.getByRole('tablist').waitFor()
  await page.getByText('FC Squirrels').waitFor({ state: 'hidden' })
  await openProfile(page)
  await seesPicture(page, /^squirrel3.png$/)
  await until(() => app.database().read(`users/${uid}/sponsor/0/SponsorID`) === 114)
  await until(() => app.database().read(`users/${uid}/user/Character`) === '114-m-2')
})

test('the Tab key skips the tabs that were left, and a changed switch stays so after a reload', async () => {
  const page = await app.openAs(account('anna'))
  await openProfile(page)
  await page.getByRole('button', { name: 'Settings', exact: true }).focus()
  await page.keyboard.press('Shift+Tab')
  assert.equal(await page.evaluate(() => document.activeElement?.ariaLabel ?? ''), '')
  await press(page, 'Settings')
  const silent = page.locator('[role=switch][aria-label="Silent mode"][aria-checked=true]')
  await page.getByRole('switch', { name: 'Silent mode' }).press(' ')
  await silent.waitFor()
  await page.reload()
  await openSettings(page)
  await silent.waitFor()
  // In a browser they would only come while the app is open.
  assert.equal(await page.getByRole('button', { name: /^Reminder/ }).count(), 0)
})

test('the app speaks Arabic from right to left, and English again', async () => {
  const page = await app.openAs(account('anna'))
  const own = { en: 'English', ar: 'العربية' }
  for (const [from, to, direction] of [['en', 'ar', 'rtl'] as const, ['ar', 'en', 'ltr'] as const]) {
    await loadTable(from)
    await loadTable(to)
    await openProfile(page)
    await press(page, t('TITLE_SETTINGS', {}, from))
    await press(page, t('DESCRIPTION_SETTINGS__NAME_PHOTO_LANGUAGE', {}, from))
    await press(page, own[from])
    await press(page, own[to])
    await press(page, t('GLOBAL__YES', {}, from))
    await press(page, t('ALERT_RTL_CHANGE_BTN_1_RESTART_NOW', {}, to))
    await page.locator(`html[dir=${direction}]`).waitFor()
    await page.getByRole('tab', { name: t('TITLE__PLAYER_PROFILE', {}, to), exact: true }).waitFor()
  }

  const arabicDevice = await app.openAs(account('anna'), { locale: 'ar' })
  await press(arabicDevice, t('ALERT_RTL_CHANGE_BTN_1_RESTART_NOW'))
  await arabicDevice.locator('html[dir=ltr]').waitFor()

  // Without a learner, it speaks the device's language again.
  await openSettings(arabicDevice)
  await press(arabicDevice, 'Change user')
  await arabicDevice.getByText('Choose a player').waitFor()
  await arabicDevice.reload()
  await arabicDevice.locator('html[dir=rtl]').waitFor()
  // Other tests change her name.
  const name = arabicDevice.getByText(`${app.database().read(`users/${account('anna').uid}/user/Name`)}`, {
    exact: true,
  })
  assert.equal(await name.evaluate((element) => getComputedStyle(element).textAlign), 'right')
})

test('the Enter key in the support form keeps the message', async () => {
  const page = await app.openAs(account('anna'))
  await openSettings(page)
  await press(page, 'Support')
  const fields = page.getByRole('form').getByRole('textbox')
  const [mail, message] = [fields.first(), fields.last()]
  await message.fill('Where is my dog?')
  await mail.fill('anna@home.example')
  await mail.press('Enter')
  assert.equal(await message.inputValue(), 'Where is my dog?')
  await press(page, 'Send')
  await page.getByText(/^Your request number is/).waitFor()
})

test('deleting an account succeeds even if the last answer is lost, and leaves nothing in the cloud', async () => {
  const [{ uid, ...ben }, anna] = [account('ben'), account('anna')]
  app.database().write(`users/${uid}/user/Locale`, 'en')
  const ask = async (method: string, body: object) => {
    const address = `${app.url()}/identitytoolkit.googleapis.com/v1/accounts:${method}`
    const answer = await fetch(address, { method: 'POST', body: JSON.stringify({ ...body, returnSecureToken: true }) })
    return { status: answer.status, ...((await answer.json()) as { idToken?: string; localId?: string }) }
  }
  const { idToken } = await ask('signInWithPassword', anna)
  const findPhoto = async () => {
    const address = `${app.url()}/v0/b/any/o/${encodeURIComponent(`Users/${uid}/profile-picture.jpg`)}`
    return (await fetch(address, { headers: { Authorization: `Firebase ${idToken}` } })).status
  }

  const page = await app.open()
  await signIn(page, ben)
  await openProfile(page)
  await press(page, /camera/i)
  const choosing = page.waitForEvent('filechooser')
  await press(page, 'Gallery')
  await (await choosing).setFiles('assets/img/example_dict.jpg')
  await seesPicture(page, new RegExp(`^${uid}.*\\.jpg$`))
  assert.deepEqual([await findPhoto(), !!app.database().read(`friends/${anna.uid}/${uid}`)], [200, true])

  // The cloud gets the last request, but its answer is lost.
  await page.route(/accounts:delete/, (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await press(page, 'Settings')
  await press(page, 'Delete account')
  await press(page, 'OK')
  await page.getByRole('tablist').waitFor({ state: 'detached' })
  await page.getByRole('button', { name: /been here before/ }).waitFor()
  for (const place of [`users/${uid}`, `friends/${anna.uid}/${uid}`]) assert.equal(app.database().read(place), null)
  assert.equal(await findPhoto(), 404)
  const again = await ask('signUp', ben)
  assert.equal(again.status, 200)
  assert.notEqual(again.localId, uid)
})
