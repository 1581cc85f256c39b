import type { Browser, Page } from 'playwright-core'
import words from '../local-cloud/content/files/Words/English/Beginner.json'
import { newBenchPage } from './benchPage'
import { launchBrowser } from './browser'
import { openPage } from './openPage'
import { startPageServer } from './pageServer'

const CARDS = 10
const ROUNDS = 3
const FIRST = 'apple'

const start = words.findIndex(({ Word }) => Word === FIRST)
const asked = words.slice(start, start + CARDS).map(({ Word }) => Word)
export const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

declare const longestTask: { duration: number }

/** Notes the longest time for which the page could do nothing else. */
export function watchTasks() {
  const longest = { duration: 0 }
  const { port1, port2 } = new MessageChannel()
  let last = performance.now()
  port1.onmessage = () => {
    const now = performance.now()
    longest.duration = Math.max(longest.duration, now - last)
    last = now
    port2.postMessage(0)
  }
  port2.postMessage(0)
  Object.assign(window, { longestTask: longest })
}

export const readLongestTask = (page: Page): Promise<number> => page.evaluate(() => longestTask.duration)

/** The page's longest task in ms, while ten cards of this type come, are solved and leave. */
export async function playCards(
  browser: Browser,
  url: string,
  type: string,
  solve?: (page: Page, word: string) => Promise<void>,
) {
  const page = await newBenchPage(browser)
  await openPage(page, url, 'exercises', `?course=English&language=de&silent&word=${FIRST}&type=${type}`)
  await page.getByRole('button').first().waitFor()
  await page.waitForTimeout(1000)
  await page.evaluate(watchTasks)
  for (const word of asked) {
    await solve?.(page, word)
    await press(page, 'Next')
    await page.waitForTimeout(700)
  }
  const duration = await readLongestTask(page)
  await page.close()
  return duration
}

/** How much longer the page is busy at a stretch with cards than with empty ones. */
export async function benchExercises(): Promise<{ name: string; ratio: number; aim?: number }[]> {
  const server = await startPageServer()
  const browser = await launchBrowser()
  const times = { cards: [] as number[], empty: [] as number[] }
  for (let round = 0; round < ROUNDS; round++) {
    times.empty.push(await playCards(browser, server.url, 'empty'))
    times.cards.push(await playCards(browser, server.url, '2', press))
  }
  await browser.close()
  await server.close()
  // Other load on the machine only makes a task longer.
  return [
    {
      name: 'longest task of ten cards, to ten empty ones',
      ratio: Math.min(...times.cards) / Math.min(...times.empty),
    },
  ]
}
