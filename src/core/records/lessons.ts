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

/** The types of lesson items that ask for a word. Trainings have exercises of the same names. */
export const LESSON_WORD_TYPES = [
  'INTRODUCTION',
  'MC_WORD_CHOOSE_IMAGE',
  'MC_IMAGE_CHOOSE_WORD',
  'MC_AUDIO_CHOOSE_IMAGE',
  'MC_IMAGE_CHOOSE_AUDIO',
  'MC_AUDIO_CHOOSE_WORD',
  'DRAG_AND_DROP',
  'TRANSLATION_AUDIO',
  'TRANSLATION_IMAGE_AUDIO',
  'TRANSLATION_IMAGE',
  'TRANSLATION_SENTENCE',
  'DRAG_N_DROP_WORD_PARTS',
  'DRAG_N_DROP_WORD_PARTS_TRANSLATION',
  'MC_TRANSLATION_CHOOSE_WORD',
  'MC_WORD_CHOOSE_TRANSLATION',
  'WRITE_WORD',
] as const
export type LessonWordType = (typeof LESSON_WORD_TYPES)[number]

/** All types of lesson items: those, and questions without a word. */
export const LESSON_EXERCISE_TYPES = Object.fromEntries(
  [...LESSON_WORD_TYPES, 'MC_QUESTION_CHOOSE_ANSWER' as const].map((name) => [name, name]),
)

export interface LessonItem {
  /** Of `LESSON_EXERCISE_TYPES`, or of those of a newer app. */
  type: string
  /** The id of a word. */
  word?: string | number
  question?: Localized
  answer?: Localized
  distractors?: Localized[]
}

/** Whether this app can ask an item: its word may be gone from the course, and newer apps have further types. */
export const canBeAsked = ({ type, word, question, distractors }: LessonItem, wordIds: ReadonlySet<number>): boolean =>
  word
    ? wordIds.has(Number(word))
    : Boolean(question) && Object.hasOwn(LESSON_EXERCISE_TYPES, type) && (distractors?.length ?? 0) >= 3

export interface SubtopicExercise {
  title?: Localized
  description?: Localized
  /** The storage path of a picture. */
  thumbnail?: string
  content?: LessonItem[] | null
}
