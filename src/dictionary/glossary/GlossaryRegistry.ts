import type { GlossaryKey } from '#/core/glossaryKeys'
import type { TextKey } from '#/texts/texts'

/** A term by language: `Transde` and the like. */
export type GlossaryEntry = Readonly<Record<string, string | undefined>>

interface Glossary {
  /** Loads the terms: they are long lists that few learners open. */
  jsonfile: () => Promise<readonly GlossaryEntry[]>
  name: TextKey
}

/** The glossaries of partners. The order of a list's languages is the one in which they are named. */
export const GlossaryRegistry: Readonly<Record<GlossaryKey, Glossary>> = {
  zdvGlossary: {
    jsonfile: async () => (await import('./terms/cleaning.json')).default,
    name: 'GLOSSARY_NAME_ZDV_CLEANING',
  },
  tarnhofGlossary: {
    jsonfile: async () => (await import('./terms/construction.json')).default,
    name: 'GLOSSARY_NAME_TARNHOF',
  },
  salvikGlossary: {
    jsonfile: async () => (await import('./terms/trade.json')).default,
    name: 'GLOSSARY_NAME_SALVIK',
  },
}
