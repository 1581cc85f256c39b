import { LanguageTables } from '../../src/core/LanguageTables'
import type { SampleContent } from '../content/readContent'
import { type Exchange, type Handler, HttpError, readJson, send } from '../http'
import { findFile, sendFile } from '../sendFile'
import type { Sense } from './Sense'
import { speak } from './speak'
import { hasAccent, normalize, plain, withoutArticle, withoutBlanks, wordsOf } from './spelling'

const MOST_RESULTS = 50

/** What begins many names, as "con" in "con cá". A search finds these with and without it. */
const OPENINGS: Record<string, RegExp> = {
  no: /^å /i,
  ro: /^a /i,
  vi: /^(?:bức|cái|cây|chiếc|con|cơn|cuốn|đám|đứa|hòn|món|ngôi|quả|quyển|tấm|tờ) /i,
}

function addTo(lists: Map<string, Sense[]>, key: string, sense: Sense) {
  const list = lists.get(key)
  if (list) list.push(sense)
  else lists.set(key, [sense])
}

const listOf = (value: unknown) => (Array.isArray(value) ? value.map(String) : [])
const codeOf = (name: unknown) => LanguageTables.ATOL[String(name)] ?? ''
const nameOf = (code: string) => LanguageTables.LTOA[code] ?? ''

/** Returns the items that pass the test, or all of them if none does. */
function preferred<Item>(items: Item[], isBetter: (item: Item) => boolean): Item[] {
  const better = items.filter(isBetter)
  return better.length > 0 ? better : items
}

/** The app translates as many words together. */
const LONGEST_PHRASE = 20

/** What is known of one language. */
interface Index {
  /** By each name and its other forms, as `normalize` returns them. */
  byForm: Map<string, Sense[]>
  byName: Map<string, Sense[]>
  /**
   * What a search compares: each form, as it is and plain, with a space before it, or without any; and the name that it
   * belongs to. Names with an opening stand there twice: as a whole, and without it.
   */
  searched: { text: string; plainText: string; joinedText: string; name: string; isName: boolean; isWhole: boolean }[]
  /** Sentences of the lessons with their translations, as `normalize` returns them. */
  sentences: Map<string, Record<string, string>>
}

/** The dictionary service, with its five functions. */
export function dictionaryHandler({ senses, sentences, picturesFolder }: SampleContent['dictionary']): Handler {
  const byId = new Map(senses.map((sense) => [sense.id, sense]))
  const indices = new Map<string, Index>()

  function indexOf(code: string): Index {
    const known = indices.get(code)
    if (known) return known
    const byForm = new Map<string, Sense[]>()
    const byName = new Map<string, Sense[]>()
    for (const sense of senses) {
      const name = sense.names[code]
      if (!name) continue
      const forms = [name, ...(sense.forms?.[code]?.split(', ') ?? [])].map((form) => normalize(code, form))
      for (const form of new Set(forms)) addTo(byForm, form, sense)
      addTo(byName, name, sense)
    }
    const searched = [...byForm].flatMap(([form, found]) =>
      [...new Set(found.map(({ names }) => names[code]))].flatMap((name) => {
        const isName = normalize(code, name) === form
        const short = isName && OPENINGS[code] ? form.replace(OPENINGS[code], '') : form
        return [...new Set([form, short])].map((text) => ({
          text: ` ${text}`,
          plainText: ` ${plain(text, code)}`,
          joinedText: withoutBlanks(plain(text, code)),
          name,
          isName,
          isWhole: text === form,
        }))
      }),
    )
    const index = {
      byForm,
      byName,
      searched,
      sentences: new Map(sentences.map((each) => [normalize(code, each[code]), each])),
    }
    indices.set(code, index)
    return index
  }

  const isIn = (dictionaries: string[]) => (sense: Sense) =>
    dictionaries.length === 0 || dictionaries.includes(sense.dictionary ?? 'Essential')

  /** The encyclopaedia has pages on single things only. */
  function linkOf(code: string, name: string): string {
    const word = withoutArticle(code, name)
    const hasPage = (code === 'en' || code === 'de') && !word.includes(' ')
    return hasPage ? `https://${code}.wikipedia.org/wiki/${encodeURIComponent(word)}` : ''
  }

  function search({ inputText, languages, dictionaries, number }: Record<string, unknown>) {
    const isWanted = isIn(listOf(dictionaries))
    const matches = [...new Set(listOf(languages).map(codeOf))].flatMap((code) => {
      const text = ` ${normalize(code, inputText)}`
      const plainText = plain(text, code)
      const joinedText = withoutBlanks(plainText)
      if (!joinedText) return []
      return indexOf(code).searched.flatMap(
        ({ text: form, plainText: plainForm, joinedText: joinedForm, name, isName, isWhole }) => {
          const found = plainForm.indexOf(plainText)
          // "icecream" is "ice cream", too, but comes after what is typed exactly.
          const place = found !== 0 && joinedForm.startsWith(joinedText) ? 1 : found
          if (place < 0) return []
          const isTyped = isName || joinedForm === joinedText
          const isSpelled = form.includes(text)
          return [{ code, name, place, length: plainForm.length, isTyped, isSpelled, isName, isWhole }]
        },
      )
    })
    // The results show the name alone: until another form is typed to its end, it only counts if no name is found.
    const likely = preferred(matches, ({ isTyped }) => isTyped)
    // Who types an accent means it, if there is such a word.
    const found = hasAccent(normalize('', inputText)) ? preferred(likely, ({ isSpelled }) => isSpelled) : likely
    found.sort(
      (one, other) =>
        one.place - other.place ||
        one.length - other.length ||
        Number(other.isSpelled) - Number(one.isSpelled) ||
        Number(other.isName) - Number(one.isName) ||
        Number(other.isWhole) - Number(one.isWhole),
    )
    const hits = new Map<string, object>()
    for (const { code, name: word } of found) {
      const key = `${code} ${word}`
      const wordSenses = hits.has(key) ? [] : (indexOf(code).byName.get(word) ?? []).filter(isWanted)
      if (wordSenses.length === 0) continue
      hits.set(key, { word, language: nameOf(code), poses: posesOf(wordSenses), contentLink: linkOf(code, word) })
      if (hits.size >= (Number(number) || MOST_RESULTS)) break
    }
    return [...hits.values()]
  }

  const posesOf = (wordSenses: Sense[]) => [...new Set(wordSenses.map(({ pos }) => pos))]

  function answerOf(sense: Sense, translations: unknown) {
    const { id, names, machines = {}, pos, definition, example, variants = [], picture } = sense
    const wanted = listOf(translations).filter((name) => names[codeOf(name)])
    return {
      id,
      dictionary: sense.dictionary ?? 'Essential',
      pos: [pos],
      definition,
      examples: example ? [{ text: example }] : [],
      translations: Object.fromEntries(wanted.map((name) => [name, [names[codeOf(name)]]])),
      translationServices: Object.fromEntries(
        wanted.flatMap((name) => (machines[codeOf(name)] ? [[name, machines[codeOf(name)]]] : [])),
      ),
      variants: variants.map((word) => ({ word })),
      phonetics: id && names.en ? [{ audioFileId: `${id}.en` }] : [],
      distractors: [],
      ...(picture && { imageFileId: `${id}.png` }),
    }
  }

  /** The meanings of a word, the likeliest first. */
  function meaningsOf(code: string, text: string, isWanted: (sense: Sense) => boolean): Sense[] {
    const candidates = (indexOf(code).byForm.get(normalize(code, text)) ?? []).filter(isWanted)
    // "die See" is another word than "der See", "arm" less likely "der Arm", and "ihnen" hardly ever "Ihnen".
    const named = withoutArticle(code, text) !== text ? candidates.filter(({ names }) => names[code] === text) : []
    if (named.length > 0) return named
    const distance = (word: string, { pos, names, forms }: Sense) => {
      const name = withoutArticle(code, names[code])
      // "Bitte" begins a sentence more often than it means "request".
      if (name === word || (pos === 'exclamation' && name.toLowerCase() === word.toLowerCase())) return 0
      if (!forms?.[code]?.split(', ').includes(word)) return 2
      // "Meinen Schlüssel" is heard more often than the verb.
      return pos === 'determiner' ? 0 : 1
    }
    const written = withoutArticle(code, text)
    const isSpelled = (sense: Sense) => distance(written, sense) < 2
    // Any word has a capital letter where a sentence begins.
    const word = candidates.some(isSpelled) ? written : written.toLowerCase()
    const sorted = [...candidates].sort((one, other) => distance(word, one) - distance(word, other))
    // "weine" is never "die Weine", but "Weine" may be either.
    return written === written.toLowerCase() ? preferred(sorted, isSpelled) : sorted
  }

  /** A phrase piece by piece, the longest known one first: "liest die Zeitung" is "read · newspaper". */
  function translatePhrase(code: string, phrase: string, to: string, isWanted: (sense: Sense) => boolean): string {
    const nameOfPiece = (piece: string) =>
      /^\d+$/.test(piece)
        ? piece
        : (indexOf(code).sentences.get(normalize(code, piece))?.[to] ??
          meaningsOf(code, piece, isWanted).find(({ names }) => names[to])?.names[to])
    const pieces: { piece: string; name?: string }[] = []
    const words = wordsOf(phrase)
    while (words.length > 0) {
      let length = Math.min(words.length, LONGEST_PHRASE)
      while (length > 1 && !nameOfPiece(words.slice(0, length).join(' '))) length--
      const piece = words.splice(0, length).join(' ')
      pieces.push({ piece, name: nameOfPiece(piece) })
    }
    if (!pieces.some(({ name }) => name)) return ''
    // What has no name here is one. Sentences end with a mark of their own.
    const names = pieces.map(({ piece, name }) => name ?? piece)
    return names.join(' · ').replace(/(?<=[.!?؟।。！？]) ·/g, '')
  }

  function lookUp({ word, language, translations, poses, dictionaries, number }: Record<string, unknown>) {
    const code = codeOf(language)
    const text = String(word)
    const isWanted = isIn(listOf(dictionaries))
    const known = meaningsOf(code, text, isWanted)
    if (known.length === 0) {
      const others = listOf(translations)
        .filter((name) => name !== language)
        .map(codeOf)
      const names = Object.fromEntries(others.map((to) => [to, translatePhrase(code, text, to, isWanted)]))
      const isTranslated = Object.values(names).some(Boolean)
      return { senses: isTranslated ? [answerOf({ id: '', pos: '', names }, translations)] : [], wikipediaUrl: '' }
    }
    const wantedPoses = listOf(poses)
    const codes = listOf(translations).map(codeOf)
    const rows = new Set<string>()
    const readsEnglish = language === 'ENGLISH' || codes.includes('en')
    const results = known.filter(({ pos, names, definition }) => {
      // "Present" and "gift" may be one word to the user. Definitions, which are English, may tell them apart.
      const row = [pos, readsEnglish && definition, ...codes.map((to) => names[to])].join('\n')
      const isNew = !rows.has(row)
      rows.add(row)
      return isNew && (wantedPoses.length === 0 || wantedPoses.includes(pos))
    })
    return {
      senses: results.slice(0, Number(number) || MOST_RESULTS).map((sense) => answerOf(sense, translations)),
      wikipediaUrl: results.length > 0 ? linkOf(code, results[0].names[code]) : '',
    }
  }

  function sendPicture(exchange: Exchange, fileId: string) {
    const file = findFile(picturesFolder, fileId)
    if (!file) throw new HttpError(404, 'There is no such picture')
    sendFile(exchange, file, {})
  }

  async function sendSound({ response }: Exchange, fileId: string) {
    const word = byId.get(fileId.replace(/\.en$/, ''))?.names.en
    if (!word) throw new HttpError(404, 'There is no such sound')
    send(response, 200, Buffer.from(await speak('en', word)), { 'Content-Type': 'audio/mpeg' })
  }

  const questions: Record<string, (body: Record<string, unknown>) => unknown> = {
    wordsearch: search,
    sensessearch: lookUp,
    sensesearch({ senseId, translations }) {
      const sense = byId.get(String(senseId))
      return sense && answerOf(sense, translations)
    },
  }

  return async (exchange) => {
    const { request, response, path } = exchange
    const [, name = ''] = /^\/api-dictionary-v1-([a-z]+)-new$/.exec(path) ?? []
    if (!name || request.method !== 'POST') return false
    const body = await readJson(request)
    if (name === 'images') sendPicture(exchange, String(body.fileId))
    else if (name === 'audios') await sendSound(exchange, String(body.fileId))
    else if (Object.hasOwn(questions, name)) send(response, 200, { status: 'OK', response: questions[name](body) })
    else return false
    return true
  }
}
