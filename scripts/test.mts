// npm test [name …]
// Checks everything side by side: types, lint, unit tests, the bundles for Android, iOS and the browser, phone and browser
// tests. With names, only the tests whose file has one of them.
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findChromium } from '../e2e/browser'
import { type PageServer, startPageServer } from '../e2e/pageServer'
import { makePhones } from '../e2e/phones'
import { findWaiting } from '../src/texts/checkTable'
import { build, type Edition, editions, type Platform } from './build.mts'
import { type Job, type Result, runJobs, runTool } from './runJobs.mts'

const names = process.argv.slice(2).map((name) => name.toLowerCase())
const reports = mkdtempSync(join(tmpdir(), 'app-test-'))

/** Runs an installed tool, which passes or fails. */
const check = (title: string, ...args: string[]): Job => ({
  title,
  async run() {
    const { succeeded, output } = await runTool(args)
    return { passed: Number(succeeded), failed: Number(!succeeded), output }
  },
})

/** Begins before the other jobs without a known duration. */
const LONG = Number.MAX_SAFE_INTEGER
const UNIT_WORKERS = 3
const unitTests: Job = {
  title: ['unit tests', ...names].join(' '),
  // Some of them only wait.
  cores: UNIT_WORKERS - 1,
  size: LONG,
  async run() {
    const report = join(reports, 'unit.json')
    const { output } = await runTool([
      ...['node_modules/jest/bin/jest.js', '--silent', `--maxWorkers=${UNIT_WORKERS}`],
      ...['--json', `--outputFile=${report}`, '--passWithNoTests', ...names.map((name) => `${name}[^/]*$`)],
    ])
    if (!existsSync(report)) return { passed: 0, failed: 1, output }
    const { numPassedTests, numFailedTests, numFailedTestSuites } = JSON.parse(readFileSync(report, 'utf8'))
    return {
      passed: numPassedTests,
      // A file that can't even be loaded has no failed test, but it has failed.
      failed: Math.max(numFailedTests, numFailedTestSuites),
      output: output.replace(/^PASS .*\n/gm, ''),
    }
  },
}

const systems: Record<Platform, string> = { web: 'the browser', android: 'Android', ios: 'iOS' }
const bundle = (edition: Edition, platform: Platform): Job => ({
  title: `${edition} builds for ${systems[platform]}`,
  cores: 1.5,
  async run() {
    await build(platform, edition)
    return { passed: 1, failed: 0, output: '' }
  },
})

/** One for all files: it bundles the test pages. */
let pages: PageServer | undefined
const pageServer: Job = {
  title: 'server for test pages',
  async run() {
    pages = await startPageServer()
    process.env.DEV_SERVER = pages.url
    return { passed: 0, failed: 0, output: '' }
  },
}

const [website, businessWebsite] = editions.map((edition) => bundle(edition, 'web'))
const phones: Job = {
  title: 'phones of sample learners',
  after: [website],
  cores: 3,
  async run() {
    process.env.PHONES = join(reports, 'phones')
    await makePhones(process.env.PHONES)
    return { passed: 1, failed: 0, output: '' }
  },
}

/** In stacks, tsx names a module by its whole code. */
const shortenStack = (output: string) =>
  output.replace(/data:text\/javascript,\S*?\?filePath=([^\s:)]+)/g, (_, file) => decodeURIComponent(file))

const editionsOnPhones = editions.flatMap((edition) => [bundle(edition, 'android'), bundle(edition, 'ios')])
const phoneTests = (['android', 'ios'] as const).map((system, place): Job => {
  const file = `e2e/phone/${system}.e2e.mts`
  return { title: file, after: [editionsOnPhones[place]], cores: 1.4, size: LONG, run: () => runTestFile(file) }
})

function browserTests(file: string): Job {
  const text = readFileSync(file, 'utf8')
  // Whole trainings and matches take longest.
  const isLong = /'\.\/(rounds|matches)'/.test(text)
  const after = [pageServer]
  // The others only show test pages.
  if (text.includes('serveApp(')) after.push(phones)
  if (text.includes("'t8feldor'")) after.push(businessWebsite)
  return {
    title: file,
    after,
    // A browser uses several, but waits a good deal. With one core for each, tests run out of time.
    cores: 1.4,
    size: text.length * (isLong ? 10 : 1),
    run: () => runTestFile(file),
  }
}

async function runTestFile(file: string): Promise<Result> {
  const report = join(reports, `${file.replaceAll('/', '-')}.tap`)
  const { succeeded, output } = await runTool([
    ...['--import', 'tsx', '--test', '--test-reporter=spec', '--test-reporter-destination=stdout'],
    ...['--test-reporter=tap', `--test-reporter-destination=${report}`, file],
  ])
  const counts = existsSync(report) ? readFileSync(report, 'utf8') : ''
  const count = (what: string) => Number(counts.match(new RegExp(`^# ${what} (\\d+)`, 'm'))?.[1] ?? 0)
  const failed = succeeded ? 0 : Math.max(1, count('fail') + count('cancelled'))
  return { passed: count('pass'), failed, output: shortenStack(output) }
}

const isChosen = (file: string) => !names.length || names.some((name) => file.toLowerCase().includes(name))
const browserFiles = readdirSync('e2e').filter((file) => file.endsWith('.e2e.mts') && isChosen(file))
const hasBrowser = !!findChromium()

const jobs = [unitTests]
if (!names.length)
  jobs.push(
    check('types', 'node_modules/typescript/bin/tsc', '--noEmit'),
    check('order of the folders', '--import', 'tsx', 'scripts/layers.mts'),
    check('format and lint', 'node_modules/@biomejs/biome/bin/biome', 'check', '--error-on-warnings'),
    website,
    businessWebsite,
    ...editionsOnPhones,
  )
if (hasBrowser) jobs.push(...browserFiles.map((file) => browserTests(`e2e/${file}`)))
jobs.push(...phoneTests.filter(({ title }) => isChosen(title)))
const results = await runJobs(jobs)
await pages?.close()
rmSync(reports, { recursive: true, force: true })

const waiting = await findWaiting()
if (waiting.length > 0) console.log(`Wait for translation: ${waiting.join(', ')}`)

let [passed, failed] = [0, 0]
for (const result of results) {
  passed += result.passed
  failed += result.failed
}
if (!hasBrowser) {
  console.log(
    'No Chromium found, so the browser tests are left out. Install Chromium or Chrome, or name its path in CHROMIUM.',
  )
  if (process.env.CI) failed++
}
if (names.length && passed + failed === 0) {
  if (!browserFiles.length) console.log(`No test's file is named ${names.join(' or ')}`)
  failed++
}
console.log(`${passed} passed, ${failed} failed`)
process.exit(failed ? 1 : 0)
