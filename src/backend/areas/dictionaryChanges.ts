import { dictionaryCode } from '#/core/dictionaryCode'
import { getCurrentLocale } from '#/texts/texts'
import { entriesOf, type Stored, serverTimeOffset } from '../database'
import type { DictionaryItem, PersonalWord } from './dictionary'

/** The rules of an import that the app and its extension share: what is new, and what it does to the search index. */

/** How far the estimate of the cloud's time can be off, on a device that was busy when it connected. */
const ESTIMATE_ERROR = 10_000

export interface IndexChanges {
  wordIndex: string[]
  wordIdentifierIndex: string[]
  wordIndexDelete: string[]
  wordIdentifierIndexDelete: string[]
}

/** Call it before the cloud is asked: what changes after that belongs to the next import. */
export async function beginImport() {
  const time = Date.now() + (await serverTimeOffset())
  return {
    /** The stored time, or 0 if a clock that was ahead has left one in the future. */
    unlessAhead: (stored: number) => (stored > time + ESTIMATE_ERROR ? 0 : stored),
    /**
     * The time from which the next import asks, after this one has asked from `since` on. The estimate lags behind by the
     * way of a message, and nothing must come twice.
     */
    nextTime(items: Stored<DictionaryItem> | null, since: number): number {
      const found = entriesOf(items).map(([, { LastUpdate }]) => LastUpdate + 1)
      return Math.max(time, since, ...found.filter((update) => update < time + ESTIMATE_ERROR))
    },
  }
}

/** What finds the word: itself and its translation into the learner's language. */
function textsOf(word: PersonalWord): string[] {
  const locale = getCurrentLocale()
  const translation = word[`Trans${locale}`] || word[`Trans${dictionaryCode(locale)}`]
  return [word.Word, translation].filter((text): text is string => !!text)
}

export function indexChanges(items: Stored<DictionaryItem> | null, since = 0): IndexChanges {
  const changes: IndexChanges = {
    wordIndex: [],
    wordIdentifierIndex: [],
    wordIndexDelete: [],
    wordIdentifierIndexDelete: [],
  }
  for (const [, { Word: word, LastUpdate }] of entriesOf(items)) {
    if (!word || !(word.Deleted || word.Word) || LastUpdate < since) continue
    const [words, identifiers] = word.Deleted
      ? [changes.wordIndexDelete, changes.wordIdentifierIndexDelete]
      : [changes.wordIndex, changes.wordIdentifierIndex]
    words.push(...textsOf(word))
    if (word.Misc) identifiers.push(`verbaro_${word.Misc}`)
  }
  return changes
}
