// npm run website
// Builds the web app of both editions as firebase.json hosts them, with the project and the services of .env.
import { existsSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { build, type Edition, editions, filesBelow } from './build.mts'
import { findProject, readDotEnv } from './settings.mts'

/**
 * A deploy removes what isn't in the folder. But a user in the middle of a first visit still needs the scripts, fonts
 * and pictures of the version that has gone, for a day. Between a build and its deploy may lie some more.
 */
const KEPT_MS = 7 * 24 * 60 * 60 * 1000

/** With the time of now. On Windows, `cpSync` keeps the old one, and fails where the path has an umlaut. */
function copy(file: string, target: string) {
  mkdirSync(dirname(target), { recursive: true })
  writeFileSync(target, readFileSync(file))
}

async function buildWebsite(edition: Edition) {
  const folder = `dist/website/${edition}`
  const former = `dist/former/${edition}`
  mkdirSync(former, { recursive: true })
  const list = join(folder, 'app-files.json')
  const replaced: string[] = existsSync(list) ? JSON.parse(readFileSync(list, 'utf8')) : []
  for (const file of replaced) if (/^\/(_expo|assets|fonts)\//.test(file)) copy(join(folder, file), join(former, file))

  await build('web', edition, folder, process.env)
  for (const file of filesBelow(former)) {
    const target = join(folder, relative(former, file))
    // Copied by each build, the last time by the one that replaced it.
    if (statSync(file).mtimeMs < Date.now() - KEPT_MS) rmSync(file)
    // Fonts keep their names: the new one stays.
    else if (!existsSync(target)) copy(file, target)
  }
  console.log(`✔ ${folder}`)
}

readDotEnv()
// Without one, the app looks for its cloud at its own address.
if (!findProject()) throw new Error('The web app needs a project: fill in its keys in .env')
// The app's own address has no such pages, and answers with the app itself.
if (!process.env.EXPO_PUBLIC_LEGAL_SITE)
  throw new Error('The web app needs terms and a privacy policy: fill in EXPO_PUBLIC_LEGAL_SITE in .env')
for (const edition of editions) await buildWebsite(edition)
