const RIGHT_TO_LEFT = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufeff]/

/** The direction of a text's own letters; the screen may be laid out in the other one. */
export const directionOf = (text: string): 'ltr' | 'rtl' => (RIGHT_TO_LEFT.test(text) ? 'rtl' : 'ltr')

/** A sentence without its marks. */
export const plainSentence = (sentence: string): string => sentence.replace(/[#_]/g, '')

/** The pieces of a sentence that can be looked up: an elided article is one of its own. */
export const cutSentence = (sentence: string): string[] => plainSentence(sentence).replaceAll("'", "' ").split(' ')
