/** The glossaries that ship with the app, as sponsors name them. Their terms are loaded with the dictionary. */
export const GLOSSARY_KEYS = ['zdvGlossary', 'tarnhofGlossary', 'salvikGlossary'] as const

export type GlossaryKey = (typeof GLOSSARY_KEYS)[number]
