// Words of these scripts can be broken anywhere.
const UNBROKEN = /[^\s\u3000-\u9fff\uac00-\ud7af]+/g

/** The font size itself, or what lets the longest word stand in one line of this width. */
export function fitWords(text: string, fontSize: number, width: number): number {
  const longest = Math.max(1, ...(text.match(UNBROKEN) ?? []).map((word) => word.length))
  return Math.min(fontSize, Math.floor((1.65 * width) / longest))
}
