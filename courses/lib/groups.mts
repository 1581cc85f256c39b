import { readdirSync, readFileSync } from 'node:fs'

/** A text by interface language. */
export type Texts = Record<string, string>

export interface Word {
  /** Names the word's files; unique over all groups. */
  key: string
  /** What lib/pictures.mts draws. */
  picture: string
  /** By interface language; English serves for a missing one. "de" and "en" are also what the courses teach. */
  names: Texts
  /** "de" and "en" hold the word, in the form that the sentence needs, between two "#". */
  sentences: Texts
  /** In English courses, where `sentences` speak of German-speaking places. */
  englishSentences?: Texts
  /** In easy English, for the course without translations. */
  definition?: string
}

export interface Group {
  id: string
  title: Texts
  /** Stands for the whole group; without it the picture of its first word. */
  picture?: string
  words: Word[]
}

export function readGroup(id: string): Group {
  return { id, ...JSON.parse(readFileSync(new URL(`../words/${id}.json`, import.meta.url), 'utf8')) }
}

/** All groups, in the order of their ids. */
export const readGroups = (): Group[] =>
  readdirSync(new URL('../words/', import.meta.url))
    .filter((file) => file.endsWith('.json'))
    .sort()
    .map((file) => readGroup(file.replace('.json', '')))

/** A sentence without the marks around its word. */
export const plain = (sentence: string) => sentence.replaceAll('#', '')

/** An English verb is taught as "run"; as a translation it reads "to run". */
export const taughtWord = (names: Texts, code: string) =>
  code === 'en' ? names.en.replace(/^to (?=[a-z])/, '') : names[code]

/** As the cloud keeps texts: English serves for a language that is missing. */
export const textMap = ({ en, ...others }: Texts): Texts => ({ default: en, en, ...others })
