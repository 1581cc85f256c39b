import { readAndRemoveText, readText, writeText } from './entries'

/** What stands behind an entry's name in its key, such as a user's id. */
export type Part = string | number

export const readJson = async <Value>(key: string, fallback: Value): Promise<Value> =>
  parseJson(await readText(key), fallback)

/** The value, which is gone afterwards. */
export const readAndRemoveJson = async <Value>(key: string, fallback: Value): Promise<Value> =>
  parseJson(await readAndRemoveText(key), fallback)

export const parseJson = <Value>(text: string | null, fallback: Value): Value =>
  text === null ? fallback : (JSON.parse(text) ?? fallback)

export const toJson = (value: unknown): string => JSON.stringify(value ?? null)

export const writeJson = (key: string, value: unknown): Promise<void> => writeText(key, toJson(value))

/** For callers that don't await the write: if it fails then, nothing is reported. For others, it still rejects. */
export function unawaited<Result>(written: Promise<Result>): Promise<Result> {
  written.catch(() => {})
  return written
}

interface Entry<Value, Parts extends Part[]> {
  key: string
  fallback: Value
  /** The getter removes the entry. */
  isConsumed?: boolean
  /** Callers of the setter don't wait for it. */
  isUnawaited?: boolean
  read?: (stored: Value) => Value
  parts?: Parts
}

/** An entry with its key, the value that stands for a missing one, and the parts of its key that differ. */
export const entry = <Value, Parts extends Part[] = []>(
  key: string,
  fallback: Value,
  options: Omit<Entry<Value, Parts>, 'key' | 'fallback'> = {},
): Entry<Value, Parts> => ({ key, fallback, ...options })

// biome-ignore lint/suspicious/noExplicitAny: stands for every entry, whatever it holds
type AnyEntry = Entry<any, any>

type Members<Entries extends Record<string, AnyEntry>> = {
  [Name in keyof Entries as `get${string & Name}`]: Entries[Name] extends Entry<infer Value, infer Parts>
    ? (...parts: Parts) => Promise<Value>
    : never
} & {
  [Name in keyof Entries as `set${string & Name}`]: Entries[Name] extends Entry<infer Value, infer Parts>
    ? (...partsAndValue: [...Parts, value: Value]) => Promise<void>
    : never
}

/** A class with a getter and a setter for each entry: `Locales` gives `getLocales()` and `setLocales(locales)`. */
export function defineEntries<Entries extends Record<string, AnyEntry>>(entries: Entries): new () => Members<Entries> {
  class Members {}
  const members: Record<string, (...values: Part[]) => Promise<unknown>> = {}
  for (const [name, { key, fallback, isConsumed, isUnawaited, read }] of Object.entries(entries)) {
    members[`get${name}`] = async (...parts) => {
      const own = key + parts.join('')
      const value = await (isConsumed ? readAndRemoveJson(own, fallback) : readJson(own, fallback))
      return read ? read(value) : value
    }
    members[`set${name}`] = (...values) => {
      const written = writeJson(key + values.slice(0, -1).join(''), values.at(-1))
      return isUnawaited ? unawaited(written) : written
    }
  }
  Object.assign(Members.prototype, members)
  return Members as new () => Members & never
}
