import type { CourseSubtopic } from './topics/subtopic'

/** What there is to celebrate after a round, in this order. */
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

/**
 * Whether the outro follows the round, or else its result. A new league alone doesn't open it. An unlocked subtopic
 * decides in place of a badge, also when it isn't shown.
 */
export const hasOutro = (outcome: Outcome): boolean =>
  outcome.showTrainingReminder || (outcome.subtopic ? outcome.showSubtopicUnlocked : outcome.showBadgeUnlocked)

export interface OutroParameters extends Outcome {
  /** The round's result follows the first celebration; else, the last one asks whether to go on. */
  noLastScreen: boolean
  /** Tells one opening from the next. */
  timestamp: number
  continueSession: () => void
  endSession: () => void
  goToResultScreen: () => void
  /** After a lesson: opens it again. */
  returnToMultimediaSubtopic: (() => void) | null
}

/** The stages of an opening. */
export const stagesOf = (outro: OutroParameters): Stage[] => [
  ...(outro.showTrainingReminder ? [STAGE.TRAINING_REMINDER] : []),
  ...(outro.showLeaguePromotion ? [STAGE.LEAGUE_PROMOTION] : []),
  ...(outro.showBadgeUnlocked ? [STAGE.BADGE_UNLOCKED] : []),
  ...(outro.showSubtopicUnlocked ? [STAGE.SUBTOPIC_UNLOCKED] : []),
]

/** What the button of a stage leads to. */
export function stepAfter(outro: OutroParameters, stage: Stage): Stage | 'result' | 'end' {
  const next = stagesOf(outro).find((other) => other > stage)
  if (stage === STAGE.TRAINING_REMINDER) return next ?? 'result'
  if (outro.noLastScreen) return 'result'
  return next ?? 'end'
}
