import type { Browser } from 'playwright-core'
import { newBenchPage } from './benchPage'
import { launchBrowser } from './browser'
import { openPage } from './openPage'
import { startPageServer } from './pageServer'

const ROUNDS = 2

/** Presses the button once it rests. Returns the ms from there until one of the texts stands on the screen. */
function timeUntil([name, ...texts]: string[]): Promise<number> {
  const placeOf = (wanted: string[]) => {
    const element = [...document.querySelectorAll('div')].findLast((one) => {
      const { left, right, width } = one.getBoundingClientRect()
      const isInPlace = width > 0 && left >= 0 && right <= innerWidth
      return isInPlace && !one.childElementCount && wanted.includes(one.textContent ?? '')
    })
    return element && { element, top: element.getBoundingClientRect().top }
  }
  return new Promise((resolve) => {
    let begin = 0
    let last: number | undefined
    const look = () => {
      const button = begin ? undefined : placeOf([name])
      if (button && button.top === last) {
        begin = performance.now()
        button.element.click()
      }
      last = button?.top
      if (begin && placeOf(texts)) resolve(performance.now() - begin)
      else requestAnimationFrame(look)
    }
    look()
  })
}

/** How long a learner waits after each card of a round: for the next one, and at last for what follows the round. */
async function play(browser: Browser, url: string, words: number): Promise<number[]> {
  const page = await newBenchPage(browser, { minify: false })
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

  const waits: number[] = []
  const cards = [...asked, ...asked]
  for (const [index, word] of cards.entries()) {
    await page.getByText(word, { exact: true }).last().waitFor()
    // The learner looks at the card.
    await page.waitForTimeout(1000)
    if (index >= asked.length) await page.getByText(`the ${word}`, { exact: true }).last().click()
    const next = cards[index + 1]
    waits.push(await page.evaluate(timeUntil, ['Next', ...(next ? [next] : ['Learning result', 'Reminder'])]))
  }
  await page.close()
  return waits
}

/** Of each wait the shortest one: what else the machine does only makes a learner wait longer. */
const shortest = (rounds: number[][]) => rounds[0].map((_, index) => Math.min(...rounds.map((waits) => waits[index])))

export async function benchTraining(): Promise<{ name: string; ratio: number; aim: number }[]> {
  const server = await startPageServer()
  const browser = await launchBrowser()
  const small: number[][] = []
  const large: number[][] = []
  for (let round = 0; round < ROUNDS; round++) {
    const [few, many] = await Promise.all([play(browser, server.url, 100), play(browser, server.url, 10_000)])
    small.push(few)
    large.push(many)
  }
  await browser.close()
  await server.close()
  const [few, many] = [shortest(small), shortest(large)]
  const sum = (waits: number[]) => waits.reduce((total, wait) => total + wait, 0)
  const end = few.length - 1
  return [
    {
      name: 'from card to card in a course of 10,000 words, to one of 100',
      ratio: sum(many.slice(0, end)) / sum(few.slice(0, end)),
      aim: 1.5,
    },
    {
      name: 'from the last card to the result in a course of 10,000 words, to one of 100',
      ratio: many[end] / few[end],
      aim: 1.5,
    },
  ]
}
