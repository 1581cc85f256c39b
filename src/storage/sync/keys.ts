/**
 * Each upload leaves a key in the cloud, such as "12-k3x9f". The device counts the number up: of two of its keys, the one
 * with the higher number is the later one.
 */

/** By device, the key of its latest upload that the cloud has. */
export type Keys = Readonly<Record<string, string>>

export const randomId = () => Array.from({ length: 2 }, () => Math.random().toString(36).slice(2)).join('')

export const numberedKey = (number: number): string => `${number}-${randomId()}`

const numberOf = (key = '') => Number.parseInt(key, 10) || 0

/** Returns those of `keysBefore` that are lost: `keysNow` has neither the key nor a later one of the same device. */
export const lostKeys = (keysBefore: Keys, keysNow: Keys): Keys =>
  Object.fromEntries(
    Object.entries(keysBefore).filter(
      ([device, key]) => keysNow[device] !== key && numberOf(keysNow[device]) <= numberOf(key),
    ),
  )
