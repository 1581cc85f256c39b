/** The keys that uploads leave in the cloud. Of two keys of a device, the number tells which is the later one. */

/** By device, the key of its latest upload that the cloud has. */
export type Keys = Readonly<Record<string, string>>

export const makeKey = () => Array.from({ length: 2 }, () => Math.random().toString(36).slice(2)).join('')

/** A key for an upload: it begins with a number that its device counts up. */
export const numberedKey = (number: number): string => `${number}-${makeKey()}`

const numberOf = (key = '') => Number.parseInt(key, 10) || 0

/** Of the keys that the cloud had, those of uploads that it has lost since. */
export const lostKeys = (keysBefore: Keys, keysNow: Keys): Keys =>
  Object.fromEntries(
    Object.entries(keysBefore).filter(
      ([device, key]) => keysNow[device] !== key && numberOf(keysNow[device]) <= numberOf(key),
    ),
  )
