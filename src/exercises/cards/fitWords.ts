// Words of these scripts can be broken anywhere.
const UNBROKEN = /[^\s\u3000-\u9fff\uac00-\ud7af]+/g
const NARROW = /[fijlrtI.,;:!?'()[\]-]/g
const WIDE = /[mwMW]/g

const count = (word: string, letters: RegExp) => word.match(letters)?.length ?? 0

/** About how wide a word is in a bold font of size 1. */
const widthOf = (word: string) => 0.63 * word.length - 0.25 * count(word, NARROW) + 0.33 * count(word, WIDE)

/** Smaller letters are harder to read than a broken word. */
const SMALLEST = 11

/** The font size itself, or what lets the longest word stand in one line of this width. */
export function fitWords(text: string, fontSize: number, width: number, isCondensed = false): number {
  const longest = Math.max(0.1, ...(text.match(UNBROKEN) ?? []).map(widthOf)) * (isCondensed ? 0.8 : 1)
  return Math.min(fontSize, Math.max(SMALLEST, Math.floor(width / longest)))
}
