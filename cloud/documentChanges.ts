import { isDeepStrictEqual } from 'node:util'
import type { DocumentChange } from '../local-cloud/Documents'
import type { Fields } from '../local-cloud/documentValues'
import shipped from '../src/content/seeds/SeedTargetLanguages.json'

/** Documents by their ids. */
export type Collection = Record<string, Fields>
export type Collections = Record<string, Collection>

export const keyOf = ({ language, title }: Fields) => `${language}${title}`

const map = (collection: Collection, change: (fields: Fields) => Fields): Collection =>
  Object.fromEntries(Object.entries(collection).map(([id, fields]) => [id, change(fields)]))

const select = (collection: Collection, isWanted: (id: string, fields: Fields) => boolean): Collection =>
  Object.fromEntries(Object.entries(collection).filter(([id, fields]) => isWanted(id, fields)))

/** Drops words that have left their courses, and withdraws subtopics that then have none: they can't be completed. */
export const dropMissingWords = (subtopics: Collection, words: Record<string, ReadonlySet<string>>): Collection =>
  map(subtopics, (fields) => {
    const known = words[`${fields.languageTitle}`]
    if (!known || !Array.isArray(fields.words)) return fields
    // Editors may write numbers, which devices don't find among texts.
    const left = fields.words.map(String).filter((id) => known.has(id))
    const isGone = left.length === 0 && fields.words.length > 0
    return { ...fields, words: left, ...(isGone && { outdated: true }) }
  })

/** Adds removed documents, marked as withdrawn: devices keep what they know until they are told otherwise. */
export function addWithdrawn({ Courses, ...parts }: Collections, published: Collections): Collections {
  const taught = new Set(Object.values(Courses).map(keyOf))
  const complete: Collections = {}
  for (const [name, documents] of Object.entries(parts)) {
    // A course that is withdrawn as a whole keeps its topics, for its learners.
    const isGone = (id: string, { languageTitle }: Fields) => !(id in documents) && taught.has(`${languageTitle}`)
    const outdated = map(select(published[name], isGone), (fields) => ({ ...fields, outdated: true }))
    complete[name] = { ...documents, ...outdated }
  }
  // The app brings courses along, which this cloud may never have had.
  const shippedWithApp: Collection = Object.fromEntries(shipped.map((course) => [keyOf(course), course]))
  const withdrawn = select({ ...shippedWithApp, ...published.Courses }, (_, course) => !taught.has(keyOf(course)))
  // Last, as they tell devices of new words.
  complete.Courses = { ...Courses, ...map(withdrawn, (course) => ({ ...course, available: [] })) }
  return complete
}

/**
 * Lists the changed documents. Devices ask for what is newer than their newest one, so each has a later time than the
 * one before.
 */
export function listChanges(collections: Collections, published: Collections): DocumentChange[] {
  const times = Object.values(published).flatMap((collection) =>
    Object.values(collection).map(({ lastModified }) => Number(lastModified) || 0),
  )
  const newest = times.reduce((latest, time) => Math.max(latest, time), 0)
  let time = Math.max(Date.now(), newest)
  const changes: DocumentChange[] = []
  for (const [collection, documents] of Object.entries(collections))
    for (const [id, fields] of Object.entries(documents)) {
      const before = published[collection][id]
      if (before && isDeepStrictEqual({ ...fields, lastModified: before.lastModified }, before)) continue
      changes.push({
        collection,
        id,
        fields: newest === 0 && fields.lastModified ? fields : { ...fields, lastModified: ++time },
      })
    }
  return changes
}
