import type { Browser, Locator } from 'playwright-core'
import { ignoreEdits, phone } from './browser'

/**
 * For `openPage`: a device of its own, with the app as learners have it. Where no code is loaded while the time runs,
 * `minify: false` saves the wait for small names.
 */
export async function newBenchPage(browser: Browser, { minify = true } = {}) {
  const page = await browser.newPage({ ...phone, locale: 'en' })
  await ignoreEdits(page.context())
  // Without the checks for developers.
  await page.route(/\.bundle\?/, (route) =>
    route.continue({ url: route.request().url().replace('dev=true', `dev=false&minify=${minify}`) }),
  )
  return page
}

/** In ms, from a tap on the button to these words on the screen. */
export const timeFromTap = (button: Locator, words: string): Promise<number> =>
  button.evaluate((element: HTMLElement, words) => {
    const begin = performance.now()
    element.click()
    return new Promise<number>((resolve) => {
      const look = () =>
        document.body.textContent?.includes(words) ? resolve(performance.now() - begin) : requestAnimationFrame(look)
      look()
    })
  }, words)
