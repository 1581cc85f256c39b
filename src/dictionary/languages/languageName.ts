import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { tDynamic } from '#/texts/texts'

/** A few interface languages have no name in the texts. */
export const languageName = (locales: LocaleTable, code: string): string =>
  tDynamic(`GLOBAL_LANGUAGE__${code.toUpperCase()}`) || (locales[code]?.label ?? '')
