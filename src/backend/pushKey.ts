import { randomBelow } from '#/basics/random'
import { risingTime } from './risingTime'

const digits = '-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz'

/** Eight digits of time, twelve at random. */
export function keyOfTime(time: number): string {
  let key = ''
  for (let rest = time, place = 0; place < 8; place++, rest = Math.floor(rest / 64)) key = digits[rest % 64] + key
  for (let place = 0; place < 12; place++) key += digits[randomBelow(64)]
  return key
}

/** When a key was made, by the clock of its device. */
export const timeOfKey = (key: string): number =>
  [...key.slice(0, 8)].reduce((time, digit) => 64 * time + digits.indexOf(digit), 0)

/**
 * A new key in the form of the database's own; keys sort by their time.
 * Made here because callers need it at once, before the cloud's library has loaded.
 */
export const pushKey = (): string => keyOfTime(risingTime())
