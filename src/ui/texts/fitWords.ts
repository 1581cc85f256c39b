/**
 * The parts of a text that have to stand in one line. Lines end at blanks, after hyphens, and after any letter of most
 * scripts without blanks. Thai ones end after a word, and few Thai words are longer than these parts.
 */
const UNBROKEN = /[\u0e00-\u0eff]{1,12}|[^\s\u0e00-\u0eff\u3000-\u9fff\uac00-\ud7af-]+-*/g
/** The pieces that fill a line, with the blanks behind them. Most Thai words are no longer than these. */
const PIECES =
  /[\u3000-\u9fff\uac00-\ud7af]\s*|[\u0e00-\u0eff]{1,6}\s*|[^\s\u0e00-\u0eff\u3000-\u9fff\uac00-\ud7af-]+-*\s*/g
const NARROW = /[fijlrtI.,;:!?'()[\]\s-]/g
/** Thai and Hindi vowels and tones above or below a letter. */
const WITHOUT_WIDTH = /[\u0e31\u0e34-\u0e3a\u0e47-\u0e4e\u0900-\u0902\u093c\u0941-\u0948\u094d]/g
const WIDE = /[mwMW\u3000-\u9fff\uac00-\ud7af]/g

/** Names come from other devices: some learners have none. */
const partsOf = (text: string | undefined, part: RegExp): readonly string[] => text?.match(part) ?? []
const count = (text: string, letters: RegExp) => partsOf(text, letters).length

/** About how wide a text is in a bold font of size 1. */
const widthOf = (text: string) =>
  0.63 * (text.length - count(text, WITHOUT_WIDTH)) - 0.25 * count(text, NARROW) + 0.33 * count(text, WIDE)

/** What a condensed font takes of that. */
const CONDENSED = 0.8
const LINE_HEIGHT = 1.25

/** The style for letters of this size. */
export const sized = (fontSize: number) => ({ fontSize, lineHeight: Math.round(fontSize * LINE_HEIGHT) })

/** Smaller letters are harder to read than a broken word. */
const SMALLEST = 11

/** The font size itself, or what lets the longest word stand in one line of this width. */
export function fitWords(text: string | undefined, fontSize: number, width: number, isCondensed = false): number {
  const longest = Math.max(0.1, ...partsOf(text, UNBROKEN).map(widthOf)) * (isCondensed ? CONDENSED : 1)
  return Math.min(fontSize, Math.max(SMALLEST, Math.floor(width / longest)))
}

function countLines(text: string | undefined, width: number): number {
  let lines = 1
  let taken = 0
  for (const piece of partsOf(text, PIECES)) {
    const pieceWidth = widthOf(piece)
    if (taken > 0 && taken + pieceWidth > width) {
      lines++
      taken = 0
    }
    taken += pieceWidth
  }
  return lines
}

interface Box {
  width: number
  height: number
}

/** Like `fitWords`, but small enough for all lines to fit the box, too. */
export function fitText(text: string | undefined, fontSize: number, box: Box, isCondensed = false): number {
  const size = fitWords(text, fontSize, box.width, isCondensed)
  const lines = countLines(text, box.width / size / (isCondensed ? CONDENSED : 1))
  return size <= SMALLEST || lines * size * LINE_HEIGHT <= box.height ? size : fitText(text, size - 1, box, isCondensed)
}

/** Whether a text fits the box without getting smaller. */
export const fits = (text: string, fontSize: number, box: Box) => fitText(text, fontSize, box) === fontSize
