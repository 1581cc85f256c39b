import type { Browser } from 'playwright-core'
import { newBenchPage, timeFromTap } from './benchPage'
import { launchBrowser } from './browser'
import { openPage } from './openPage'
import { startPageServer } from './pageServer'

const ROUNDS = 5

/** From the tap to the newest card, in ms. */
async function open(browser: Browser, url: string, events: number): Promise<number> {
  const page = await newBenchPage(browser)
  await openPage(page, url, 'storedFeed', `?events=${events}`)
  const button = page.getByText('Open', { exact: true })
  await button.waitFor()
  await page.waitForTimeout(500)
  const time = await timeFromTap(button, 'challenge: 1.')
  await page.close()
  return time
}

export async function benchFeed(): Promise<{ name: string; ratio: number; aim: number }[]> {
  const server = await startPageServer()
  const browser = await launchBrowser()
  const [few, many]: [number[], number[]] = [[], []]
  for (let round = 0; round < ROUNDS; round++) {
    few.push(await open(browser, server.url, 10))
    many.push(await open(browser, server.url, 200))
  }
  await browser.close()
  await server.close()
  // Other load on the machine only makes a learner wait longer.
  const ratio = Math.min(...many) / Math.min(...few)
  return [{ name: 'the feed opens with 200 stored events, to one with 10', ratio, aim: 1.5 }]
}
