/**
 * How long a course of 5,000 words takes to come onto the device.
 *
 *     node --import tsx src/content/content.bench.ts
 *
 * The cloud's files are there at once, and the device's small entries are in memory; its files go to the disk.
 * `loadWithDoubles` loads the app's modules so: import nothing of the app here but types.
 */
import fs from 'node:fs'
import Module from 'node:module'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { performance } from 'node:perf_hooks'
import { unzipSync, zipSync } from 'fflate'
import type { DeliveredWord } from '#/backend/areas/words'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type * as Zip from '#/platform/zip'
import type * as Device from '#/storage/testing/deviceDouble'
import type { ContentLoader } from './ContentLoader'

const WORDS = 5000
const COURSE = ['Deutsch', 'Large'] as const
const SAMPLES = join(__dirname, '../../local-cloud/content/files')

const folder = fs.mkdtempSync(join(tmpdir(), 'course-bench-'))
const place = (path: string) => join(folder, path.replace('cache:', ''))

const disk = {
  exists: async (path: string) => fs.existsSync(place(path)),
  size: async (path: string) => fs.statSync(place(path)).size,
  readBytes: async (path: string) => new Uint8Array(fs.readFileSync(place(path))),
  readText: async (path: string) => fs.readFileSync(place(path), 'utf8'),
  remove: async (path: string) => fs.rmSync(place(path), { recursive: true, force: true }),
  async writeBytes(path: string, bytes: Uint8Array) {
    fs.mkdirSync(dirname(place(path)), { recursive: true })
    fs.writeFileSync(place(path), bytes)
  },
}

function loadWithDoubles() {
  const loader = Module as unknown as { _load(request: string, ...others: unknown[]): unknown }
  const load = loader._load
  const empty = new Proxy({}, { get: () => () => '' })
  const doubles: Record<string, () => unknown> = {
    '#/platform/keyValueStore': () => require('../storage/testing/deviceDouble'),
    '#/platform/files': () => disk,
    '../files': () => disk,
    '#/platform/zip': () => require('../platform/__mocks__/zip'),
    '#/platform/connectivity': () => ({ isConnected: async () => true }),
  }
  loader._load = (request, ...others) => {
    if (Object.hasOwn(doubles, request)) return doubles[request]()
    return /^(react-native|expo|#\/platform\/)|\.png$/.test(request) ? empty : load(request, ...others)
  }
  try {
    const { ContentLoader: Loader } = require('./ContentLoader')
    const { UserLanguageModel: Course } = require('../core/records/UserLanguageModel')
    return {
      loader: new Loader(empty) as ContentLoader,
      course: Course.createFromParams(1, ...COURSE) as UserLanguageModel,
      cloudFiles: require('../backend/FirebaseStorageService').FirebaseStorageService.prototype,
      device: require('../storage/testing/deviceDouble') as typeof Device,
      zip: require('../platform/__mocks__/zip') as typeof Zip,
    }
  } finally {
    loader._load = load
  }
}

/** The words, pictures and sounds of the sample course, as often as it takes. */
function makeFiles() {
  const read = (path: string) => fs.readFileSync(join(SAMPLES, path))
  const words: DeliveredWord[] = JSON.parse(read('Words/Deutsch/Beginner.json').toString())
  const fill = <Value>(values: Value[]) => Array.from({ length: WORDS }, (_, index) => values[index % values.length])
  const archive = (kind: string, ending: string) => {
    const samples = unzipSync(read(`${kind}/Deutsch/Packages/Beginner/Beginner.zip`))
    const files = fill(Object.values(samples)).map((bytes, index) => [`${index}.${ending}`, bytes])
    return zipSync(Object.fromEntries(files), { level: 0 })
  }
  const large = fill(words).map((word, index) => ({ ...word, ID: index + 1, Picture: `${index}.png` }))
  return {
    words: new TextEncoder().encode(JSON.stringify(large)),
    images: archive('Images', 'png'),
    sounds: archive('Sounds', 'mp3'),
  }
}

export async function benchContent(): Promise<{ name: string; ratio: number; aim?: number }[]> {
  const { loader, course, cloudFiles, device, zip } = loadWithDoubles()
  const files: Record<string, Uint8Array> = makeFiles()
  cloudFiles.downloadFile = (from: string, to: string) => disk.writeBytes(to, files[from])
  const version = { Number: 1, ImagesPath: 'images', SoundsPath: 'sounds' }
  Object.assign(loader.firebaseDatabaseService.firebaseConnector, {
    getWordsFilePath: async () => 'words',
    loadWordsCurrentVersion: async () => version,
  })
  const entry = { language: COURSE[0], title: COURSE[1], items: WORDS } as never
  await loader.localDatabaseService.updateTargetLanguages([entry])
  const catalogue = [...device.entries]

  // The quickest of several runs, as other work on the machine only ever adds to them.
  const quickest = { words: Infinity, parsing: Infinity, course: Infinity, unpacking: Infinity }
  const measure = async (name: keyof typeof quickest, work: () => Promise<unknown>) => {
    const start = performance.now()
    await work()
    quickest[name] = Math.min(quickest[name], performance.now() - start)
  }
  const parse = async () => {
    await disk.writeBytes('words.json', files.words)
    JSON.parse(await disk.readText('words.json'))
  }
  for (let run = 0; run < 6; run++) {
    for (const wordsOnly of [true, false]) {
      fs.rmSync(folder, { recursive: true, force: true })
      device.reset()
      for (const [key, value] of catalogue) device.entries.set(key, value)
      loader.runningAssetDownloads = {}
      await measure(wordsOnly ? 'words' : 'course', () => loader.loadCourseInitially(course, wordsOnly))
    }
    await measure('parsing', parse)
    fs.rmSync(folder, { recursive: true, force: true })
    await measure('unpacking', async () => {
      await parse()
      for (const name of ['images', 'sounds']) {
        await disk.writeBytes(name, files[name])
        await zip.unzip(name, 'course')
      }
    })
  }
  fs.rmSync(folder, { recursive: true, force: true })
  return [
    {
      name: 'loading a course of 5,000 words, to unpacking and parsing its files',
      ratio: quickest.course / quickest.unpacking,
      aim: 2,
    },
    { name: 'loading its words alone, to parsing them', ratio: quickest.words / quickest.parsing },
  ]
}

if (require.main === module) benchContent().then(console.table)
