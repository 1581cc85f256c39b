import { existsSync, readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { build, exportBundles, type Platform } from './build.mts'
import { writeEmptyApp } from './emptyApp.mts'
import { startTimes } from './startTimes.mts'

/** A figure as a ratio to a baseline taken in the same run; `aim` is the ratio that it should stay below. */
export interface Figure {
  name: string
  ratio: number
  aim?: number
}

const platforms: Platform[] = ['web', 'android', 'ios']

function codeSize(folder: string): number {
  if (!existsSync(folder)) return 0
  return readdirSync(folder, { withFileTypes: true, recursive: true })
    .filter((entry) => entry.isFile() && /\.(js|hbc)$/.test(entry.name))
    .reduce((sum, entry) => sum + statSync(join(entry.parentPath, entry.name)).size, 0)
}

async function bundleSizes(): Promise<Figure[]> {
  writeEmptyApp('dist/empty')
  exportBundles('dist/empty', 'dist/empty/dist', platforms)
  build('dist/quorvo', platforms)
  return platforms.map((platform) => {
    const code = `_expo/static/js/${platform}`
    return {
      name: `${platform} bundle, to an empty app`,
      ratio: codeSize(join('dist/quorvo', code)) / codeSize(join('dist/empty/dist', code)),
    }
  })
}

async function starts(): Promise<Figure[]> {
  writeEmptyApp('dist/empty')
  exportBundles('dist/empty', 'dist/empty/dist', ['web'])
  build('dist/quorvo', platforms)
  const { cold, warm } = await startTimes('dist/quorvo', 'dist/empty/dist', "I'm new here")
  const dictionary = await startTimes('dist/quorvo', 'dist/empty/dist', 'Please open the app', '/look-up')
  build('dist/t8feldor', ['web'], 't8feldor')
  const professions = await startTimes('dist/t8feldor', 'dist/empty/dist', 'Reset Password')
  return [
    { name: 'first visit to the first usable screen, to an empty app', ratio: cold, aim: 1.5 },
    { name: 'later visit to the first usable screen, to an empty app', ratio: warm, aim: 1.5 },
    { name: 'the dictionary for other apps to its first text, to an empty app', ratio: dictionary.warm, aim: 2 },
    { name: 'first visit to the login page of the professions, to an empty app', ratio: professions.cold, aim: 2 },
  ]
}

const benchmarks: Record<string, () => Promise<Figure[]>> = {
  bundles: bundleSizes,
  start: starts,
  storage: async () => (await import('../src/storage/storage.bench')).benchStorage(),
  home: async () => (await import('../src/home/home.bench')).benchHome(),
  content: async () => (await import('../src/content/content.bench')).benchContent(),
  course: async () => (await import('../e2e/courses.bench')).benchNewCourse(),
  exercises: async () => (await import('../e2e/exercises.bench')).benchExercises(),
  training: async () => (await import('../e2e/training.bench')).benchTraining(),
  match: async () => (await import('../e2e/match.bench')).benchMatch(),
  matchhub: async () => (await import('../e2e/tabs.bench')).benchMatchTab(),
  profile: async () => (await import('../e2e/tabs.bench')).benchProfile(),
  feed: async () => (await import('../e2e/feed.bench')).benchFeed(),
  glossary: async () => (await import('../src/dictionary/glossary/glossary.bench')).benchGlossary(),
  cloud: async () => (await import('../local-cloud/cloud.bench')).benchCloud(),
}

const chosen = process.argv.slice(2)
for (const [name, run] of Object.entries(benchmarks)) {
  if (chosen.length && !chosen.includes(name)) continue
  for (const { name: what, ratio, aim } of await run())
    console.log(`${ratio.toFixed(2).padStart(8)}  ${what}${aim === undefined ? '' : ` (aim: ${aim})`}`)
}
process.exit(0)
