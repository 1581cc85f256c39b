import type { Ref } from 'react'
import type { Logger } from '#/core/Logger'
import type { Navigation } from '#/core/navigationRef'
import type { UserModel } from '#/core/records/UserModel'
import type { WordModel } from '#/core/records/WordModel'

/** What a host calls on the exercise that it shows. */
export interface Exercise {
  /** Brings the card in from the right. */
  swipeCardIn(): void
}

/** What a host gives to every exercise. It mounts a fresh one for each word. */
export interface ExerciseProps {
  ref?: Ref<Exercise>
  word: WordModel
  /** The course: its language by the long name, as "English", and its title. */
  language?: string
  title?: string
  user?: UserModel
  colorPrimary: string
  logger: Logger
  /** Without it links open outside the app, and nothing can be reported to the makers of the course. */
  navigation?: Navigation
  hideMicro?: boolean
  /** Shows the word's transliteration, and asks for it where something is written. */
  useJapaneseTransliterations?: boolean

  /** The host takes the card away after the first answer: it is never turned. */
  noFlipping?: boolean
  /** How long the right option is shown after a wrong choice, in ms; the choice is reported after that. */
  timeoutWhenWrong?: number

  /** The word is solved. `revealed`: the learner had the solution shown. Reported once. */
  correctAnswerGiven?(revealed?: boolean): void
  /** One wrong attempt. None is reported after the word is solved. */
  wrongAnswerGiven?(): void
  /** The card has left the screen. */
  completed(): void
}

export interface ChoiceProps extends ExerciseProps {
  /** The word and some others, in the order in which they are shown. */
  possibleAnswers: readonly WordModel[]
}

/** For exercises that show once how they work. */
export interface HintProps {
  /** The hints that the learner has seen. The host may add to this very list. */
  hints: readonly string[]
  saveHintToDB(id: string): void
}
