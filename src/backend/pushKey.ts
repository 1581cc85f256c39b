import { randomBelow } from '#/basics/random'
import { risingTime } from './risingTime'

const digits = '-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz'

/**
 * A new key in the form of the database's own: eight digits of time, twelve at random; keys sort by their time.
 * Made here because callers need it at once, before the cloud's library has loaded.
 */
export function pushKey(): string {
  let key = ''
  for (let rest = risingTime(), place = 0; place < 8; place++, rest = Math.floor(rest / 64))
    key = digits[rest % 64] + key
  for (let place = 0; place < 12; place++) key += digits[randomBelow(64)]
  return key
}
