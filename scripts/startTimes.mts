import type { Browser, BrowserContext, BrowserContextOptions, Page } from 'playwright-core'
import { launchBrowser, phone } from '../e2e/browser'
import { startTemporaryCloud } from '../local-cloud/server'

const RUNS = 9
/** A slow phone against the machine that measures. */
const SLOWDOWN = 4
/** What a phone has on the road, in bytes a second and milliseconds. */
const ROAD = { offline: false, downloadThroughput: 1_600_000 / 8, uploadThroughput: 750_000 / 8, latency: 150 }

/**
 * `warm`: a user who has been there before. `cold`: the same without the app's files, `coldOnRoad` on a phone's line.
 * `newOnRoad`: there, a device that has never seen the app.
 */
export type Visit = 'warm' | 'cold' | 'coldOnRoad' | 'newOnRoad'

/** Milliseconds from opening the page until its words are on the screen. */
export async function timeUntil(page: Page, url: string, words: string, visit: Visit): Promise<number> {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  if (visit.endsWith('OnRoad')) await devtools.send('Network.emulateNetworkConditions', ROAD)
  await page.goto(url, { waitUntil: 'commit' })
  const shown = await page.waitForFunction(
    (text) => document.body?.textContent?.includes(text) && performance.now(),
    words,
  )
  return Number(await shown.jsonValue())
}

/** What is opened, and the words that tell that it stands. */
export interface Start {
  appFolder: string
  words: string
  address?: string
}

async function prepare(browser: Browser, { appFolder, words, address = '/' }: Start) {
  const cloud = await startTemporaryCloud({ appFolder })
  const options: BrowserContextOptions = { ...phone, locale: 'en' }
  const open = async (context: BrowserContext, visit: Visit) => {
    const page = await context.newPage()
    const time = await timeUntil(page, cloud.url + address, words, visit)
    await page.close()
    return time
  }
  const openFresh = async (visit: Visit, storageState?: BrowserContextOptions['storageState']) => {
    const fresh = await browser.newContext({ ...options, storageState })
    const time = await open(fresh, visit)
    await fresh.close()
    return time
  }

  const known = await browser.newContext(options)
  let storageState: BrowserContextOptions['storageState']
  const visitOnce = async () => {
    const page = await known.newPage()
    await page.goto(cloud.url + address)
    await page.getByText(words).first().waitFor()
    // Let the first visit finish: its rest would disturb the others.
    await page.waitForLoadState('networkidle')
    await page.waitForTimeout(2000)
    await page.close()
    storageState = await known.storageState({ indexedDB: true })
  }
  return {
    async time(visit: Visit) {
      if (visit === 'newOnRoad') return openFresh(visit)
      if (!storageState) await visitOnce()
      return visit === 'warm' ? open(known, visit) : openFresh(visit, storageState)
    },
    close: () => cloud.close(),
  }
}

/** How long the app takes to its first usable screen, as a ratio to an empty app of the same tools. */
export async function startTimes<Kind extends Visit>(app: Start, emptyFolder: string, visits: Kind[]) {
  const browser = await launchBrowser()
  const measured = await prepare(browser, app)
  const empty = await prepare(browser, { appFolder: emptyFolder, words: 'Hello' })
  const ratios = {} as Record<Kind, number>
  for (const visit of visits) {
    // In turns, as other work on the machine slows down both. The ratio in the middle: a single odd time moves it little,
    // while the shortest times of all would double it.
    const pairs: number[] = []
    for (let run = 0; run < RUNS; run++) pairs.push((await measured.time(visit)) / (await empty.time(visit)))
    ratios[visit] = pairs.sort((one, other) => one - other)[RUNS >> 1]
  }
  await measured.close()
  await empty.close()
  await browser.close()
  return ratios
}
