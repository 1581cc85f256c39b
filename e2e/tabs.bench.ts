import type { Browser } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { launchBrowser, phone } from './browser'
import { openPage } from './openPage'
import { startPageServer } from './pageServer'
import { signIn } from './steps'

const ROUNDS = 5

/** In ms, from the tap on a tab to these words: the shortest of some first visits. */
async function open(browser: Browser, url: string, hash: string, position: number, words: string): Promise<number> {
  const device = await browser.newContext({ ...phone, locale: 'en' })
  // Nobody's edit reloads the page in the middle of a visit.
  await device.routeWebSocket(/\/(hot|message)$/, () => {})
  const page = await device.newPage()
  page.setDefaultNavigationTimeout(180_000)
  // As learners have it, without the checks for developers.
  await page.route(/\.bundle\?/, (route) =>
    route.continue({ url: route.request().url().replace('dev=true', 'dev=false&minify=true') }),
  )
  await openPage(page, url, 'tabs', hash)
  await signIn(page, sampleAccounts()[0])
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    await page.reload()
    const tab = page.getByRole('tab').nth(position)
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

/** How much longer a tab takes than with an empty screen in place of its first one. */
async function compare(screen: string, position: number, words: string): Promise<number> {
  const server = await startPageServer()
  const browser = await launchBrowser()
  const empty = await open(browser, server.url, `#${screen}`, position, 'An empty screen')
  const full = await open(browser, server.url, '', position, words)
  await browser.close()
  await server.close()
  return full / empty
}

export const benchMatchTab = async () => [
  {
    name: 'from the tap on the match tab to its start buttons, to an empty screen',
    ratio: await compare('DuzuDuverOverview', 2, 'Find DuzuDuver'),
    aim: 2,
  },
]

export const benchProfile = async () => [
  {
    name: 'from the tap on the Me tab to the drawn profile, to an empty screen',
    ratio: await compare('Profile', 4, 'Change avatar'),
    aim: 2,
  },
]
