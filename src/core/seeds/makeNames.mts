// Writes the names of languages that ship with the app: node --import tsx src/core/seeds/makeNames.mts
// Phones have no Intl.DisplayNames, so the names are made here and committed.
import { readFileSync, writeFileSync } from 'node:fs'

interface Locale {
  label: string
  labelEn: string
}
type Names = Record<string, string>

const folder = new URL('.', import.meta.url)
const { version: _, ...locales }: Record<string, Locale> & { version: unknown } = JSON.parse(
  readFileSync(new URL('locales.json', folder), 'utf8'),
)
const write = (name: string, table: object) =>
  writeFileSync(new URL(name, folder), `${JSON.stringify(table, null, 2)}\n`)

// The standard language tags of the app's own codes.
const tags: Names = {
  br: 'pt-BR',
  cz: 'cs',
  er: 'es-AR',
  ex: 'es-MX',
  jj: 'ja',
  no: 'nb',
  sr: 'sr-Latn',
  zh: 'zh-Hans',
  zt: 'zh-Hant',
}
const variants = ['br', 'er', 'ex', 'zh', 'zt']
const inGermanToo = ['ar', 'ca', 'id', 'th', 'vi']

const interfaces =
  'ar bg br cz de el en er es ex fa fr hi hr hu hy it ja ko lt nl no pl pt ro ru sk sl sr sw tr ur zh zt'.split(' ')
/** Languages in which the names of course languages are shown. */
const allInterfaces = [...interfaces, 'bs', 'ca', 'id', 'jj', 'ps', 'rw', 'sq', 'th', 'uk', 'vi'].sort()

function nameOf(language: string, code: string) {
  const tag = tags[code] ?? code
  const name = new Intl.DisplayNames(tag, { type: 'language', fallback: 'none' }).of(language)
  if (!name || Intl.DisplayNames.supportedLocalesOf(tag).length === 0)
    throw new Error(`No name of ${language} in ${code}`)
  return name[0].toLocaleUpperCase(tag) + name.slice(1)
}

const namesIn = (language: string, codes: string[]): Names => ({
  default: nameOf(language, 'en'),
  ...Object.fromEntries(codes.map((code) => [code, nameOf(language, code)])),
})

function rowOf(code: string): Names {
  if (code === 'bs') return { bs: 'bosanski jezik', de: 'Bosnisch', en: 'Bosnian' }
  if (code === 'jj') return { default: 'Junior Japanese', en: 'Junior Japanese' }
  if (code === 'de' || code === 'sq') return namesIn(code, interfaces)
  if (['en', 'fr', 'it', 'pt'].includes(code)) return namesIn(code, [...interfaces, 'sv'])

  const { label, labelEn } = locales[code]
  return {
    default: labelEn,
    en: labelEn,
    [code]: variants.includes(code) ? label.replace(/\s+/g, ' ') : nameOf(code === 'cz' ? 'cs' : code, code),
    ...(inGermanToo.includes(code) && { de: nameOf(code, 'de') }),
  }
}

write('localeNames.json', {
  version: 56,
  ...Object.fromEntries(Object.keys(locales).map((code) => [code, rowOf(code)])),
})
write('courseLanguageNames.json', {
  version: 31,
  Deutsch: namesIn('de', allInterfaces),
  English: namesIn('en', allInterfaces),
  French: namesIn('fr', allInterfaces),
  Italian: namesIn('it', allInterfaces),
  Japanese: namesIn('ja', allInterfaces),
  Polish: namesIn('pl', allInterfaces),
  Portuguese: namesIn('pt', allInterfaces),
  Spanish: namesIn('es', allInterfaces),
})
