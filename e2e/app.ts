import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { after, before } from 'node:test'
import type { Browser, BrowserContextOptions, Page } from 'playwright-core'
import { startCloud } from '../local-cloud/server'
import { borrowApp } from './borrowApp'
import { launchBrowser, phone } from './browser'

/**
 * The built app with a cloud of its own, in a real browser, for the tests of one file.
 * `open` gives a page of a device that has never seen the app.
 */
export function serveApp({ edition = 'quorvo' } = {}) {
  const dataFolder = mkdtempSync(join(tmpdir(), 'app-cloud-'))
  let browser: Browser
  let cloud: Awaited<ReturnType<typeof startCloud>>
  let borrowed: Awaited<ReturnType<typeof borrowApp>> | undefined
  const { APP_SERVER } = process.env

  before(async () => {
    cloud = await startCloud({ dataFolder, appFolder: `dist/${edition}` })
    if (APP_SERVER) borrowed = await borrowApp(APP_SERVER, cloud.url, edition)
    browser = await launchBrowser()
  })
  after(async () => {
    await browser.close()
    borrowed?.close()
    await cloud.close()
    rmSync(dataFolder, { recursive: true, force: true })
  })

  return {
    url: () => cloud.url,
    /** The cloud's database, past its rules. */
    database: () => cloud.database,
    async open(options: BrowserContextOptions = {}): Promise<Page> {
      const context = await browser.newContext({
        ...phone,
        locale: 'en-GB',
        baseURL: borrowed?.url ?? cloud.url,
        ...options,
      })
      // Nobody's edit reloads the page in the middle of a test.
      if (borrowed) await context.routeWebSocket(/\/(hot|message)$/, () => {})
      const page = await context.newPage()
      page.setDefaultTimeout(60_000)
      await page.goto('/')
      return page
    },
  }
}
