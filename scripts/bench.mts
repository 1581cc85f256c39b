import { existsSync, readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { t } from '../src/texts/texts'
import { build, bundleFolder, editions, exportBundle, type Platform, platforms } from './build.mts'
import { writeEmptyApp } from './emptyApp.mts'
import { yearToWeeks } from './homeTimes.mts'
import { startTimes } from './startTimes.mts'

/** A figure as a ratio to a baseline taken in the same run; `aim` is the ratio that it should stay below. */
export interface Figure {
  name: string
  ratio: number
  aim?: number
}

function codeSize(folder: string, platform: Platform): number {
  if (!existsSync(folder)) return 0
  const ending = platform === 'web' ? '.js' : '.hbc'
  return readdirSync(folder, { withFileTypes: true, recursive: true })
    .filter((entry) => entry.isFile() && entry.name.endsWith(ending))
    .reduce((sum, entry) => sum + statSync(join(entry.parentPath, entry.name)).size, 0)
}

async function buildEmptyApp(platform: Platform) {
  const folder = `dist/empty/${platform}`
  writeEmptyApp('dist/empty')
  await exportBundle('dist/empty', folder, platform)
  return folder
}

async function bundleSizes(): Promise<Figure[]> {
  const figures: Figure[] = []
  for (const platform of platforms) {
    const empty = await buildEmptyApp(platform)
    await build(platform, 'quorvo')
    const sizeIn = (folder: string) => codeSize(join(folder, '_expo/static/js', platform), platform)
    const ratio = sizeIn(bundleFolder(platform, 'quorvo')) / sizeIn(empty)
    figures.push({ name: `${platform} bundle, to an empty app`, ratio })
  }
  return figures
}

async function starts(): Promise<Figure[]> {
  const empty = await buildEmptyApp('web')
  for (const edition of editions) await build('web', edition)
  const [everybody, atWork] = editions.map((edition) => bundleFolder('web', edition))
  const start = await startTimes({ appFolder: everybody, words: "I'm new here" }, empty, ['cold', 'warm', 'coldOnRoad'])
  const greeting = await startTimes({ appFolder: everybody, words: t('TITLE__WELCOME_SCREEN') }, empty, ['newOnRoad'])
  const lookUp = { appFolder: everybody, words: 'Please open the app', address: '/look-up' }
  const dictionary = await startTimes(lookUp, empty, ['warm'])
  const professions = await startTimes({ appFolder: atWork, words: 'Reset Password' }, empty, ['cold', 'newOnRoad'])
  return [
    { name: 'first visit to the first usable screen, to an empty app', ratio: start.cold, aim: 1.5 },
    { name: 'later visit to the first usable screen, to an empty app', ratio: start.warm, aim: 1.5 },
    { name: "the start screen on a phone's line, to an empty app", ratio: start.coldOnRoad, aim: 2 },
    { name: "a new device's greeting on a phone's line, to an empty app", ratio: greeting.newOnRoad, aim: 2 },
    { name: 'the dictionary for other apps to its first text, to an empty app', ratio: dictionary.warm, aim: 2 },
    { name: 'first visit to the login page of the professions, to an empty app', ratio: professions.cold, aim: 2 },
    { name: "a new device's login page on a phone's line, to an empty app", ratio: professions.newOnRoad, aim: 2 },
    {
      name: 'the home of a learner of a year, to that of one of three weeks',
      ratio: await yearToWeeks(everybody),
      aim: 1.5,
    },
  ]
}

async function firstCard(): Promise<Figure[]> {
  await build('web', 'quorvo')
  return (await import('../e2e/firstCard.bench')).benchFirstCard(bundleFolder('web', 'quorvo'))
}

const benchmarks: Record<string, () => Promise<Figure[]>> = {
  bundles: bundleSizes,
  start: starts,
  storage: async () => (await import('../src/storage/storage.bench')).benchStorage(),
  home: async () => (await import('../src/home/home.bench')).benchHome(),
  content: async () => (await import('../src/content/content.bench')).benchContent(),
  course: async () => (await import('../e2e/courses.bench')).benchNewCourse(),
  firstCard,
  exercises: async () => (await import('../e2e/exercises.bench')).benchExercises(),
  training: async () => (await import('../e2e/training.bench')).benchTraining(),
  match: async () => (await import('../e2e/match.bench')).benchMatch(),
  matchhub: async () => (await import('../e2e/tabs.bench')).benchMatchTab(),
  profile: async () => (await import('../e2e/tabs.bench')).benchProfile(),
  feed: async () => (await import('../e2e/feed.bench')).benchFeed(),
  glossary: async () => (await import('../src/dictionary/glossary/glossary.bench')).benchGlossary(),
  cloud: async () => (await import('../local-cloud/cloud.bench')).benchCloud(),
}

/** A timeout: a page may wait for words that never come. */
const PATIENCE_MINUTES = 15
const limit = (name: string) =>
  setTimeout(() => {
    console.error(`${name} hasn't ended after ${PATIENCE_MINUTES} minutes`)
    process.exit(1)
  }, PATIENCE_MINUTES * 60_000)

// Pages without the checks for developers have the cloud's address built in, and each run has another cloud: see
// metro.config.js.
process.env.NODE_ENV = 'production'

const chosen = process.argv.slice(2)
const unknown = chosen.filter((name) => !(name in benchmarks))
if (unknown.length > 0) {
  console.error(`No bench is named ${unknown.join(' or ')}. There are ${Object.keys(benchmarks).join(', ')}.`)
  process.exit(1)
}
for (const [name, run] of Object.entries(benchmarks)) {
  if (chosen.length && !chosen.includes(name)) continue
  const timer = limit(name)
  for (const { name: what, ratio, aim } of await run())
    console.log(`${ratio.toFixed(2).padStart(8)}  ${what}${aim === undefined ? '' : ` (aim: ${aim})`}`)
  clearTimeout(timer)
}
process.exit(0)
