import { after, before } from 'node:test'
import type { Browser, BrowserContext, Page } from 'playwright-core'
import { startMetro } from '../scripts/metro.mts'
import { launchBrowser, phone } from './browser'
import { openPage } from './testPage'

/**
 * Serves the page that plays any exercise, for the tests of one file. What it gives opens the page; pages/exercises.tsx
 * lists what the query takes. Unless it says otherwise, it is an English course for learners who speak German.
 */
export function serveExercises() {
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

  return async function play(query: string) {
    const page = await context.newPage()
    await openPage(page, server.url, 'exercises', `?${query}&course=English&language=de`)
    return page
  }
}

/** What the exercise has reported to its host. */
export const reports = (page: Page) => page.getByLabel('reports').textContent()
/** Waits until the exercise has reported all this. */
export const reported = (page: Page, text: string) =>
  page.getByLabel('reports').getByText(text, { exact: true }).waitFor()
export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
