import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import path from 'node:path'
import type { Sense } from '../local-cloud/functions/Sense.ts'
import { LESSONS } from './lessons.mts'
import { type Group, plain, readGroups, type Texts, taughtWord, type Word } from './lib/groups.mts'
import { forAll, INTERFACE_LANGUAGES, LOCALES } from './lib/languages.mts'
import { contentFolder } from './lib/output.mts'
import { hasPicture, png, tile } from './lib/pictures.mts'
import { completeSenses } from './lib/senses.mts'

const PICTURE_SIZE = 320

/** Groups whose words aren't nouns. */
const POS_OF_GROUP: Record<string, string> = {
  colours: 'adjective',
  feelings: 'adjective',
  greetings: 'exclamation',
  numbers: 'number',
  opposites: 'adjective',
}

/** Most others are descriptions, as "face with monocle", and no words. */
const ONE_OR_TWO_WORDS = /^[a-z]+( [a-z]+)?$/

/** Names with these are of signs, buttons, faces and the many poses of people. */
const NO_WORDS =
  /\b(arrows?|biting|busts?|buttons?|cat|circle|circled|clapping|cooking|crossed|curly|decoration|diamond|divide|double|eject|exclamation|face|fingers?|fist|folded|gesture|hands?|hearts?|high|input|kiss|kissing|love|low|man|mark|mending|minus|moon|multiply|no|open|oncoming|orthodox|palms?|pensive|people|person|plus|pregnant|prohibited|radioactive|raised|raising|registered|sign|sparkles?|square|sports|suit|symbols?|tipped|vibration|vulcan|wavy|woman)\b/

/** What some names add, as "balança (objeto)". */
const EXPLANATION = / \(.+\)$/

const require = createRequire(import.meta.url)
const slugOf = (name: string) =>
  name
    .toLowerCase()
    .replace(/[’.]/g, '')
    .replace(/[^a-z0-9]+/g, '-')

function senseOfWord(group: string, { key, names, sentences, definition }: Word): Sense {
  const forms: Texts = {}
  for (const code of ['de', 'en']) {
    const form = sentences[code].split('#')[1]
    if (form) forms[code] = form
  }
  return {
    id: key,
    pos: names.en.startsWith('to ') ? 'verb' : (POS_OF_GROUP[group] ?? 'noun'),
    names: Object.fromEntries(Object.keys(names).map((code) => [code, taughtWord(names, code)])),
    forms,
    ...(definition && { definition }),
    example: plain(sentences.en),
    picture: true,
  }
}

type Annotations = Record<string, { tts?: string[] }>

function readAnnotations(code: string): Annotations {
  const read = (locale: string): Annotations =>
    require(`cldr-annotations-full/annotations/${locale}/annotations.json`).annotations.annotations
  // Portugal's list holds only the names that Brazil has otherwise.
  if (code === 'pt') {
    const own = Object.entries(read('pt-PT')).filter(([, { tts }]) => tts)
    return { ...read('pt'), ...Object.fromEntries(own) }
  }
  return read(LOCALES[code] ?? code)
}

/** What the emoji set shows beyond the words of the courses, by its names in all languages. */
function sensesOfEmojis(known: Set<string>): [picture: string, sense: Sense][] {
  const tables = INTERFACE_LANGUAGES.map((code) => [code, readAnnotations(code)] as const)
  return Object.entries(readAnnotations('en')).flatMap(([emoji, { tts }]) => {
    const name = tts?.[0] ?? ''
    const id = slugOf(name)
    if (
      !name ||
      known.has(name.toLowerCase()) ||
      !ONE_OR_TWO_WORDS.test(name) ||
      NO_WORDS.test(name) ||
      !hasPicture(id)
    )
      return []
    const names = Object.fromEntries(
      tables.flatMap(([code, table]) => {
        const own = table[emoji]?.tts?.[0]?.replace(EXPLANATION, '')
        return own ? [[code, own]] : []
      }),
    )
    return [[id, { id: `e-${id}`, pos: 'noun', names, picture: true }]]
  })
}

const SENTENCE_END = /(?<=[.!?؟।]) |(?<=[。！？])(?!$)/

/** Each sentence of a text, in the languages that divide it alike. */
function divide(text: Texts): Texts[] {
  const languages = Object.entries(text).map(([code, each]) => ({ code, parts: plain(each).split(SENTENCE_END) }))
  return text.de.split(SENTENCE_END).map((_, index, { length }) => {
    const alike = languages.filter(({ parts }) => parts.length === length)
    return forAll(Object.fromEntries(alike.map(({ code, parts }) => [code, parts[index]])))
  })
}

/** What words, films and talks say, for learners who mark a whole sentence. */
function sentencesOf(groups: Group[]): Texts[] {
  const ofWords = groups.flatMap(({ words }) =>
    words.flatMap(({ sentences, englishSentences = [] }) => [sentences, englishSentences].flat()),
  )
  const ofTalks = Object.values(LESSONS).flatMap(({ lines }) =>
    lines.flatMap(([, text]) => (typeof text.en === 'string' ? (text as Texts) : (Object.values(text) as Texts[]))),
  )
  return [...ofWords, ...ofTalks].flatMap(divide)
}

// The content of the dictionary service: the words of all courses, those of the emoji set, and the table's.
const groups = readGroups()
const words = groups.flatMap((group) =>
  group.words.map((word): [string, Sense] => [word.picture, senseOfWord(group.id, word)]),
)
const emojis = sensesOfEmojis(new Set(words.map(([, { names }]) => names.en.toLowerCase())))

const folder = path.join(contentFolder, 'dictionary')
rmSync(folder, { recursive: true, force: true })
mkdirSync(path.join(folder, 'pictures'), { recursive: true })
// The ground goes by the word alone: other words don't change it.
for (const [picture, { id }] of [...words, ...emojis])
  writeFileSync(path.join(folder, 'pictures', `${id}.png`), png(tile(picture, id.length), PICTURE_SIZE))
const sensesOf = (pictured: [string, Sense][]) => pictured.map(([, sense]) => sense)
const senses = completeSenses(sensesOf(words), sensesOf(emojis))
const sentences = sentencesOf(groups)
// One line for each keeps differences readable.
const write = (name: string, entries: object[]) =>
  writeFileSync(path.join(folder, name), `[\n${entries.map((entry) => JSON.stringify(entry)).join(',\n')}\n]\n`)
write('senses.json', senses)
write('sentences.json', sentences)
console.log(`${senses.length} meanings, ${sentences.length} sentences`)
