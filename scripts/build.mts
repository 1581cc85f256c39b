import { createHash } from 'node:crypto'
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { cp } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { dirname, join, relative, resolve, sep } from 'node:path'
import { OWN_CODES } from '../src/texts/texts'
import { runTool } from './runJobs.mts'
import { localSettings } from './settings.mts'

export const platforms = ['web', 'android', 'ios'] as const
export type Platform = (typeof platforms)[number]
export const editions = ['quorvo', 't8feldor'] as const
export type Edition = (typeof editions)[number]

const require = createRequire(import.meta.url)
const quiet = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' }
const inputs = [
  'src',
  'assets',
  'public',
  'index.ts',
  'app.config.js',
  'babel.config.js',
  'metro.config.js',
  'package-lock.json',
  'scripts/build.mts',
  'scripts/licences.js',
  'local-cloud/content/LICENCES.md',
  'local-cloud/functions/voices/NOTICE',
]

/** All but what a Mac's Finder leaves in the folders that it shows. */
export function* filesBelow(path: string): Generator<string> {
  if (!statSync(path).isDirectory()) return void (yield path)
  for (const entry of readdirSync(path).sort()) if (entry !== '.DS_Store') yield* filesBelow(join(path, entry))
}

/** Changes whenever a file or a setting that goes into a bundle does. */
function fingerprint(settings: NodeJS.ProcessEnv) {
  const hash = createHash('sha256')
  for (const input of inputs.filter(existsSync))
    for (const file of filesBelow(input)) {
      const { size, mtimeMs } = statSync(file)
      hash.update(`${file} ${size} ${mtimeMs}\n`)
    }
  for (const name of Object.keys(settings).sort())
    if (name.startsWith('EXPO_PUBLIC_')) hash.update(`${name}=${settings[name]}\n`)
  return hash.digest('hex')
}

export async function exportBundle(project: string, folder: string, platform: Platform, env = process.env) {
  const isForPhones = platform !== 'web'
  const { succeeded, output } = await runTool(
    [
      ...[resolve('node_modules/expo/bin/cli'), 'export', '-p', platform, '--output-dir', resolve(folder)],
      ...(isForPhones ? ['--no-bytecode', '--no-minify'] : []),
    ],
    { cwd: project, env: { ...env, ...quiet } },
  )
  if (!succeeded) throw new Error(`A bundle did not build:\n${output}`)
  if (isForPhones) await compile(codeFile(folder, platform))
}

/** The code of a phone's bundle; beside it lies what Hermes makes of it. */
export function codeFile(folder: string, platform: Platform) {
  const code = join(folder, '_expo/static/js', platform)
  return join(code, readdirSync(code).find((name) => name.endsWith('.js')) ?? '')
}

/** As the export would do it. But then only the bytecode is left, which the tests can't run. */
async function compile(file: string) {
  const { buildHermesBundleAsync } = await import('../node_modules/@expo/metro-config/build/serializer/exportHermes.js')
  const code = readFileSync(file, 'utf8')
  const { hbc } = await buildHermesBundleAsync({ projectRoot: '.', filename: file, code, map: null, minify: true })
  writeFileSync(file.replace(/js$/, 'hbc'), hbc)
}

/** Pictures of matches and flags are many, and needed online only. */
const needsConnection = /\/img\/(bonus|sticker|matchSuccess|challengeCountries)\//

/**
 * Chromium compiles all of such a file while it arrives, beside the page; else each function when it is first called,
 * which keeps the page waiting. Only good for files of which a start needs most. The file keeps its name, and devices that
 * have it keep it without the line: put nothing else there.
 */
function compileAhead(file: string) {
  writeFileSync(file, `//# allFunctionsCalledOnLoad\n${readFileSync(file, 'utf8')}`)
}

/**
 * The exported page runs the code that several parts of the app share before anything else, though the first screen needs
 * none of it, and asks for the texts last. Here it gets the addresses of both: see src/platform/laterCode.ts.
 */
function hastenStart(folder: string) {
  const page = join(folder, 'index.html')
  const text = readFileSync(page, 'utf8')
  const [shared, address] = /<script src="([^"]+\/__common-[^"]+)" defer><\/script>/.exec(text) ?? []
  const [, start] = /<script src="([^"]+\/index-[^"]+)" defer>/.exec(text) ?? []
  if (!shared || !start) throw new Error('The exported page begins in another way than expected')
  // The start itself loads nothing else that has a language's code as its name.
  const files = readFileSync(join(folder, start), 'utf8').matchAll(/\/((\w\w)-[0-9a-f]{32})\.js/g)
  const names = Object.fromEntries(Array.from(files, ([, name, code]) => [code, name]))
  const tags = [...Object.keys(names), ...Object.keys(OWN_CODES)]
  const texts = Object.fromEntries(tags.map((tag) => [tag, names[OWN_CODES[tag] ?? tag]]))
  const script = `<script>
    sharedCode = "${address}"
    var texts = ${JSON.stringify(texts)}
    var language = texts[navigator.language] || texts[navigator.language.split('-')[0]]
    if (language) {
      firstTexts = '${dirname(address)}/' + language + '.js'
      document.write('<link rel="preload" as="script" href="' + firstTexts + '">')
    }
  </script>`
  writeFileSync(page, text.replace(shared, script))
  for (const file of [start, ...Object.values(names).map((name) => `${dirname(start)}/${name}.js`)])
    compileAhead(join(folder, file))
}

/** With a lookbehind anywhere in it, a script doesn't run at all in Safari before 16.4, and older iPhones get no other. */
function refuseLookbehinds(folder: string) {
  for (const file of filesBelow(join(folder, '_expo/static/js'))) {
    const [found] = /.{0,50}\(\?<[=!].{0,50}/.exec(readFileSync(file, 'utf8')) ?? []
    if (found) throw new Error(`Older iPhones can't run this: ${found}`)
  }
}

/** A rule of public/index.html needs a class of react-native-web, whose name is a hash that another version may change. */
function checkTouchRule() {
  const { atomic } = require('react-native-web/dist/cjs/exports/StyleSheet/compiler')
  const [{ pointerEvents }] = atomic({ pointerEvents: 'none' })
  if (!readFileSync('public/index.html', 'utf8').includes(`[class*="${pointerEvents.replace(/.*-/, '-')}"]`))
    throw new Error(`public/index.html has to name the class ${pointerEvents} of views that take no touches`)
}

/** Where the phones of the tests send what the app reports. */
export const REPORTS = 'http://localhost/reports'

/** Where the tests find a bundle. */
export const bundleFolder = (platform: Platform, edition: Edition) => `dist/${edition}/${platform}`

/**
 * Builds a bundle of one edition, unless it is there already and nothing has changed since. By default it is the one
 * for tests; for the services of .env, pass the `settings`.
 */
export async function build(
  platform: Platform,
  edition: Edition,
  folder = bundleFolder(platform, edition),
  settings = platform === 'web' ? localSettings() : { ...localSettings(), EXPO_PUBLIC_CRASH_REPORTS_URL: REPORTS },
) {
  const env = { ...settings, EXPO_PUBLIC_FORK: edition }
  const stamp = join(folder, '.built')
  const current = fingerprint(env)
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === current) return

  const fresh = mkdtempSync(join(tmpdir(), 'app-build-'))
  await exportBundle('.', fresh, platform, env)
  if (platform === 'web') {
    checkTouchRule()
    refuseLookbehinds(fresh)
    hastenStart(fresh)
    if (!existsSync(join(fresh, 'licences.txt'))) throw new Error('The licences are missing: see scripts/licences.js')
    // What the service worker keeps for times without a connection.
    const kept = ['_expo/static', 'fonts', 'assets', 'dotlottie-player.wasm']
    const files = kept
      .flatMap((part) => [...filesBelow(join(fresh, part))])
      .map((file) => `/${relative(fresh, file).split(sep).join('/')}`)
    writeFileSync(join(fresh, 'app-files.json'), JSON.stringify(files.filter((file) => !needsConnection.test(file))))
  }
  // A build that fails leaves the last good one in place.
  rmSync(folder, { recursive: true, force: true })
  // On Windows, cpSync fails with folders that have an umlaut in their path.
  await cp(fresh, folder, { recursive: true })
  rmSync(fresh, { recursive: true, force: true })
  writeFileSync(stamp, current)
}
