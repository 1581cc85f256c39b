import type { Upload } from '#/storage/deviceSync'
import { read, readMap } from '../database'
import { path } from '../path'
import type { Changes } from './recordChanges'

type Words = Upload['words'][number]

/** The cloud gets a course's whole list. */
export const wholeList = ({ language, title, rows }: Pick<Words, 'language' | 'title' | 'rows'>): Changes => ({
  [path('wordsProgress', language, title)]: rows,
})

/**
 * The cloud gets only what was changed, in a list that may have thousands of words. That needs each of these words to have
 * the same place there, or to come at the end, and no other to be missing or left over.
 */
export async function changedWords(firebaseId: string, words: Words): Promise<Changes> {
  const { language, title, rows, changed } = words
  // Otherwise it takes longer to ask than to send them all.
  if (changed.length > rows.length / 10) return wholeList(words)
  const list = ['wordsProgress', language, title]
  const there = (...names: (string | number)[]) => path('users', firebaseId, ...list, ...names)
  const [last, ...wordIds] = await Promise.all([
    readMap(there(), { last: 1 }),
    ...changed.map((place) => read(there(place, 'WordID'))),
  ])
  const length = Number(Object.keys(last ?? {})[0] ?? -1) + 1
  const added = changed.filter((place) => place >= length)
  const isSame =
    length + added.length === rows.length &&
    changed.every((place, nth) => place >= length || wordIds[nth] === rows[place].WordID)
  return isSame ? Object.fromEntries(changed.map((place) => [path(...list, place), rows[place]])) : wholeList(words)
}
