declare const checked: unique symbol

/** An address in the realtime database that only `path` makes. */
export type Path = string & { readonly [checked]: true }

// biome-ignore lint/suspicious/noControlCharactersInRegex: the database refuses them in keys
const unsafe = /[/.#$[\]\u0000-\u001f\u007f]/g

/** Whether a text can be a key of the database. */
export const isKey = (text: unknown): text is string =>
  typeof text === 'string' && text !== '' && text.search(unsafe) < 0

/**
 * Joins segments to a path. Ids come from links and from other users: one that is empty or holds a separator
 * would address another record, up to the parent of all, so such a segment is an error.
 */
export function path(...segments: (string | number)[]): Path {
  for (const segment of segments) {
    if (typeof segment !== 'number' && !isKey(segment))
      throw new Error(`"${segment}" can't be part of a path of the database`)
  }
  return segments.join('/') as Path
}

/** Makes one key of a text that people wrote. */
export const keyOf = (text: string) => text.replace(unsafe, '_')
