import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { t } from '../src/texts/texts'
import { serveApp } from './app'
import { test } from './browserTest'
import { button, signIn, until } from './steps'

const app = serveApp()
const [anna, ben] = sampleAccounts()

test('a wide window shows the app in a phone-sized frame, and only there', async () => {
  const page = await app.open({ viewport: { width: 1280, height: 900 } })
  const frame = page.frameLocator('iframe.phone')
  await frame.locator('#root > *').first().waitFor()
  assert.equal(await page.locator('#root').count(), 0)
  const sizeWithin = () => frame.locator('html').evaluate(() => [window.innerWidth, window.innerHeight])
  assert.deepEqual(await sizeWithin(), [390, 844])

  // The app stays whole when the window gets lower, and sees nothing of it.
  await page.setViewportSize({ width: 1000, height: 600 })
  await until(async () => {
    const box = await page.locator('iframe.phone').boundingBox()
    return box && box.y >= 0 && box.y + box.height <= 600
  })
  assert.deepEqual(await sizeWithin(), [390, 844])
  // It is shown larger when the window gets much higher.
  await page.setViewportSize({ width: 1000, height: 1400 })
  await until(async () => {
    const box = await page.locator('iframe.phone').boundingBox()
    return box && box.height > 1200 && box.y >= 0 && box.y + box.height <= 1400
  })
  assert.deepEqual(await sizeWithin(), [390, 844])
  await page.setViewportSize({ width: 1000, height: 600 })

  // A film takes all of the window, and an app that begins anew gives it back.
  await frame.locator('html').evaluate(() => window.frameElement?.classList.add('filling'))
  assert.deepEqual(await sizeWithin(), [1000, 600])
  assert.deepEqual(await page.locator('iframe.phone').boundingBox(), { x: 0, y: 0, width: 1000, height: 600 })
  await frame.locator('html').evaluate(() => location.reload())
  await until(async () => `${await sizeWithin()}` === '390,844')

  // At a zoom of 200%, all of the page is twice as large, and scrolls.
  await page.setViewportSize({ width: 1280, height: 900 })
  const devtools = await page.context().newCDPSession(page)
  const screen = { screenWidth: 1280, screenHeight: 900 }
  const zoomed = { ...screen, width: 640, height: 450, deviceScaleFactor: 2, mobile: false }
  await devtools.send('Emulation.setDeviceMetricsOverride', zoomed)
  await until(async () => (await page.evaluate(() => window.innerWidth)) === 640)
  assert.equal((await page.locator('iframe.phone').boundingBox())?.height, 844)
  await frame.getByRole('button', { name: "I've been here before" }).click()
  // So it is when the page begins zoomed, in a window that doesn't know its own size at once.
  await page.addInitScript(() => {
    const end = performance.now() + 200
    Object.defineProperty(window, 'outerWidth', { get: () => (performance.now() < end ? 0 : 1280) })
    Object.defineProperty(window, 'outerHeight', { get: () => (performance.now() < end ? 0 : 900) })
  })
  await page.reload()
  assert.equal((await page.locator('iframe.phone').boundingBox())?.height, 844)
})

test('the whole app is visible beside a panel of the browser', async () => {
  const page = await app.open({ viewport: { width: 1560, height: 915 } })
  await page.addInitScript(() => Object.assign(window, { outerWidth: 1920, outerHeight: 1040 }))
  await page.reload()
  const box = await page.locator('iframe.phone').boundingBox()
  assert.ok(box && box.y >= 0 && box.y + box.height <= 915)
})

test('on a large screen with a zoom of 125%, the page can be scrolled to all of the app', async () => {
  const page = await app.open({ viewport: { width: 2048, height: 1020 } })
  await page.addInitScript(() => Object.assign(window, { outerWidth: 2560, outerHeight: 1400 }))
  await page.reload()
  const box = await page.locator('iframe.phone').boundingBox()
  assert.ok(box && box.y >= 0)
  assert.ok((await page.evaluate(() => document.documentElement.scrollHeight)) >= box.y + box.height)
})

test('a narrow window that is widened leaves the app as wide as it was', async () => {
  const page = await app.open({ viewport: { width: 500, height: 800 }, hasTouch: false })
  const login = page.getByRole('button', { name: "I've been here before" })
  await login.waitFor()
  await page.setViewportSize({ width: 1280, height: 800 })
  await until(async () => Number((await login.boundingBox())?.x) > 390)
  assert.equal(await page.locator('#root').evaluate((root) => root.clientWidth), 500)
})

test('the whole app stays visible when the phone is turned, and when it is turned back', async () => {
  const upright = { width: 390, height: 664 }
  const lying = { width: 844, height: 330 }
  for (const [first, second] of [
    [upright, lying],
    [lying, upright],
  ]) {
    const page = await app.open({ viewport: first, screen: { width: 390, height: 844 }, isMobile: true })
    const login = page.getByRole('button', { name: "I've been here before" })
    const isWhole = (element: Element) => element.getBoundingClientRect().bottom <= window.innerHeight
    for (const size of [first, second, first]) {
      await page.setViewportSize(size)
      await until(() => login.evaluate(isWhole))
      const [width, height] = await page.locator('#root').evaluate((root) => [root.clientWidth, root.clientHeight])
      assert.ok(width === 390 && height > 600, `${width} × ${height}`)
    }
    // The way back, too, leaves all of it in sight.
    await login.click()
    await page.getByLabel('Password', { exact: true }).waitFor()
    await page.setViewportSize(second)
    await page.goBack()
    await login.waitFor()
    // But for a rounded pixel.
    await until(() => page.evaluate(() => Math.abs(Number(visualViewport?.width) - window.innerWidth) < 2))
    // A film that fills the screen has controls as large as ever.
    await page.setViewportSize(lying)
    await page.evaluate(() => document.documentElement.classList.add('wide'))
    await until(() => page.evaluate(() => window.innerWidth === 844))
  }
})

test('a browser that blocks cookies shows a request to allow them instead of the app', async () => {
  const page = await app.open()
  await page.addInitScript(() => {
    for (const storage of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, storage, {
        get() {
          throw new DOMException('Access is denied for this document', 'SecurityError')
        },
      })
  })
  await page.reload()
  await page.getByText('Please allow cookies').waitFor()
  assert.equal(await page.locator('#root').count(), 0)
})

test('the first start shows a greeting, and the next one leads to the login at once', async () => {
  // The app doesn't speak Danish, and has its plainest English instead.
  const page = await app.open({ storageState: undefined, locale: 'da-DK' })
  await page.getByText(t('TITLE__WELCOME_SCREEN')).waitFor()
  await page.getByRole('button', { name: 'I am new here' }).waitFor({ timeout: 10_000 })
  // The Tab key works after a click beside everything, too.
  await page.mouse.click(5, 300)
  await page.keyboard.press('Tab')
  await page.locator('button:focus').waitFor()
  // The first page has given way to the app itself.
  await until(async () => (await page.locator('button').count()) === 2)
  await page.locator('button:focus').waitFor()
  await page.reload()
  await page.getByRole('button', { name: 'I have been here before' }).click({ timeout: 4500 })
  await page.getByLabel('Password', { exact: true }).waitFor({ timeout: 4500 })
})

test('a user stays signed in after a reload, even offline, and stays in the list after changing the user', async () => {
  const page = await app.open()
  // Then the browser may throw nothing away any more.
  await page.evaluate(() => {
    StorageManager.prototype.persist = async () => !!Object.assign(window, { isKept: true })
  })
  await signIn(page, anna)
  await page.waitForFunction(() => 'isKept' in window)
  await page.reload()
  await page.getByRole('tablist').waitFor()

  await page.context().setOffline(true)
  await page.reload()
  await page.getByRole('tablist').waitFor({ timeout: 5000 })
  await page.context().setOffline(false)

  await page.getByRole('tab', { name: 'Profile', exact: true }).click()
  await page.getByRole('button', { name: 'Settings', exact: true }).click()
  await page.getByRole('button', { name: 'Change user' }).click()
  await page.getByText('Choose a player').waitFor()
  // The list scrolls, the button beneath it stays in sight.
  const newPlayer = page.getByRole('button', { name: 'Create new player' })
  const box = await newPlayer.boundingBox()
  assert.ok(box && box.y + box.height <= 844)
  // As slow as a double click may be.
  await newPlayer.dblclick({ delay: 350 })
  await page.getByRole('button', { name: "I've been here before" }).click({ trial: true })
  await page.reload()
  await page.getByRole('button', { name: 'Anna', exact: true }).click()
  await page.getByRole('tablist').waitFor()
})

test('a browser is asked once to keep the data, when the user returns to the home', async () => {
  const page = await app.openAs(anna)
  let questions = 0
  await page.exposeFunction('ask', () => void questions++)
  await page.addInitScript(() => {
    // As Firefox has it.
    Object.defineProperty(navigator, 'vendor', { value: '' })
    Object.assign(StorageManager.prototype, { persist: Reflect.get(window, 'ask') })
  })
  for (const asked of [0, 1, 1]) {
    await page.reload()
    await page.getByRole('tab', { name: 'Profile', exact: true }).click()
    await button(page, 'Settings').waitFor()
    assert.equal(questions, asked)
    await page.getByRole('tab', { name: 'My courses', exact: true }).click()
    await until(() => questions > 0)
  }
})

test('two windows keep different users and their courses after a reload', async () => {
  app.database().write(`users/${ben.uid}/user/Locale`, 'en')
  const first = await app.openAs(anna)
  const chooseCourse = async (page: Page, name: RegExp) => {
    await page
      .getByRole('button', { name: / 1 - Beginner/ })
      .first()
      .click()
    await page.getByRole('button', { name }).first().click()
  }
  await chooseCourse(first, /English/)
  await first.getByText('Animals and plants').last().waitFor()
  const second = await first.context().newPage()
  await second.goto('/')
  const profileOf = async (page: Page, name: string) => {
    await page.getByRole('tab', { name: 'Profile', exact: true }).click()
    await page.getByText(name, { exact: true }).filter({ visible: true }).first().waitFor()
  }
  await profileOf(second, 'Anna')
  await second.getByRole('button', { name: 'Settings', exact: true }).click()
  await second.getByRole('button', { name: 'Change user' }).click()
  await second.getByRole('button', { name: 'Create new player' }).click()
  await signIn(second, ben)
  await chooseCourse(second, /English/)
  for (const page of [first, second]) await page.reload()
  await first.getByText('Animals and plants').last().waitFor()
  await profileOf(first, 'Anna')
  await profileOf(second, 'Ben')
})

test('two windows keep different text directions, each that of its user', async () => {
  app.database().write(`users/${ben.uid}/user/Locale`, 'ar')
  const english = await app.openAs(anna)
  const arabic = await english.context().newPage()
  await arabic.goto('/')
  await arabic.getByRole('tab', { name: 'Profile', exact: true }).click()
  for (const name of ['Settings', 'Change user', 'Create new player']) await button(arabic, name).click()
  await signIn(arabic, ben)
  await arabic.getByRole('dialog').getByRole('button').last().click()
  const directionOf = async (page: Page) => {
    await page.reload()
    await page.getByRole('tablist').waitFor()
    return page.evaluate(() => document.documentElement.dir)
  }
  assert.deepEqual([await directionOf(english), await directionOf(arabic)], ['ltr', 'rtl'])
})
