import { monthKey } from '../src/basics/monthKey'
import type { MonthlyChallenges } from './comingMonths'
import type { Database } from './database/Database'
import { parsePath, toJson } from './database/Tree'

const WINNERS = 6

/** Writes the best players of each finished month into the hall of fame, unless somebody has done so. */
export function writeHallOfFame(database: Database): void {
  const thisMonth = monthKey(database.now())
  const challenges = toJson(database.read(parsePath('challengeLeagues'))) as MonthlyChallenges | null
  const writes = Object.entries(challenges ?? {}).flatMap(([challenge, months]) =>
    Object.entries(months).flatMap(([month, { info = {} }]): [string, unknown][] => {
      const place = `hallOfFame/${challenge}/${month}`
      if (month >= thisMonth || toJson(database.read(parsePath(place)))) return []
      const players = Object.entries(info).filter(([, { score }]) => score > 0)
      players.sort(([, one], [, other]) => other.score - one.score)
      const winners = players.slice(0, WINNERS)
      const entries = winners.map(([id, { name, character, score }]) => [id, { data: { name, character, score } }])
      return entries.length > 0 ? [[place, Object.fromEntries(entries)]] : []
    }),
  )
  if (writes.length > 0) database.commit(database.propose(writes))
}
