// npm run look -- [/RouteName] [--page name] [--language de] [--user mail | --nobody] [--wait ms]
// Saves pictures of a screen, or of a test page below e2e/pages, at both window sizes into .looks/, as soon as nothing has
// been loaded for so many milliseconds.
import { mkdirSync } from 'node:fs'
import { parseArgs } from 'node:util'
import type { Page } from 'playwright-core'
import { launchBrowser, newDevice, phone, smallPhone } from '../e2e/browser'
import { openPage } from '../e2e/openPage'
import { startPageServer } from '../e2e/pageServer'
import { findLogin, signIn, until } from '../e2e/steps'
import { isRightToLeft } from '../src/texts/texts'
import { sampleAccounts } from './cloud.mts'
import { isOfThisFolder } from './metro.mts'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    page: { type: 'string' },
    language: { type: 'string', default: 'en' },
    user: { type: 'string', default: '' },
    nobody: { type: 'boolean', default: false },
    wait: { type: 'string', default: '1500' },
  },
})
// Git Bash takes the slash for the beginning of a path, and puts its own folder before it.
const route = positionals[0]?.replace(/^.*\//, '')

/** `npm run dev` in another window makes this quick; without it, a server of our own lives as long as the look. */
const running = 'http://localhost:8081'
const status = await fetch(`${running}/status`, { signal: AbortSignal.timeout(1000) }).catch(() => undefined)
if (status && isOfThisFolder(status)) process.env.DEV_SERVER ??= running

async function show(page: Page, url: string) {
  if (values.page) {
    const [name, query] = values.page.split(/(?=\?)/)
    return openPage(page, url, name, query)
  }
  await page.goto(url)
  if (values.nobody) await (await findLogin(page)).waitFor({ timeout: 60_000 })
  else await signInWithSample(page)
  if (!route) return
  // The app only warns of a route that isn't there.
  page.on('console', (message) => void (message.type() === 'warning' && console.warn(message.text())))
  await page.evaluate((name) => (globalThis as { goTo?: (route: string) => void }).goTo?.(name), route)
}

async function signInWithSample(page: Page) {
  const account = sampleAccounts().find(({ email }, index) => (values.user ? email === values.user : index === 0))
  if (!account) throw new Error(`No sample account has the mail ${values.user}`)
  await signIn(page, account)
  // The learner's own language runs the other way.
  if (isRightToLeft(values.language)) await page.getByRole('dialog').getByRole('button').first().click()
  await page.evaluate((code) => (globalThis as { speak?: (code: string) => void }).speak?.(code), values.language)
}

const server = await startPageServer()
const browser = await launchBrowser()
mkdirSync('.looks', { recursive: true })
try {
  for (const size of [phone, smallPhone]) {
    const context = await newDevice(browser, server.url, { ...size, locale: values.language })
    // What a change of the language leaves when it turns the layout.
    if (isRightToLeft(values.language)) await context.addInitScript(() => localStorage.setItem('layout', 'rtl'))
    const page = await context.newPage()
    page.on('pageerror', (error) => console.error(error.message))
    let loading = 0
    let latest = 0
    const note = (change: number) => () => {
      loading += change
      latest = Date.now()
    }
    page.on('request', note(1))
    page.on('requestfinished', note(-1))
    page.on('requestfailed', note(-1))
    await show(page, server.url)
    latest = Date.now()
    // The code of a screen is only built when it opens, and its pictures come after that.
    await until(() => loading === 0 && Date.now() > latest + Number(values.wait))
    // Windows takes no "?" in a file's name.
    const name = values.page?.replace('?', ' ') ?? route ?? (values.nobody ? 'start' : 'home')
    const file = `.looks/${name}-${values.language}-${size.viewport?.width}.png`
    await page.screenshot({ path: file })
    console.log(file)
  }
} finally {
  await browser.close()
  await server.close()
}
process.exit(0)
