import assert from 'node:assert/strict'
import { after, before, test } from 'node:test'
import type { Browser, BrowserContext, Page } from 'playwright-core'
import { startMetro } from '../scripts/metro.mts'
import { launchBrowser, phone } from './browser'
import { openPage } from './testPage'

let browser: Browser
let context: BrowserContext
let server: { url: string; close(): void }

before(async () => {
  // DEV_SERVER names one that runs already.
  const { DEV_SERVER } = process.env
  server = DEV_SERVER ? { url: DEV_SERVER, close() {} } : await startMetro({ cloudUrl: '' })
  browser = await launchBrowser()
  context = await browser.newContext(phone)
  await context.addInitScript('window.__name = (named) => named')
})
after(async () => {
  await browser?.close()
  server?.close()
})

/** Opens the page that plays one exercise; `play` looks up what the card shows. */
async function play(query: string) {
  const page = await context.newPage()
  await openPage(page, server.url, 'exercises', `?course=English&language=de&${query}`)
  return page
}
const reports = (page: Page) => page.getByLabel('reports').textContent()
/** Waits until the exercise has reported all this. */
const reported = (page: Page, text: string) => page.getByLabel('reports').getByText(text, { exact: true }).waitFor()
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

async function drag(page: Page, distance: number) {
  await page.mouse.move(300, 240)
  await page.mouse.down()
  await page.mouse.move(300 + distance, 240, { steps: 5 })
  await page.mouse.up()
}

test('a solved card turns, and only a long drag throws it out', async () => {
  const page = await play('type=solved&word=apple')
  await button(page, 'Right').click()
  await drag(page, -150)
  await button(page, 'Next').waitFor()
  assert.equal(await button(page, 'Right').count(), 0)
  await drag(page, -50)
  await drag(page, 100)
  await page.waitForTimeout(400)
  assert.equal(await reports(page), 'right')
  await drag(page, -51)
  await reported(page, 'right, completed')
  await button(page, 'Right').waitFor()
})

test('a word is introduced with its own picture; without files its places stay empty and the card goes on', async () => {
  const page = await play('type=0&word=apple')
  const picture = page.locator('img')
  await picture.waitFor()
  assert.match(String(await picture.getAttribute('src')), /stored\/documents\/English\/Beginner\/apple\.png$/)
  const missing = await play(`type=0&word=apple&row={"Picture":"/English/x.png","Soundfile":"/English/x.mp3"}`)
  await button(missing, 'Play').click()
  await button(missing, 'Next').click()
  await reported(missing, 'completed')
})

test('the latest word that was touched in a sentence is the one that gets explained', async () => {
  const page = await play('type=0&word=pineapple&silent')
  const asked: string[] = []
  let answerFirst = () => {}
  await page.route('**/api-dictionary-*', async (route) => {
    const headers = { 'access-control-allow-origin': '*', 'access-control-allow-headers': '*' }
    if (route.request().method() === 'OPTIONS') return route.fulfill({ status: 204, headers })
    const { word } = route.request().postDataJSON()
    asked.push(word)
    if (asked.length === 1) await new Promise<void>((resolve) => (answerFirst = resolve))
    const senses = [{ translations: { GERMAN: [`${word} 1`, 'x'] } }, { translations: { GERMAN: [`${word} 1`] } }]
    await route.fulfill({ json: { status: 'OK', response: { senses } }, headers }).catch(() => {})
  })
  await button(page, 'grow').click()
  await page.getByRole('progressbar').waitFor()
  await button(page, 'tree.').click()
  const explanation = page.getByText('tree 1', { exact: true })
  await explanation.waitFor()
  answerFirst()
  await page.waitForTimeout(200)
  assert.deepEqual(asked, ['grow', 'tree'])
  assert.equal(await page.getByText('grow 1').count(), 0)
  await explanation.click()
  assert.equal(await explanation.count(), 0)
})
