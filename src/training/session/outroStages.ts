import type { CourseSubtopic } from '../topics/subtopic'

/** What the outro shows after a round, in this order: a prompt for reminders, and celebrations. */
export const STAGE = { TRAINING_REMINDER: 1, LEAGUE_PROMOTION: 2, BADGE_UNLOCKED: 3, SUBTOPIC_UNLOCKED: 4 } as const
export type Stage = (typeof STAGE)[keyof typeof STAGE]

/** What a round has brought. */
export interface Outcome {
  showTrainingReminder: boolean
  showLeaguePromotion: boolean
  /** The name of the league that was reached. */
  leagueToPromote: string
  showBadgeUnlocked: boolean
  badgeRank: number
  showSubtopicUnlocked: boolean
  /** The one that was unlocked, also when it isn't shown. */
  subtopic?: CourseSubtopic
}

export const noOutcome: Outcome = {
  showTrainingReminder: false,
  showLeaguePromotion: false,
  leagueToPromote: '',
  showBadgeUnlocked: false,
  badgeRank: 0,
  showSubtopicUnlocked: false,
}

const flags = {
  [STAGE.TRAINING_REMINDER]: 'showTrainingReminder',
  [STAGE.LEAGUE_PROMOTION]: 'showLeaguePromotion',
  [STAGE.BADGE_UNLOCKED]: 'showBadgeUnlocked',
  [STAGE.SUBTOPIC_UNLOCKED]: 'showSubtopicUnlocked',
} satisfies Record<Stage, keyof Outcome>

export const stagesOf = (outcome: Outcome): Stage[] => Object.values(STAGE).filter((stage) => outcome[flags[stage]])

/**
 * Whether the outro follows the round, or else its result. A new league alone doesn't open the outro. With an unlocked
 * subtopic, a badge doesn't either: the outro opens if the subtopic is shown.
 */
export const hasOutro = (outcome: Outcome): boolean =>
  outcome.showTrainingReminder || (outcome.subtopic ? outcome.showSubtopicUnlocked : outcome.showBadgeUnlocked)

export interface OutroParameters extends Outcome {
  /** The round's result follows the first celebration, and the others are left out. Else, the last one asks whether to go on. */
  noLastScreen: boolean
  /** Tells one opening from the next. */
  timestamp: number
  continueSession: () => void
  endSession: () => void
  goToResultScreen: () => void
  /** After a lesson: opens it again. */
  returnToMultimediaSubtopic: (() => void) | null
}

/** What the button of a stage leads to. 'end': it is the last stage, which asks whether to go on. */
export function stepAfter(outro: OutroParameters, stage: Stage): Stage | 'result' | 'end' {
  const next = stagesOf(outro).find((other) => other > stage)
  if (stage === STAGE.TRAINING_REMINDER) return next ?? 'result'
  if (outro.noLastScreen) return 'result'
  return next ?? 'end'
}
