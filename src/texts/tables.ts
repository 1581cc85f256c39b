import type { FurtherTexts } from './further/default'
import * as defaultTexts from './further/default'

export type TextTable = Record<string, string>

/**
 * Every interface code with the function that loads its texts, all at once. Only the default ones are part of the start;
 * a code that has none yet is shown in these.
 */
const languages: Record<string, () => Promise<{ table: TextTable; further: FurtherTexts }>> = {
  ar: () => import('./further/ar'),
  bg: () => import('./further/bg'),
  bs: () => import('./further/bs'),
  ca: () => import('./further/ca'),
  cz: () => import('./further/cz'),
  de: () => import('./further/de'),
  el: () => import('./further/el'),
  en: () => import('./further/en'),
  er: () => import('./further/er'),
  es: () => import('./further/es'),
  ex: () => import('./further/ex'),
  fa: () => import('./further/fa'),
  fr: () => import('./further/fr'),
  hi: () => import('./further/hi'),
  hr: () => import('./further/hr'),
  hu: () => import('./further/hu'),
  hy: () => import('./further/hy'),
  id: () => import('./further/id'),
  it: () => import('./further/it'),
  ko: () => import('./further/ko'),
  ja: () => import('./further/ja'),
  jj: () => import('./further/jj'),
  lt: () => import('./further/lt'),
  nl: () => import('./further/nl'),
  no: () => import('./further/no'),
  pl: () => import('./further/pl'),
  ps: () => import('./further/ps'),
  pt: () => import('./further/pt'),
  br: () => import('./further/br'),
  ro: () => import('./further/ro'),
  ru: () => import('./further/ru'),
  rw: () => import('./further/rw'),
  sk: () => import('./further/sk'),
  sq: () => import('./further/sq'),
  sl: () => import('./further/sl'),
  sr: () => import('./further/sr'),
  sw: () => import('./further/sw'),
  th: () => import('./further/th'),
  tr: () => import('./further/tr'),
  uk: () => import('./further/uk'),
  ur: () => import('./further/ur'),
  vi: () => import('./further/vi'),
  zh: () => import('./further/zh'),
  zt: () => import('./further/zt'),
  default: async () => defaultTexts,
}

/** The tables, which a downloaded set may replace. */
export const I18N_FILES: Record<string, (() => Promise<TextTable>) | undefined> = Object.fromEntries(
  Object.entries(languages).map(([code, load]) => [code, async () => (await load()).table]),
)

/** What a language says beyond its table. */
export const loadFurther = async (code: string): Promise<FurtherTexts> => (await languages[code]?.())?.further ?? {}
