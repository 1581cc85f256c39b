import { SeedLocales } from '#/core/seeds/SeedLocales'

/** The name of a language's flag in `FlagImages`, by the language's code; '' for one without. */
export const flagOfLanguage = (code = ''): string => SeedLocales[code as keyof typeof SeedLocales]?.image ?? ''
