/**
 * The code by which the dictionary knows a language. It has no easy Japanese of its own, so words from there come with
 * Japanese translations only: these stand in wherever one into easy Japanese is missing.
 */
export const dictionaryCode = (locale: string): string => (locale === 'jj' ? 'ja' : locale)
