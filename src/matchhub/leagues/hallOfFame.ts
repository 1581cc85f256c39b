import type { HallOfFame } from '#/backend/areas/challengeLeagues'
import { entryLike } from '#/core/untrusted'

const nobody = { name: '', character: '', score: 0 }

export interface Winner {
  firebaseId: string
  name: string
  character: string
  score: number
}

/** The players of each month from the best on, and the newest month first. */
export const readHallOfFame = (months: HallOfFame | null) =>
  Object.entries(months ?? {})
    .map(([yearAndMonth, entries]) => ({
      yearAndMonth,
      winners: Object.entries(entries)
        .map(([firebaseId, { data }]): Winner => ({ ...entryLike(nobody, data), firebaseId }))
        .sort((one, other) => other.score - one.score),
    }))
    .sort((one, other) => (one.yearAndMonth < other.yearAndMonth ? 1 : -1))
