import type { ChallengeParticipant } from '#/backend/areas/challenges'
import type { ChallengePostRecord, ChallengeRecord } from '#/core/records/challenges'
import { localized } from '#/texts/localized'

/** Released posts, the newest first. */
export const releasedPosts = ({ posts }: ChallengeRecord, now = Date.now()): ChallengePostRecord[] =>
  Object.entries(posts ?? {})
    .map(([id, post]) => ({ ...post, id }))
    .filter(({ releaseDate }) => releaseDate < now)
    .sort((one, other) => other.releaseDate - one.releaseDate)

interface PlacedDivision {
  place: number
  key: string
  name: string
  points: number
}

export const rankDivisions = ({ divisions }: ChallengeRecord): PlacedDivision[] =>
  Object.entries(divisions?.list ?? {})
    .map(([key, { name, points = 0 }]) => ({ key, name: localized(name), points }))
    .sort((one, other) => other.points - one.points)
    .map((division, index) => ({ place: index + 1, ...division }))

const BEST = 5

/** The best divisions, with the learner's own in place of the last of these if it isn't among them. */
export function bestDivisions(divisions: readonly PlacedDivision[], own: string): PlacedDivision[] {
  const best = divisions.slice(0, BEST)
  const ownDivision = divisions.find(({ key }) => key === own)
  if (ownDivision && ownDivision.place > BEST) best[BEST - 1] = ownDivision
  return best
}

export interface Participant extends ChallengeParticipant {
  id: string
}

export const rankParticipants = (participants: Record<string, ChallengeParticipant> | null): Participant[] =>
  Object.entries(participants ?? {})
    .map(([id, participant]) => ({ id, ...participant }))
    .sort((one, other) => other.points - one.points)

/** Whether the table already shows the last participant, whom the cloud sends without an id. */
export const isListed = (
  best: readonly Participant[],
  own: ChallengeParticipant,
  { name, points }: ChallengeParticipant,
) => best.length < BEST || [...best, own].some((listed) => listed.name === name && listed.points === points)

/** How many of the others the learner has left behind, in percent. */
export const betterThan = (place: number, participants: number): number =>
  place === 1 ? 100 : participants > 0 ? (100 * (participants - place)) / participants : 0
