/**
 * The code by which the dictionary knows a language. It has no Junior Japanese, so Japanese translations are shown
 * where one into Junior Japanese is missing.
 */
export const dictionaryCode = (locale: string): string => (locale === 'jj' ? 'ja' : locale)
