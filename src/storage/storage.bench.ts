/**
 * How long the steps of a training take in a large course: 10,000 words, 5,000 of them met by the learner.
 *
 *     node --import tsx src/storage/storage.bench.ts
 *
 * Storage reaches the device through `#/platform/…` only. Here `deviceDouble` stands for the key-value store, and empty
 * modules for the other adapters and for pictures, which Node can't load: `loadWithDoubles` loads the app's modules
 * with them. Import nothing of the app here but types.
 */
import Module from 'node:module'
import { performance } from 'node:perf_hooks'
import type { WordModel } from '#/core/records/WordModel'
import type { LocalDatabaseService } from './LocalDatabaseService'
import type * as Double from './testing/deviceDouble'

const WORDS = 10_000
const MET_WORDS = 5_000
const LANGUAGES = ['de', 'en', 'es', 'fr', 'it']
const USER = 3
const COURSE = ['English', 'Course'] as const
const WORDS_KEY = COURSE.join('')
const PROGRESS_KEY = `DBUser${USER}${WORDS_KEY}`

/** `more` loads what else is to run over the same double. */
function loadWithDoubles<More>(more: () => More) {
  const loader = Module as unknown as { _load(request: string, ...others: unknown[]): unknown }
  const load = loader._load
  const empty = new Proxy({}, { get: () => () => '' })
  loader._load = (request, ...others) => {
    if (request === '#/platform/keyValueStore') return require('./testing/deviceDouble')
    if (request.startsWith('#/platform/') || request.endsWith('.png')) return empty
    return load(request, ...others)
  }
  try {
    const { LocalDatabaseService: Service } = require('./LocalDatabaseService')
    const device: typeof Double = require('./testing/deviceDouble')
    const logger = { logInfo: console.warn, logWarning: console.warn }
    return { service: new Service(logger) as LocalDatabaseService, device, more: more() }
  } finally {
    loader._load = load
  }
}

/** Words as the back end delivers them. */
const makeWords = () =>
  Array.from({ length: WORDS }, (_, index) => {
    const id = index + 1
    const text = `word ${id.toString(36)}`
    const translations = LANGUAGES.flatMap((language) => [
      [`Trans${language}`, `${language} ${text}`],
      [`Phrase${language}`, `A sentence in ${language} with ${text}.`],
    ])
    return {
      ID: id,
      Level: 1 + (id % 3),
      Package: Math.ceil(id / 10),
      Topic: `${'ABCDEFGH'[id % 8]} Topic`,
      Subtopic: `Subtopic ${id % 80}`,
      Word: text,
      Phrase: `This is a sentence with #${text}# in it.`,
      PhraseWord: text,
      Soundfile: `Sounds/English/Course/${id}.mp3`,
      SoundfileSentence: `Sounds/English/Course/${id}_sentence.mp3`,
      Picture: `Images/English/Course/${id}.png`,
      Link: '',
      ...Object.fromEntries(translations),
    }
  })

const makeProgress = () =>
  Array.from({ length: MET_WORDS }, (_, index) => ({
    WordID: index + 1,
    DueDate: Date.now() + ((index % 40) - 2) * 86_400_000,
    Phase: 2 + (index % 10),
    Package: Math.ceil((index + 1) / 10),
    Deactivated: false,
  }))

/** The ratio of the quickest runs, as other work on the machine only slows them down. */
export async function compare(run: () => Promise<unknown>, baseline: () => unknown, prepare?: () => Promise<void>) {
  const quickest = { run: Number.POSITIVE_INFINITY, baseline: Number.POSITIVE_INFINITY }
  for (let count = 0; count < 40; count++) {
    await prepare?.()
    for (const [name, work] of Object.entries({ run, baseline }) as ['run' | 'baseline', () => unknown][]) {
      const start = performance.now()
      await work()
      quickest[name] = Math.min(quickest[name], performance.now() - start)
    }
  }
  return quickest.run / quickest.baseline
}

/** A device with the course and its learner. */
export async function prepareCourse<More>(loadMore: () => More) {
  const { service, device, more } = loadWithDoubles(loadMore)

  const course = { Language: COURSE[0], Title: COURSE[1], NewSetsCount: 0 }
  await service.databaseConnector.createTable(`DBUser${USER}`, 'UserLanguages', [])
  await service.databaseConnector.insertIfNotExists(`DBUser${USER}`, 'UserLanguages', course)
  await service.databaseConnector.createTable(PROGRESS_KEY, 'UserProgress', [])
  await service.databaseConnector.insertMultiple(PROGRESS_KEY, 'UserProgress', makeProgress())
  const words = makeWords()
  await service.updateWords(...COURSE, words)
  return { service, device, more, words, userId: USER, course: COURSE }
}

/** As after a start of the app: what is in memory was read from the device. */
export function forgetMemory({ entries, writeElsewhere }: typeof Double) {
  for (const [key, text] of [...entries]) writeElsewhere(key, text)
}

export async function benchStorage(): Promise<{ name: string; ratio: number; aim: number }[]> {
  const { service, device, words } = await prepareCourse(() => {})
  const { entries, writeElsewhere } = device

  const courseKeys = [WORDS_KEY, ...LANGUAGES.map((language) => WORDS_KEY + language)]
  const read = (key: string) => JSON.parse(entries.get(key) ?? '')
  const [wordDatabase, ...translations] = courseKeys.map(read)
  const progressDatabase = read(PROGRESS_KEY)
  forgetMemory(device)

  const choose = () => service.getWordsForPractice(USER, ...COURSE, false, '', '')
  const { words: round } = await choose()
  const answer = () => service.setWordProgress(USER, ...COURSE, round[0] as WordModel, true, false)
  return [
    {
      name: 'getWordsForPractice, to the text of the words',
      ratio: await compare(choose, () => JSON.stringify(wordDatabase)),
      aim: 0.3,
    },
    {
      name: 'setWordProgress, to the text of the progress',
      ratio: await compare(answer, () => JSON.stringify(progressDatabase)),
      aim: 1.2,
    },
    {
      name: 'updateWords of a whole new course, to the text of all that it writes',
      ratio: await compare(
        () => service.updateWords(...COURSE, words),
        () => JSON.stringify([wordDatabase, translations]),
        async () => {
          for (const key of courseKeys) {
            writeElsewhere(key, '')
            entries.delete(key)
          }
        },
      ),
      aim: 2,
    },
  ]
}

if (require.main === module) benchStorage().then(console.table)
