import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, readdirSync, readFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findChromium } from '../e2e/browser'
import { startPageServer } from '../e2e/pageServer'
import { build, editions } from './build.mts'

const results = { passed: 0, failed: 0 }
const reports = mkdtempSync(join(tmpdir(), 'app-test-'))

/** Runs one of the installed tools and tells whether it was content. */
async function run(...args: string[]) {
  const [code] = await once(spawn(process.execPath, args, { stdio: ['ignore', 'inherit', 'inherit'] }), 'exit')
  return code === 0
}

async function check(title: string, succeeds: () => Promise<boolean>) {
  const begin = Date.now()
  let passed = false
  try {
    passed = await succeeds()
  } catch (error) {
    console.error(error)
  }
  results[passed ? 'passed' : 'failed']++
  console.log(`${passed ? '✔' : '✘'} ${title} (${Math.round((Date.now() - begin) / 1000)} s)`)
}

async function unitTests() {
  const report = join(reports, 'unit.json')
  await run('node_modules/jest/bin/jest.js', '--silent', '--testTimeout=30000', '--json', `--outputFile=${report}`)
  const { numPassedTests, numFailedTests, numFailedTestSuites } = JSON.parse(readFileSync(report, 'utf8'))
  results.passed += numPassedTests
  // A file that can't even be loaded has no failed test, but it has failed.
  results.failed += Math.max(numFailedTests, numFailedTestSuites)
}

async function browserTests() {
  // One for all files: it bundles the test pages.
  const pages = await startPageServer()
  process.env.DEV_SERVER = pages.url
  const report = join(reports, 'browser.tap')
  const files = readdirSync('e2e').filter((name) => name.endsWith('.e2e.mts'))
  const reporters = ['spec', 'tap'].map((name) => `--test-reporter=${name}`)
  const destinations = ['stdout', report].map((name) => `--test-reporter-destination=${name}`)
  const succeeded = await run(
    ...['--import', 'tsx', '--test', '--test-concurrency=3', ...reporters, ...destinations],
    ...files.map((name) => `e2e/${name}`),
  )
  const count = (what: string) => Number(readFileSync(report, 'utf8').match(new RegExp(`^# ${what} (\\d+)`, 'm'))?.[1])
  results.passed += count('pass')
  results.failed += succeeded ? 0 : Math.max(1, count('fail') + count('cancelled'))
  await pages.close()
}

await check('types', () => run('node_modules/typescript/bin/tsc', '--noEmit'))
await check('format and lint', () => run('node_modules/@biomejs/biome/bin/biome', 'check', '--error-on-warnings'))
await unitTests()
for (const edition of editions)
  await check(`${edition} builds for Android, iOS and the browser`, async () => {
    build(`dist/${edition}`, ['web', 'android', 'ios'], edition)
    return true
  })

if (findChromium()) await browserTests()
else {
  console.log(
    'No Chromium found, so the browser tests are left out. Install Chromium or Chrome, or name its path in CHROMIUM.',
  )
  if (process.env.CI) results.failed++
}

console.log(`${results.passed} passed, ${results.failed} failed`)
process.exit(results.failed ? 1 : 0)
