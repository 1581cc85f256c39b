import { readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { NAMES } from './names.ts'

const root = join(__dirname, '..')
const filesBelow = (folder: string): string[] =>
  readdirSync(join(root, folder), { withFileTypes: true }).flatMap((entry) =>
    entry.isDirectory() ? filesBelow(`${folder}/${entry.name}`) : [`${folder}/${entry.name}`],
  )
const size = (file: string) => statSync(join(root, file), { throwIfNoEntry: false })?.size ?? 0

/** Every picture, animation and sound that the app's code names. */
const namedByTheApp = filesBelow('src')
  .filter((file) => /(?<!\.test)\.tsx?$/.test(file))
  .flatMap((file) => [...readFileSync(join(root, file), 'utf8').matchAll(/['"](?:\.\.\/)+(assets\/[^'"]+)['"]/g)])
  .map(([, file]) => file)

test('every picture, animation and sound that the app names has its file', () => {
  expect(namedByTheApp.length).toBeGreaterThan(50)
  const wanted = new Set([...NAMES.map((name) => `assets/${name}`), ...namedByTheApp])
  expect([...wanted].filter((file) => !size(file))).toEqual([])
})

test('the pictures stay small enough to be fetched quickly', () => {
  const total = (files: string[]) => files.reduce((sum, file) => sum + size(file), 0)
  expect(total(filesBelow('assets/img'))).toBeLessThan(8_000_000)
  expect(total(filesBelow('assets/img/onboarding').filter((file) => /\/start-/.test(file)))).toBeLessThan(100_000)
})
