import type { Browser, BrowserContext, BrowserContextOptions, Page } from 'playwright-core'
import { launchBrowser, phone } from '../e2e/browser'
import { startTemporaryCloud } from '../local-cloud/server'

const RUNS = 9
/** A slow phone against the machine that measures. */
const SLOWDOWN = 4

/** Milliseconds from opening the page until its words are on the screen. */
async function timeUntil(page: Page, url: string, words: string): Promise<number> {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  await page.goto(url, { waitUntil: 'commit' })
  const shown = await page.waitForFunction(
    (text) => document.body?.textContent?.includes(text) && performance.now(),
    words,
  )
  return Number(await shown.jsonValue())
}

/** Opens the app as somebody who has been there before: each time in the same browser, and in one without its files. */
async function prepare(browser: Browser, appFolder: string, words: string, address = '/') {
  const cloud = await startTemporaryCloud({ appFolder })
  const options: BrowserContextOptions = { ...phone, locale: 'en' }
  const known = await browser.newContext(options)
  const page = await known.newPage()
  await page.goto(cloud.url + address)
  await page.getByText(words).waitFor()
  // What a first visit leaves running shall not disturb the others.
  await page.waitForTimeout(2000)
  await page.close()
  const storageState = await known.storageState({ indexedDB: true })

  const open = async (context: BrowserContext) => {
    const page = await context.newPage()
    const time = await timeUntil(page, cloud.url + address, words)
    await page.close()
    return time
  }
  return {
    warm: () => open(known),
    async cold() {
      const fresh = await browser.newContext({ ...options, storageState })
      const time = await open(fresh)
      await fresh.close()
      return time
    },
    close: () => cloud.close(),
  }
}

/** How long the app takes to its first usable screen, as a ratio to an empty app of the same tools. */
export async function startTimes(appFolder: string, emptyFolder: string, words: string, address?: string) {
  const browser = await launchBrowser()
  const app = await prepare(browser, appFolder, words, address)
  const empty = await prepare(browser, emptyFolder, 'Hello')
  const ratio = async (kind: 'cold' | 'warm') => {
    // In turns, as other work on the machine slows down both. The quickest of each is the least disturbed.
    const times: Record<'app' | 'empty', number[]> = { app: [], empty: [] }
    for (let run = 0; run < RUNS; run++) {
      times.app.push(await app[kind]())
      times.empty.push(await empty[kind]())
    }
    return Math.min(...times.app) / Math.min(...times.empty)
  }
  const ratios = { cold: await ratio('cold'), warm: await ratio('warm') }
  await app.close()
  await empty.close()
  await browser.close()
  return ratios
}
