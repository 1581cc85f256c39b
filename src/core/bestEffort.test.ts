import { bestEffort } from './bestEffort'

const warnings: unknown[] = []
const logger = { logWarning: (error: unknown) => void warnings.push(String(error)) }
const never = () => new Promise<string>(() => {})
const refuse = () => Promise.reject(new Error('no picture'))
const crash = (): string => {
  throw new Error('no file')
}

test.each([
  ['returns the result of work that ends in time', async () => 'picture', 50, 'picture', []],
  ['warns of work that fails', refuse, 50, undefined, ['Error: no picture']],
  ['warns of work that throws at once', crash, 50, undefined, ['Error: no file']],
  ['warns of work that hangs', never, 20, undefined, ['Error: Went on without something that took over 20 ms']],
  ['warns of failing work without a timeout', refuse, 0, undefined, ['Error: no picture']],
  ['doesn’t wait for work without a timeout', never, 0, undefined, []],
])('bestEffort %s', async (_, work, patience, value, logged) => {
  warnings.length = 0
  expect(await bestEffort<string>(logger, work, patience)).toBe(value)
  expect(warnings).toEqual(logged)
})
