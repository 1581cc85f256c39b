import type { Localized } from '#/texts/localized'

interface Recorded {
  /** The address of a picture. */
  thumbnail?: string
  /** "default" is what is spoken; other keys are interface languages. */
  subtitlesPath: Localized
}

export interface SubtopicVideo extends Recorded {
  /** Storage paths by resolution, as "480p"; streams have "hls_" before it. */
  path: Readonly<Record<string, string>>
  videoSeconds?: number
}

export interface SubtopicAudio extends Recorded {
  path: { readonly default: string }
  audioSeconds?: number
}

export interface SubtopicArticle {
  /** Of an item with both, the text is shown. */
  content?: { id: string | number; text?: string; image?: string }[] | null
  description?: Localized | null
}

export interface LessonItem {
  /** Of `LESSON_EXERCISE_TYPES`. */
  type: string
  /** The id of a word. */
  word?: string | number
  question?: Localized
  answer?: Localized
  distractors?: Localized[]
}

export interface SubtopicExercise {
  title?: Localized
  description?: Localized
  /** The storage path of a picture. */
  thumbnail?: string
  content?: LessonItem[] | null
}
