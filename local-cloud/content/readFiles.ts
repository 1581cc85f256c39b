import fs from 'node:fs'
import path from 'node:path'

const lineAt = (text: string, index: number) => text.slice(0, index).split('\n').length

/** Describes the first key that an object has twice: `JSON.parse` would keep its second value without an error. */
function findRepeated(text: string): string | undefined {
  const open: Set<string>[] = []
  for (const { 0: token, index } of text.matchAll(/"[^"\\]*(?:\\.[^"\\]*)*"(?:\s*:)?|[{}]/g)) {
    if (token === '{') open.push(new Set())
    else if (token === '}') open.pop()
    else if (token.endsWith(':')) {
      const key = token.slice(0, token.lastIndexOf('"') + 1)
      const keys = open.at(-1)
      if (keys?.has(key)) return `line ${lineAt(text, index)}: ${key} stands there for the second time`
      keys?.add(key)
    }
  }
}

/** Reads a file that has to be there. If it isn't, the error names it. */
export function readBytes(folder: string, file: string): Uint8Array {
  const place = path.join(folder, file)
  if (!fs.existsSync(place)) throw new Error(`${place} isn't there`)
  return new Uint8Array(fs.readFileSync(place))
}

/**
 * Reads a JSON file that people edit, with programs of all kinds. Returns letters with accents as one character (NFC), also
 * in names of files, in which Macs split them.
 */
export function readJson(folder: string, file: string) {
  const bytes = readBytes(folder, file)
  const refuse = (reason: string) => new Error(`${file}: ${reason}`)
  let text = ''
  try {
    text = new TextDecoder('utf-8', { fatal: true }).decode(bytes).normalize('NFC')
  } catch {
    throw refuse('save it with the encoding "UTF-8", as letters are lost otherwise')
  }
  const repeated = findRepeated(text)
  if (repeated) throw refuse(repeated)
  try {
    return JSON.parse(text)
  } catch (error) {
    const reason = (error as Error).message.replace(/ in JSON at position (\d+).*/, (_, index) => {
      return ` in line ${lineAt(text, Number(index))}`
    })
    throw refuse(`a comma, quotation mark or bracket is missing or too many (${reason})`)
  }
}
