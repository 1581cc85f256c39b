import type { Browser } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { newBenchPage, timeFromTap } from './benchPage'
import { launchBrowser } from './browser'
import { openPage } from './openPage'
import { startPageServer } from './pageServer'
import { signIn } from './steps'

const ROUNDS = 5

/** In ms, from the tap on a tab to these words: the shortest of some first visits. */
async function open(browser: Browser, url: string, hash: string, position: number, words: string): Promise<number> {
  const page = await newBenchPage(browser)
  await openPage(page, url, 'tabs', hash)
  await signIn(page, sampleAccounts()[0])
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    await page.reload()
    const tab = page.getByRole('tab').nth(position)
    await tab.waitFor()
    await page.waitForTimeout(3000)
    times.push(await timeFromTap(tab, words))
  }
  await page.close()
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
