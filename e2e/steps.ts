import assert from 'node:assert/strict'
import type { Locator, Page, Route } from 'playwright-core'
import { loadTable, type TextKey, t } from '../src/texts/texts'

/** The app's words in the language of the page's browser, by which a person finds what to press. */
export async function wordsOf(page: Page) {
  const locale = await page.evaluate(() => navigator.language)
  await loadTable(locale)
  return (key: TextKey) => t(key, {}, locale)
}

/** By its whole name. */
export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

type Found<Value> = Value | undefined | null | false

/** Polls `find` until it returns something truthy. */
export async function until<Value>(find: () => Found<Value> | Promise<Found<Value>>, patienceMs = 60_000) {
  for (const end = Date.now() + patienceMs; ; ) {
    const value = await find()
    if (value) return value
    assert.ok(Date.now() < end, `Not true after ${patienceMs / 1000} s: ${find}`)
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
}

/** The button for those who have an account, on the first screen. */
export async function findLogin(page: Page) {
  const word = await wordsOf(page)
  return page.getByRole('button', { name: word('BUTTON_ONBOARDING__I_HAVE_BEEN_HERE_BEFORE') })
}

/** Signs in on a device without learners, from the first screen to the tabs. A popup may lie over them at once. */
export async function signIn(page: Page, { email, password }: { email: string; password: string }) {
  const word = await wordsOf(page)
  await (await findLogin(page)).click({ timeout: 60_000 })
  await page.getByLabel(word('FORM_PLACEHOLDER__EMAIL_ADRESS'), { exact: true }).fill(email)
  await page.getByLabel(word('FORM_PLACEHOLDER__PASSWORD'), { exact: true }).fill(password)
  await page.getByRole('button', { name: word('BUTTON__LOGIN'), exact: true }).click()
  // Until then a whole course is loaded.
  await page.getByRole('tablist', { includeHidden: true }).waitFor({ timeout: 180_000 })
}

/**
 * Sets the ms of each second that a learner waits for an opponent before a bot comes. Long ones leave a test time to
 * cancel, or to let two players find each other. It holds for searches that begin later.
 */
export const setSearchSecond = (page: Page, length: number) =>
  page.evaluate((length) => {
    const { real = setInterval } = window.setInterval as { real?: typeof setInterval }
    Object.assign(window, {
      setInterval: Object.assign((work: () => void, pause: number) => real(work, pause === 1000 ? length : pause), {
        real,
      }),
    })
  }, length)

/** Presses what needs a course's pictures and sounds, which come after its words, until it leads on. */
export async function pressOnceLoaded(page: Page, button: Locator, next: Locator) {
  const unfinished = page.getByRole('dialog', { name: 'Download not finished yet' }).getByRole('button')
  for (;;) {
    await button.click()
    await unfinished.or(next).filter({ visible: true }).first().waitFor()
    if (!(await unfinished.isVisible())) return
    await unfinished.click()
    await unfinished.waitFor({ state: 'hidden' })
  }
}

type Rows = Record<string, unknown>[]

/** Reads the tables of all the device's databases whose names match. Returns the rows by database and table. */
export async function readDatabases(page: Page, names: RegExp): Promise<Map<string, Record<string, Rows>>> {
  const entries = await page.evaluate(async (pattern) => {
    const open = indexedDB.open('app-storage')
    await new Promise((resolve) => open.addEventListener('success', resolve))
    const store = open.result.transaction('entries').objectStore('entries')
    const [keys, values] = [store.getAllKeys(), store.getAll()]
    await new Promise((resolve) => values.addEventListener('success', resolve))
    open.result.close()
    const matches = new RegExp(pattern)
    return keys.result.flatMap((key, place) =>
      matches.test(`${key}`) ? [[`${key}`, values.result[place] as string] as const] : [],
    )
  }, names.source)
  const rowsOf = (text: string) => {
    const data: Record<string, { rows: Rows }> = JSON.parse(text).data
    return Object.fromEntries(Object.entries(data).map(([table, { rows }]) => [table, rows]))
  }
  return new Map(entries.map(([name, text]) => [name, rowsOf(text)]))
}

/** Waits for the pictures and sounds of all the learner's courses. Until then, their words are written. */
export async function waitForFiles(page: Page) {
  const areHere = async () => {
    const databases = await readDatabases(page, /^DB(User\d+|CoursePackages.+)$/)
    const courses = [...databases.values()].flatMap(({ UserLanguages = [] }) => UserLanguages)
    const hasFiles = ({ Language, Title }: Rows[0]) =>
      ['images', 'sounds'].every((type) => {
        const packages = databases.get(`DBCoursePackages${Language}${Title}${type}`)?.CoursePackages ?? []
        return packages.length > 0 && packages.every(({ Downloaded }) => Downloaded)
      })
    // Own words have no packages.
    return courses.length > 0 && courses.filter(({ Title }) => !`${Title}`.startsWith('__')).every(hasFiles)
  }
  await until(areHere, 180_000)
}

/** A line that can die: it stays open, but nothing comes until it is revived. It holds for what begins after the call. */
export async function makeMortal(page: Page) {
  let waiting: (() => unknown)[] | undefined
  const pass = (send: () => unknown) => (waiting ? waiting.push(send) : send())
  await page.context().routeWebSocket(/\/\.ws/, (near) => {
    const far = near.connectToServer()
    near.onMessage((message) => void pass(() => far.send(message)))
    far.onMessage((message) => void pass(() => near.send(message)))
  })
  await page.context().route(/^http/, (route: Route) => void pass(() => route.fallback().catch(() => {})))
  return {
    die() {
      waiting = []
    },
    revive() {
      const late = waiting ?? []
      waiting = undefined
      for (const send of late) send()
    },
  }
}
