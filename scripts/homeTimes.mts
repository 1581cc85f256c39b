import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { cp } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser } from 'playwright-core'
import { launchBrowser, newDevice } from '../e2e/browser'
import { signIn, until } from '../e2e/steps'
import type { SampleAccount } from '../local-cloud/content/readContent'
import { startTemporaryCloud } from '../local-cloud/server'
import { sampleAccounts } from './cloud.mts'
import { timeUntil } from './startTimes.mts'

const RUNS = 7
const DAY = 24 * 60 * 60 * 1000
const WORDS_OF_COURSE = 333
const FRIENDS = 500

const LANGUAGE = 'Deutsch'
const COURSE = 'Beginner'
const copies = Array.from({ length: 29 }, (_, index) => `Copy${index + 1}`)
const titles = [COURSE, ...copies]
/** What the home shows of each topic of the course: its points. */
const POINTS = '/120'

type Json = Record<string, unknown>
type Fields = Record<string, Json>

/** The sample content, with many copies of a course. They have no pictures and sounds, which no home waits for. */
async function makeContent(folder: string) {
  await cp('local-cloud/content', folder, { recursive: true })
  const change = (name: string, work: (content: Record<string, Fields>) => void) => {
    const file = join(folder, name)
    const content = JSON.parse(readFileSync(file, 'utf8'))
    work(content)
    writeFileSync(file, JSON.stringify(content))
  }
  writeFileSync(join(folder, 'files/none.zip'), '')
  change('database.json', ({ Words }) => {
    const courses = Words[LANGUAGE]
    const original: Json[] = JSON.parse(readFileSync(join(folder, `files/Words/${LANGUAGE}/${COURSE}.json`), 'utf8'))
    const words = original.map(({ Picture, Soundfile, SoundfileSentence, ...word }) => word)
    // That of the catalogue: with another one, each start would bring the copies up to date.
    const { current } = (courses[COURSE] as { Versions: { current: Json } }).Versions
    const version = { Number: current.Number, ImagesPath: 'none.zip', SoundsPath: 'none.zip' }
    for (const copy of copies) courses[copy] = { Versions: { current: version }, current: words }
  })
  change('documents.json', (collections) => {
    for (const documents of Object.values(collections))
      for (const [id, document] of Object.entries(documents).filter(([id]) => id.startsWith(LANGUAGE + COURSE)))
        for (const copy of copies) {
          // All but the pictures, which have a folder before their names.
          const rename = (text: string) => text.replace(new RegExp(`(?<!/)${LANGUAGE}${COURSE}`, 'g'), LANGUAGE + copy)
          documents[rename(id)] = { ...JSON.parse(rename(JSON.stringify(document))), title: copy }
        }
  })
}

/** Many courses, words and days. */
function makeYear({ user, ...record }: Fields) {
  const words = Array.from({ length: WORDS_OF_COURSE }, (_, index) => ({
    ...{ ID: index + 1, WordID: index + 1, Phase: 4 + (index % 7), Package: 1 + Math.floor(index / 12) },
    ...{ DueDate: Date.now() + (index + 1) * DAY, Deactivated: false },
  }))
  const today = new Date().setHours(0, 0, 0, 0)
  const days = Array.from({ length: 365 }, (_, index) => ({
    ID: index + 1,
    Date: today - index * DAY,
    SessionCount: 2,
  }))
  const inEach = (value: unknown) => ({ [LANGUAGE]: Object.fromEntries(titles.map((title) => [title, value])) })
  const course = { Language: LANGUAGE, SessionCount: 730, NewSetsCount: 1 }
  return {
    ...record,
    user: { ...user, Locale: 'en' },
    userLanguages: titles.map((Title, index) => ({ ID: index + 1, Title, ...course })),
    userLanguagesTopics: null,
    wordsProgress: inEach(words),
    sessions: inEach(days),
  }
}

/** A device on which a learner has signed in, with all of their courses. */
async function makeDevice(browser: Browser, url: string, account: SampleAccount) {
  const device = await newDevice(browser, url)
  const page = await device.newPage()
  let latest = Date.now()
  page.on('request', () => {
    latest = Date.now()
  })
  await page.goto('/')
  await signIn(page, account)
  await until(() => Date.now() > latest + 10_000, 600_000)
  await page.close()
  return async () => {
    const page = await device.newPage()
    const time = await timeUntil(page, url, POINTS, 'warm')
    // Let the start finish its further work.
    await page.waitForTimeout(3000)
    await page.close()
    return time
  }
}

/** How much longer a learner of a year waits for the home than one of three weeks. */
export async function yearToWeeks(appFolder: string): Promise<number> {
  const contentFolder = mkdtempSync(join(tmpdir(), 'content-'))
  await makeContent(contentFolder)
  const cloud = await startTemporaryCloud({ appFolder, contentFolder })
  const [ofWeeks, ofYear] = sampleAccounts()
  const record = `users/${ofYear.uid}`
  cloud.database.write(record, makeYear(cloud.database.read(record) as Fields))
  const friend = { name: 'Mina', character: '7-w-2', score: 968, timePlayed: 11616 }
  const friends = Array.from({ length: FRIENDS }, (_, index) => [`friendOfAYear${index}`, friend])
  cloud.database.write(`friends/${ofYear.uid}`, Object.fromEntries(friends))

  const browser = await launchBrowser()
  const openWeeks = await makeDevice(browser, cloud.url, ofWeeks)
  const openYear = await makeDevice(browser, cloud.url, ofYear)
  const times: Record<'weeks' | 'year', number[]> = { weeks: [], year: [] }
  for (let run = 0; run < RUNS; run++) {
    times.weeks.push(await openWeeks())
    times.year.push(await openYear())
  }
  await browser.close()
  await cloud.close()
  rmSync(contentFolder, { recursive: true })
  return Math.min(...times.year) / Math.min(...times.weeks)
}
