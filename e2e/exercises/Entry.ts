import type { ComponentType } from 'react'

/** One exercise on the test page. */
export interface Entry {
  // biome-ignore lint/suspicious/noExplicitAny: exercises differ in what they take beside the common properties
  load(): Promise<ComponentType<any>>
  /** What this type gets beside what all get (`possibleAnswers`, `hints` and `saveHintToDB` among them). */
  props?: object
}

/** By the number that trainings give the type, or by a name where it has none. */
export type Entries = Record<string, Entry>
