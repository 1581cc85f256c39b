import { getLevelByScore } from '#/match/opponents'

const HOLD_MS = 10_000

/** Whether the bot knows its next word. With a lead it waits for a learner who is still thinking. */
export function botMove(userScore: number, lead: number, sinceLastMove: number): boolean {
  const luck = Math.random() * getLevelByScore(userScore)
  if (lead >= 2 && sinceLastMove < HOLD_MS) return false
  return luck > 0.3
}
