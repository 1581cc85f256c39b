import { existsSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { readGroups } from './lib/groups.mts'
import { LOCALES } from './lib/languages.mts'

/**
 * Shows translations that have nothing in common with what Unicode calls the same picture in that language. Most are
 * right all the same, a bank is no "classical building"; read them after adding words: `npm run compare -- hy sw`
 */
interface Annotation {
  default?: string[]
  tts?: string[]
}

const require = createRequire(import.meta.url)
const characters: Record<string, string> = require('@iconify-json/fluent-emoji-flat/chars.json')

const emojis = new Map<string, string[]>()
for (const [codes, name] of Object.entries(characters)) {
  const emoji = codes
    .split('-')
    .map((code) => String.fromCodePoint(Number.parseInt(code, 16)))
    .join('')
  emojis.set(name, [...(emojis.get(name) ?? []), emoji, emoji.replaceAll('\ufe0f', '')])
}

const words = readGroups().flatMap((group) => group.words)

for (const code of process.argv.slice(2)) {
  const annotations = readAnnotations(LOCALES[code] ?? code)
  for (const { key, picture, names } of words) {
    const emoji = emojis.get(picture)?.find((candidate) => annotations[candidate])
    if (!emoji || !names[code]) continue
    const { tts = [], default: keywords = [] } = annotations[emoji]
    if (![...tts, ...keywords].some((name) => alike(names[code], name)))
      console.log(`${code} ${key}: ${names[code]} (${[...tts, ...keywords].slice(0, 4).join(', ')})`)
  }
}

function readAnnotations(locale: string): Record<string, Annotation> {
  const all = {}
  for (const [name, part] of [
    ['cldr-annotations-full', 'annotations'],
    ['cldr-annotations-derived-full', 'annotationsDerived'],
  ]) {
    const file = new URL(`node_modules/${name}/${part}/${locale}/annotations.json`, import.meta.url)
    if (existsSync(file)) Object.assign(all, JSON.parse(readFileSync(file, 'utf8'))[part].annotations)
  }
  return all
}

/** Apart from accents and endings. */
function alike(one: string, other: string): boolean {
  const [a, b] = [one, other].map((text) => text.toLowerCase().normalize('NFKD').replace(/\p{M}/gu, ''))
  return b.includes(a.length > 4 ? a.slice(0, Math.max(3, a.length - 2)) : a) || (b.length > 3 && a.includes(b))
}
