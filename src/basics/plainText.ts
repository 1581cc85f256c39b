/** Invisible, and never typed: marks of direction, and of where a line may break or letters may join. */
const INVISIBLE = /\u00ad|[\u200b-\u200f\u202a-\u202e\u2060-\u2064\u2066-\u2069\ufeff]/g

/** A text as it reads. Word processors put in other blanks, and letters with accents come in one piece or in two. */
export const plainText = (text: string): string =>
  text.normalize('NFC').replace(INVISIBLE, '').replace(/\s+/g, ' ').trim()
