/** A version vector: by device, the key of its latest upload that the cloud has. */
export type Keys = Readonly<Record<string, string>>

export const makeKey = () => Array.from({ length: 2 }, () => Math.random().toString(36).slice(2)).join('')

/** Keys of early versions have none. */
export const numberOf = (key?: string | null) => Number(/^(\d+)-/.exec(key ?? '')?.[1] ?? 0)

/** Early clients number their uploads so. */
export const isTime = (mark: number | null) => Number(mark) > 1e12

/**
 * Early clients number their uploads by the time, and leave no key. So later keys tell of the latest one. Gives 0 where
 * there was none.
 */
export const latestTime = (mark: number | null, keys: Keys): number =>
  Math.max(
    isTime(mark) ? Number(mark) : 0,
    ...Object.values(keys).map((key) => Number(/-\w+-(\d+)$/.exec(key)?.[1] ?? 0)),
  )

/** A key for an upload: it begins with a number that its device counts up. */
export const numberedKey = (number: number, time: number): string =>
  [number, makeKey(), ...(time ? [time] : [])].join('-')

/**
 * Of the keys that the cloud had, those of uploads that it has lost since. A key without a number is a former one when the
 * whole record `isOlder`.
 */
export function lostKeys(known: Keys, present: Keys, isOlder: boolean): Keys {
  const isLost = ([device, key]: [string, string]) => {
    const now = present[device]
    if (now === undefined || now === key) return now === undefined
    const [number, before] = [numberOf(now), numberOf(key)]
    return number && number !== before ? number < before : isOlder
  }
  return Object.fromEntries(Object.entries(known).filter(isLost))
}
