import { AppConfig } from '#/core/AppConfig'
import type { LeaguePlayer } from '#/core/records/monthlyChallenge'
import { partLike } from '#/core/untrusted'
import { ScreenMetrics } from '#/ui/ScreenMetrics'

export const ROW_HEIGHT = 102
const MOST_SHOWN = 100
const ROWS_ABOVE_OWN = 2

const anybody = { name: '', character: '', score: 0 }

/**
 * The table of a league's members, who come from the lowest score to the highest: the first hundred, and the user
 * wherever they stand. Undefined while the user isn't among them.
 */
export function rankPlayers(members: [string, unknown][], myId: string): LeaguePlayer[] | undefined {
  const players = members
    .map(([firebaseId, stored]) => [firebaseId, partLike(anybody, stored)] as const)
    .filter(([, { name, character, score }]) => name && character && typeof score === 'number')
    .reverse()
    .map(([firebaseId, member], index) => ({ ...member, firebaseId, position: index + 1 }) as LeaguePlayer)
  const own = players.find(({ firebaseId }) => firebaseId === myId)
  if (!own) return undefined
  const shown = players.slice(0, MOST_SHOWN)
  return own.position > MOST_SHOWN ? [...shown, own] : shown
}

/** The total score that leads into the next league; in the best one, the ceiling above it. */
export const findNextLeague = (score: number): number | undefined =>
  AppConfig.LEAGUE_POINTS.findLast((points) => points > score)

/** Puts a row third from the top, unless the list ends before that. */
export function calculateYScroll(index: number, count: number): number {
  const end = ROW_HEIGHT * count - 78 * ScreenMetrics.SafeAreaWithHeaderAndTabs.vh
  return Math.max(0, Math.min(end, ROW_HEIGHT * (index - ROWS_ABOVE_OWN)))
}

export const calculateMyYScroll = (rows: LeaguePlayer[], myId: string): number =>
  calculateYScroll(
    rows.findIndex(({ firebaseId }) => firebaseId === myId),
    rows.length,
  )
