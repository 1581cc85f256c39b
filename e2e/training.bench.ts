import type { Browser } from 'playwright-core'
import { launchBrowser, phone } from './browser'
import { openPage } from './openPage'
import { startPageServer } from './pageServer'

const ROUNDS = 3

/** Presses the button, and gives the ms until one of the texts stands on the screen. */
function timeUntil([name, ...texts]: string[]): Promise<number> {
  const isInPlace = (element: Element) => {
    const { left, right, width } = element.getBoundingClientRect()
    return width > 0 && left >= 0 && right <= innerWidth
  }
  const find = (wanted: string[]) =>
    [...document.querySelectorAll('div')].findLast(
      (element) => !element.childElementCount && wanted.includes(element.textContent ?? '') && isInPlace(element),
    )
  return new Promise((resolve) => {
    const begin = performance.now()
    const look = () => (find(texts) ? resolve(performance.now() - begin) : requestAnimationFrame(look))
    find([name])?.click()
    look()
  })
}

/** How long a learner waits between two cards, and from the last one to what follows the round. */
async function play(browser: Browser, url: string, words: number) {
  const page = await browser.newPage(phone)
  page.setDefaultNavigationTimeout(180_000)
  // As learners have it, without the checks for developers.
  await page.route(/\.bundle\?/, (route) =>
    route.continue({ url: route.request().url().replace('dev=true', 'dev=false&minify=true') }),
  )
  await openPage(page, url, 'training', `?words=${words}`)
  // The first exercise that suits, each time: a word with four translations.
  await page.evaluate(() => {
    const random = Math.random
    Math.random = () => random() / 1000
  })
  const start = page.getByText("Let's go", { exact: true })
  await start.waitFor()
  const asked = await page.getByText(/^word \d+$/).allInnerTexts()
  await start.click()

  const gaps: number[] = []
  const cards = [...asked, ...asked]
  for (const [index, word] of cards.entries()) {
    await page.getByText(word, { exact: true }).last().waitFor()
    await page.waitForTimeout(1000)
    if (index >= asked.length) await page.getByText(`the ${word}`, { exact: true }).last().click()
    // The learner looks at what was right.
    await page.waitForTimeout(1000)
    const next = cards[index + 1]
    gaps.push(await page.evaluate(timeUntil, ['Next', ...(next ? [next] : ['Learning result', 'Reminder'])]))
  }
  await page.close()
  return { gap: Math.min(...gaps.slice(0, -1)), end: gaps[gaps.length - 1] }
}

export async function benchTraining(): Promise<{ name: string; ratio: number; aim: number }[]> {
  const server = await startPageServer()
  const browser = await launchBrowser()
  const small: Awaited<ReturnType<typeof play>>[] = []
  const large: typeof small = []
  for (let round = 0; round < ROUNDS; round++) {
    small.push(await play(browser, server.url, 100))
    large.push(await play(browser, server.url, 10_000))
  }
  await browser.close()
  await server.close()
  // What else the machine does only makes a learner wait longer.
  const ratio = (what: 'gap' | 'end') =>
    Math.min(...large.map((times) => times[what])) / Math.min(...small.map((times) => times[what]))
  return [
    { name: 'from card to card in a course of 10,000 words, to one of 100', ratio: ratio('gap'), aim: 1.5 },
    {
      name: 'from the last card to the result in a course of 10,000 words, to one of 100',
      ratio: ratio('end'),
      aim: 1.5,
    },
  ]
}
