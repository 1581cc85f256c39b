/**
 * Names, scores and matches of other users come from their devices, and may hold anything instead. Sanitize such
 * records here when you read them.
 */

export const isRecord = (stored: unknown): stored is Record<string, unknown> =>
  typeof stored === 'object' && stored !== null

/** More than learners can type today: some have kept an older name. */
const LONGEST_NAME = 30

/**
 * Returns a name that can stand among other text: one short line, without characters that change the direction of the
 * text, and with at most four marks on a letter. No script needs more, and many would cover the lines above.
 */
export function readName(stored: string): string {
  const line = stored.replace(/[\p{Cc}\p{Zl}\p{Zp}\p{Bidi_Control}]/gu, '')
  const letters = line.replace(/([\p{Mn}\p{Me}]{4})[\p{Mn}\p{Me}]+/gu, '$1')
  return [...letters].slice(0, LONGEST_NAME).join('')
}

const isName = (field: string) => ['name', 'userName', 'homeUser', 'guestUser'].includes(field)

/** Returns a copy in which all names are read by `readName`, at any depth. */
export const readNames = (stored: object): object =>
  JSON.parse(JSON.stringify(stored), (field, value) =>
    isName(field) && typeof value === 'string' ? readName(value) : value,
  )

/** Returns the value if it has the example's type, else undefined. Turns a number into the text that is expected. */
function valueLike<Value>(field: string, example: Value, stored: unknown): Value | undefined {
  if (typeof example === 'string' && typeof stored === 'number') return String(stored) as Value
  if (typeof stored !== typeof example || isRecord(stored)) return undefined
  return (isName(field) ? readName(String(stored)) : stored) as Value
}

/** Returns those of the example's fields that are there and valid. */
export function partLike<Entry extends object>(example: Entry, stored: unknown): Partial<Entry> {
  const entry = isRecord(stored) ? stored : {}
  const fields = Object.entries(example).map(([name, value]) => [name, valueLike(name, value, entry[name])])
  return Object.fromEntries(fields.filter(([, value]) => value !== undefined))
}

/** Returns all of the example's fields, with its values for those that are missing or invalid. */
export const entryLike = <Entry extends object>(example: Entry, stored: unknown): Entry => ({
  ...example,
  ...partLike(example, stored),
})

/** Reads each entry of a map from the cloud. Returns null if there is no map. */
export const readEach = <Entry>(stored: unknown, read: (entry: unknown) => Entry): Record<string, Entry> | null =>
  isRecord(stored) ? Object.fromEntries(Object.entries(stored).map(([key, entry]) => [key, read(entry)])) : null

/** A friend in the list of friends, or the sender of an invitation link. */
export interface Friend {
  name?: string
  character?: string
  score?: number
  timePlayed?: number
  [key: string]: unknown
}

const friend = { name: '', character: '', score: 0, timePlayed: 0, sponsorId: 0, isRandomFriend: false }

export const readFriend = (stored: unknown): Friend => partLike(friend, stored)

export const readTexts = (stored: unknown): string[] =>
  Object.values(isRecord(stored) ? stored : {}).filter((text) => typeof text === 'string')

/** A field of a record that others write, too. What is missing has the initial value. */
export const shared = <Shared extends { name: string; initial(): unknown }>(
  field: Shared,
  example = field.initial(),
) => ({
  ...field,
  parse: (stored: unknown) =>
    (valueLike(field.name, example, stored) ?? field.initial()) as ReturnType<Shared['initial']>,
})
