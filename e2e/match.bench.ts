import type { Browser } from 'playwright-core'
import words from '../local-cloud/content/files/Words/English/Beginner.json'
import { newBenchPage } from './benchPage'
import { launchBrowser } from './browser'
import { playCards, press, readLongestTask, watchTasks } from './exercises.bench'
import { openPage } from './openPage'
import { startPageServer } from './pageServer'

const ROUNDS = 3
const ANSWERS = 20
/** A card comes in and leaves. */
const ANIMATIONS_MS = 600
/** `answerAll` sees only a frame later that a card rests. */
const FRAME_MS = 1000 / 60

/** Taps the right answer as soon as a card rests. Returns the ms from the first point to the one after `answers`. */
function answerAll({ meanings, answers }: { meanings: Record<string, string>; answers: number }): Promise<number> {
  const textOf = (element: Element) => element.textContent ?? ''
  const reports = document.querySelector('[aria-label=reports]')
  let begin = 0
  let place = 0
  return new Promise((resolve) => {
    const look = () => {
      const points = textOf(reports as Element).split('point').length - 1
      if (points > 0) begin ||= performance.now()
      if (points > answers) return resolve(performance.now() - begin)

      const buttons = [...document.querySelectorAll<HTMLElement>('[role=button]')]
      const question = [...document.querySelectorAll('div')].findLast(
        (element) => !element.childElementCount && textOf(element) in meanings && !element.closest('[role=button]'),
      )
      const last = place
      place = question?.getBoundingClientRect().left ?? 0
      if (question && place === last && place > 0 && place < innerWidth)
        buttons.findLast((button) => textOf(button) === meanings[textOf(question)])?.click()
      requestAnimationFrame(look)
    }
    look()
  })
}

async function playHalf(browser: Browser, url: string) {
  const page = await newBenchPage(browser)
  // The first exercise that suits, each time: a word with four translations.
  await page.addInitScript(() => {
    const random = Math.random
    Math.random = () => random() / 1000
  })
  await openPage(page, url, 'match', '?show=questions')
  await page.getByRole('button').first().waitFor()
  const meanings = Object.fromEntries(words.map(({ Word, Transde }) => [Word, Transde]))
  const time = await page.evaluate(answerAll, { meanings, answers: ANSWERS })
  await page.evaluate(watchTasks)
  await page.evaluate(answerAll, { meanings, answers: ANSWERS + 10 })
  const duration = await readLongestTask(page)
  await page.close()
  return { time, duration }
}

/** Whether a match goes on as fast as its cards can move. */
export async function benchMatch(): Promise<{ name: string; ratio: number; aim: number }[]> {
  const server = await startPageServer()
  const browser = await launchBrowser()
  const halves: Awaited<ReturnType<typeof playHalf>>[] = []
  const cards: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    halves.push(await playHalf(browser, server.url))
    cards.push(await playCards(browser, server.url, '2', press))
  }
  await browser.close()
  await server.close()
  // Other load on the machine only makes everything longer.
  const shortest = (what: 'time' | 'duration') => Math.min(...halves.map((half) => half[what]))
  return [
    {
      name: 'twenty right answers in a match, to the animations of their cards',
      ratio: shortest('time') / (ANSWERS * (ANIMATIONS_MS + FRAME_MS)),
      aim: 1.1,
    },
    {
      name: 'longest task of ten answers in a match, to that of ten cards by themselves',
      ratio: shortest('duration') / Math.min(...cards),
      aim: 1.2,
    },
  ]
}
