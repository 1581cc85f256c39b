import { plainText } from '#/basics/plainText'
import { keepSigns, type WordParts } from '#/exercises/dragging/wordParts'

const GROUPS = 3

/** Cuts at these places. */
const cutAt = (text: string, ...places: number[]) =>
  keepSigns([0, ...places].map((place, index) => text.slice(place, places[index])))

function cutWord(word: string): string[] {
  const { length } = word
  if (length < 4) return keepSigns([...word])
  const third = Math.floor(length / 3)
  return length < 6 ? cutAt(word, 1, 1 + Math.round((length - 1) / 2)) : cutAt(word, third, 2 * third)
}

const halve = (word: string) => cutAt(word, Math.round(word.length / 2))

/** Groups the words of a phrase, each of about the same length. */
function mergeWordParts(words: string[], length: number): string[] {
  const rest = [...words]
  return Array.from({ length: GROUPS }, (_, group) => {
    const later = GROUPS - 1 - group
    let text = rest.shift() ?? ''
    while (rest.length > later && (!later || text.length + rest[0].length < length / GROUPS)) text += ` ${rest.shift()}`
    return text
  })
}

/** Cuts a word or a phrase into the few parts that a match has time for. */
export function prepareWordParts(text: string): WordParts {
  const words = plainText(text).split(' ')
  if (words.length > 2) {
    const parts = words.length > GROUPS ? mergeWordParts(words, text.length) : words
    return { parts, wordEnds: parts.map((_, index) => index) }
  }
  if (words.length < 2) return { parts: words.flatMap(cutWord), wordEnds: [] }
  const [first, second] = words
  const cut = first.length > second.length ? [halve(first), [second]] : [[first], halve(second)]
  const [start, end] = cut.map((parts) => parts.filter(Boolean))
  return { parts: [...start, ...end], wordEnds: [start.length - 1] }
}
