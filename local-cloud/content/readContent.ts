import fs from 'node:fs'
import path from 'node:path'
import type { Sense } from '../functions/Sense'
import type { News } from './News'
import { packTexts } from './packTexts'
import { readJson } from './readFiles'

export interface SampleAccount {
  uid: string
  email: string
  password: string
  displayName: string
  note: string
}

/** A question about the app with its answer. */
export interface Answer {
  question: string
  answer: string
}

export interface SampleContent {
  /** The whole realtime database, arrays where the keys count up from 0. */
  database: Record<string, unknown>
  /** Collection → document id → fields. */
  documents: Record<string, Record<string, object>>
  accounts: SampleAccount[]
  /** By the id of the sponsor. */
  news: Record<string, News[]>
  /** By interface language. */
  answers: Record<string, { title: string; list: Answer[] }>
  /** What the dictionary service knows, and where its pictures are. Sentences are by language, as the names of a sense. */
  dictionary: { senses: Sense[]; sentences: Sense['names'][]; picturesFolder: string }
  /** A file's path below this folder is its path in the file storage. */
  filesFolder: string
}

interface CourseNode {
  Versions?: { current?: { WordsPath?: string } }
  /** The words. */
  current?: unknown
}

/** The day on which the sample people's data was written. */
const WRITTEN = Date.UTC(2021, 1, 12)
const NEARBY = 100 * 24 * 60 * 60 * 1000
const MONTH = /^(\d{4})_(\d{2})$/

/** The parts with the sample people's data. The others are the same for everybody: words, catalogue, sponsors. */
export const OF_PEOPLE = [
  ...['users', 'events', 'foreignEvents', 'duzuDuverInvites', 'friendsEvents', 'duzuDuverStreaks'],
  ...['userMatches', 'duzuDuveres', 'challengeLeagues', 'challenges', 'hallOfFame'],
]

/**
 * Reads the sample data, or a folder of one's own, which needs neither accounts nor a dictionary. The sample people's
 * times and months are moved to the present.
 */
export function readContent(folder: string, now = new Date()): SampleContent {
  const read = (file: string) => readJson(folder, file)
  const readIfThere = (file: string, absent: unknown) => (fs.existsSync(path.join(folder, file)) ? read(file) : absent)
  const database = read('database.json')
  for (const part of ['SyncVersions', 'Translations'])
    if (!database[part]) throw new Error(`database.json lacks "${part}"`)
  // The database repeats what stands in some files; here, only the files have it.
  const { Communities, Avatars } = database.SyncVersions
  if (Communities) database.Communities = read(`files/${Communities}`)
  if (Avatars) database.SponsorTrikots = read(`files/${Avatars}`)
  for (const courses of Object.values<Record<string, CourseNode>>(database.Words ?? {}))
    for (const course of Object.values(courses)) {
      const { WordsPath } = course.Versions?.current ?? {}
      if (WordsPath) course.current = read(`files/${WordsPath}`)
    }
  const { version, ...texts } = packTexts(path.join(folder, 'files'))
  database.SyncVersions.UiTranslations = version
  database.Translations.NativeLanguages = texts
  for (const part of OF_PEOPLE) if (database[part]) database[part] = moveTimes(database[part], now)
  return {
    database,
    documents: read('documents.json'),
    accounts: readIfThere('accounts.json', []),
    news: readIfThere('news.json', {}),
    answers: readIfThere('answers.json', {}),
    dictionary: {
      senses: readIfThere('dictionary/senses.json', []),
      sentences: readIfThere('dictionary/sentences.json', []),
      picturesFolder: path.join(folder, 'dictionary', 'pictures'),
    },
    filesFolder: path.join(folder, 'files'),
  }
}

/** Moves all times and months to the present, by whole days from midnight to midnight: sessions count by local day. */
export function moveTimes(value: unknown, now: Date): unknown {
  const today = new Date(now.getFullYear(), now.getMonth(), now.getDate()).getTime()
  const months = now.getFullYear() * 12 + now.getMonth() - (2021 * 12 + 1)
  const move = (node: unknown): unknown => {
    if (typeof node === 'number') return Math.abs(node - WRITTEN) < NEARBY ? node - WRITTEN + today : node
    if (Array.isArray(node)) return node.map(move)
    if (node === null || typeof node !== 'object') return node
    return Object.fromEntries(Object.entries(node).map(([key, item]) => [moveMonth(key, months), move(item)]))
  }
  return move(value)
}

function moveMonth(key: string, months: number): string {
  const [, year, month] = MONTH.exec(key) ?? []
  if (!year) return key
  const moved = Number(year) * 12 + Number(month) - 1 + months
  return `${Math.floor(moved / 12)}_${String((moved % 12) + 1).padStart(2, '0')}`
}
