import { monthKey } from '../src/basics/monthKey'
import type { Database } from './database/Database'

const MONTHS = 13
const PLAYERS = 15

interface Standing {
  name: string
  character: string
  score: number
}

/** By challenge and month; `info` by the players' ids. */
export type MonthlyChallenges = Record<string, Record<string, { info?: Record<string, Standing> }>>

/**
 * Adds the sample players with the fewest points to the challenges of this month and the next twelve, unless they have
 * players. In an empty one, a newcomer would be first without a point.
 */
export function fillComingMonths(database: Database, challenges: MonthlyChallenges = {}): void {
  const today = new Date(database.now())
  const months = Array.from({ length: MONTHS }, (_, offset) =>
    monthKey(new Date(today.getFullYear(), today.getMonth() + offset, 1).getTime()),
  )
  const writes = Object.entries(challenges).flatMap(([challenge, sample]) => {
    const standings = Object.values(sample).flatMap(({ info = {} }) => Object.entries(info))
    const players = standings.sort(([, one], [, other]) => one.score - other.score).slice(0, PLAYERS)
    const entries = Object.fromEntries(players.map(([id, data]) => [id, { data }]))
    const month = { ...entries, info: Object.fromEntries(players), count: players.length }
    return months.flatMap((key): [string, unknown][] => {
      const place = ['challengeLeagues', challenge, key]
      return database.read(place) === null ? [[place.join('/'), month]] : []
    })
  })
  if (writes.length > 0) database.commit(database.propose(writes))
}
