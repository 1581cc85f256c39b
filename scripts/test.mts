import { spawnSync } from 'node:child_process'
import { mkdtempSync, readdirSync, readFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findChromium } from '../e2e/browser'
import { build, editions } from './build.mts'

const results = { passed: 0, failed: 0 }
const reports = mkdtempSync(join(tmpdir(), 'app-test-'))

/** Runs one of the installed tools and tells whether it was content. */
const run = (...args: string[]) => spawnSync(process.execPath, args, { stdio: 'inherit' }).status === 0

function check(title: string, succeeds: () => boolean) {
  const begin = Date.now()
  let passed = false
  try {
    passed = succeeds()
  } catch (error) {
    console.error(error)
  }
  results[passed ? 'passed' : 'failed']++
  console.log(`${passed ? '✔' : '✘'} ${title} (${Math.round((Date.now() - begin) / 1000)} s)`)
}

function unitTests() {
  const report = join(reports, 'unit.json')
  run('node_modules/jest/bin/jest.js', '--silent', '--json', `--outputFile=${report}`)
  const { numPassedTests, numFailedTests, numFailedTestSuites } = JSON.parse(readFileSync(report, 'utf8'))
  results.passed += numPassedTests
  // A file that can't even be loaded has no failed test, but it has failed.
  results.failed += Math.max(numFailedTests, numFailedTestSuites)
}

function browserTests() {
  const report = join(reports, 'browser.tap')
  const files = readdirSync('e2e').filter((name) => name.endsWith('.e2e.mts'))
  const reporters = ['spec', 'tap'].map((name) => `--test-reporter=${name}`)
  const destinations = ['stdout', report].map((name) => `--test-reporter-destination=${name}`)
  const succeeded = run(
    ...['--import', 'tsx', '--test', '--test-concurrency=3', ...reporters, ...destinations],
    ...files.map((name) => `e2e/${name}`),
  )
  const count = (what: string) => Number(readFileSync(report, 'utf8').match(new RegExp(`^# ${what} (\\d+)`, 'm'))?.[1])
  results.passed += count('pass')
  results.failed += succeeded ? 0 : Math.max(1, count('fail') + count('cancelled'))
}

check('types', () => run('node_modules/typescript/bin/tsc', '--noEmit'))
check('format and lint', () => run('node_modules/@biomejs/biome/bin/biome', 'check', '--error-on-warnings'))
unitTests()
for (const edition of editions)
  check(`${edition} builds for Android, iOS and the browser`, () => {
    build(`dist/${edition}`, ['web', 'android', 'ios'], edition)
    return true
  })

if (findChromium()) browserTests()
else {
  console.log(
    'No Chromium found, so the browser tests are left out. Install Chromium or Chrome, or name its path in CHROMIUM.',
  )
  if (process.env.CI) results.failed++
}

console.log(`${results.passed} passed, ${results.failed} failed`)
process.exit(results.failed ? 1 : 0)
