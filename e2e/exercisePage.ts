import type { Page } from 'playwright-core'
import { serveTestPage } from './serveTestPage'

/**
 * Serves the page that plays any exercise, for the tests of one file. The result opens the page; pages/exercises.tsx
 * lists what the query takes. Unless it says otherwise, it is an English course for learners who speak German.
 */
export function serveExercises() {
  const pages = serveTestPage('exercises')
  return (query: string) => pages.open(`?${query}&course=English&language=de`)
}

/** What the exercise has reported to its host. */
export const reports = (page: Page) => page.getByLabel('reports').textContent()
/** Waits until the exercise has reported all this. */
export const reported = (page: Page, text: string) =>
  page.getByLabel('reports').getByText(text, { exact: true }).waitFor()

interface Finger {
  x: number
  y: number
  /** For several at a time. */
  id?: number
}

/** Sends what fingers do; at a start, with those that lie on the screen already. */
export async function touchesOf(page: Page) {
  const device = await page.context().newCDPSession(page)
  return (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Finger[]) =>
    device.send('Input.dispatchTouchEvent', { type, touchPoints })
}
