import { bestEffort } from './bestEffort'

const warnings: unknown[] = []
const logger = { logWarning: (error: unknown) => void warnings.push(String(error)) }
const never = () => new Promise<string>(() => {})
const refuse = () => Promise.reject(new Error('no picture'))
const crash = (): string => {
  throw new Error('no file')
}

test.each([
  ['one that comes in time', async () => 'picture', 50, 'picture', []],
  ['one that fails', refuse, 50, undefined, ['Error: no picture']],
  ['one that fails at once', crash, 50, undefined, ['Error: no file']],
  ['one that hangs', never, 20, undefined, ['Error: Went on without something that took over 20 ms']],
  ['one that nobody waits for, and that fails', refuse, 0, undefined, ['Error: no picture']],
  ['one that nobody waits for, and that hangs', never, 0, undefined, []],
])('a step goes on with %s', async (_, work, patience, value, logged) => {
  warnings.length = 0
  expect(await bestEffort<string>(logger, work, patience)).toBe(value)
  expect(warnings).toEqual(logged)
})
