import type { WindowValues } from './ownWindow'
import { storeIfPossible } from './storeIfPossible'

// Two windows may belong to two learners, and phones' browsers load their pages anew by themselves.

export function readWindowValue<Key extends keyof WindowValues>(key: Key): WindowValues[Key] | undefined {
  const noted = sessionStorage.getItem(key)
  return noted ? JSON.parse(noted) : undefined
}

export const storeWindowValue = <Key extends keyof WindowValues>(key: Key, value?: WindowValues[Key]): void =>
  value ? storeIfPossible(sessionStorage, key, JSON.stringify(value)) : sessionStorage.removeItem(key)
