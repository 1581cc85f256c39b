import type { Browser } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { launchBrowser, phone } from './browser'
import { openPage } from './openPage'
import { startPageServer } from './pageServer'
import { signIn } from './steps'

const ROUNDS = 5

/** In ms, from the tap on the match tab to these words: the shortest of some first visits. */
async function open(browser: Browser, url: string, query: string, words: string): Promise<number> {
  const device = await browser.newContext({ ...phone, locale: 'en' })
  // Nobody's edit reloads the page in the middle of a visit.
  await device.routeWebSocket(/\/(hot|message)$/, () => {})
  const page = await device.newPage()
  page.setDefaultNavigationTimeout(180_000)
  // As learners have it, without the checks for developers.
  await page.route(/\.bundle\?/, (route) =>
    route.continue({ url: route.request().url().replace('dev=true', 'dev=false&minify=true') }),
  )
  await openPage(page, url, 'matchTab', query)
  await signIn(page, sampleAccounts()[0])
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    await page.reload()
    const tab = page.getByRole('tab').nth(2)
    await tab.waitFor()
    await page.waitForTimeout(3000)
    const time = await tab.evaluate((element: HTMLElement, wanted) => {
      const begin = performance.now()
      element.click()
      return new Promise<number>((resolve) => {
        const look = () =>
          document.body.textContent?.includes(wanted) ? resolve(performance.now() - begin) : requestAnimationFrame(look)
        look()
      })
    }, words)
    times.push(time)
  }
  await device.close()
  return Math.min(...times)
}

export async function benchMatchTab(): Promise<{ name: string; ratio: number; aim: number }[]> {
  const server = await startPageServer()
  const browser = await launchBrowser()
  const empty = await open(browser, server.url, '#empty', 'An empty screen')
  const full = await open(browser, server.url, '', 'Find DuzuDuver')
  await browser.close()
  await server.close()
  return [
    { name: 'from the tap on the match tab to its start buttons, to an empty screen', ratio: full / empty, aim: 2 },
  ]
}
