import type { Locator, Page } from 'playwright-core'
import { newBenchPage } from './benchPage'
import { launchBrowser } from './browser'
import { openPage } from './openPage'
import { startPageServer } from './pageServer'

const ROUNDS = 3
const WORDS = 5000

declare const importWords: (language: string, title: string) => Promise<number>

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()

/** A newcomer's way to the first course's page, from which it is downloaded. */
export async function openFirstCourse(page: Page) {
  await press(page, "I'm new here")
  await press(page, 'Continue')
  await page.getByLabel('Name', { exact: true }).fill('Kora')
  await press(page, 'Continue')
  // A placement test may be offered first.
  const manually = page.getByRole('button', { name: /^Choose a course/ })
  const course = page.getByRole('button', { name: 'German 1 - Beginner' })
  await manually.or(course).first().waitFor()
  if (await manually.isVisible()) await manually.click()
  await course.click()
}

/** In ms, from the tap on the button until its circle is full. */
const timeCircle = (download: Locator): Promise<number> =>
  download.evaluate((button: HTMLElement) => {
    const begin = performance.now()
    button.click()
    const isRunning = () => /\d%/.test(document.body.textContent ?? '')
    return new Promise<number>((resolve) => {
      let hasBegun = false
      const look = () => {
        hasBegun ||= isRunning()
        // The full circle gives way to a picture.
        if (hasBegun && !isRunning()) resolve(performance.now() - begin)
        else requestAnimationFrame(look)
      }
      look()
    })
  })

/** In ms, how long a learner waits for a new course, or how long its words take by themselves. */
async function measure(url: string, isAlone: boolean): Promise<number> {
  const browser = await launchBrowser()
  const page = await newBenchPage(browser)
  // The sample course is small.
  let isLarge = false
  await page.route(/Deutsch(%2F|\/)Beginner\.json/, async (route) => {
    const response = await route.fetch()
    const words: object[] = await response.json().catch(() => [])
    if (!Array.isArray(words) || words.length === 0) return route.fulfill({ response })
    const json = Array.from({ length: WORDS }, (_, index) => ({ ...words[index % words.length], ID: index + 1 }))
    await route.fulfill({ response, json })
    isLarge = true
  })
  await openPage(page, url, 'courses')

  await openFirstCourse(page)
  const download = page.getByRole('button', { name: 'Download' })
  await download.waitFor()
  await page.waitForTimeout(3000)
  const time = isAlone ? await page.evaluate(() => importWords('Deutsch', 'Beginner')) : await timeCircle(download)
  await browser.close()
  if (!isLarge) throw new Error(`The course came without its ${WORDS} words`)
  return time
}

export async function benchNewCourse() {
  const server = await startPageServer()
  const quickest = { alone: Infinity, course: Infinity }
  for (let round = 0; round < ROUNDS; round++) {
    quickest.alone = Math.min(quickest.alone, await measure(server.url, true))
    quickest.course = Math.min(quickest.course, await measure(server.url, false))
  }
  await server.close()
  return [
    {
      name: `from the tap on "Download" to the full circle with ${WORDS} words, to importing them alone`,
      ratio: quickest.course / quickest.alone,
      aim: 1.3,
    },
  ]
}
