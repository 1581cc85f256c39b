/** The interface languages of the app. */
export const INTERFACE_LANGUAGES =
  'ar bg br bs ca cz de el en er es ex fa fr hi hr hu hy id it ja jj ko lt nl no pl ps pt ro ru rw sk sl sq sr sw th tr uk ur vi zh zt'.split(
    ' ',
  )

const COLUMNS: Record<string, string> = { er: 'esar', ex: 'esmx', br: 'ptbr' }

/** How the columns "Trans…" and "Phrase…" of a word list name an interface language. */
export const columnOf = (code: string) => COLUMNS[code] ?? code

/** Interface languages whose learners read the sentences of another one. */
export const SENTENCES_OF: Record<string, string> = { er: 'es', ex: 'es' }

/** Adds the languages whose learners read the texts of another one. */
export function forAll(text: Record<string, string>): Record<string, string> {
  const others = Object.entries(SENTENCES_OF).map(([code, source]) => [code, text[source]])
  return { ...text, ...Object.fromEntries(others) }
}

/** What the world calls those of our codes that are our own, as far as lists of names know them. */
export const LOCALES: Record<string, string> = {
  br: 'pt',
  cz: 'cs',
  er: 'es',
  ex: 'es',
  jj: 'ja',
  sr: 'sr-Latn',
  zt: 'zh-Hant',
}
