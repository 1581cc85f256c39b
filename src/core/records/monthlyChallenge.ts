/** A row in a table of players. */
export interface LeaguePlayer {
  firebaseId: string
  name: string
  character: string
  score: number
  /** From 1. */
  position: number
}

/** A match that counts for the month's challenge. */
export interface ChallengeGame {
  matchId: string
}
