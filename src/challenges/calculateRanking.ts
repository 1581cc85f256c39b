/**
 * Estimates the learner's place, since the cloud tells only the five best participants and the last one: from the points
 * of the fifth, and from what this learner had before the last points. It is never one of the first five.
 */
export function calculateRanking(
  fifthPoints: number,
  participants: number,
  points: number,
  previousPlace = 0,
  previousPoints = 0,
): number {
  const share = Math.max(5 / participants, 0.5)
  const middle = share * participants
  const within = (place: number) => Math.min(Math.max(place, 6), Math.max(participants, 1))
  if (points === 0) {
    const place = Math.ceil(participants - Math.random() * (1 - share) * participants)
    return within(Math.max(previousPlace, place))
  }
  const scale = fifthPoints > 0 ? (6 - middle) / Math.log(2 * fifthPoints) : 0
  const place = Math.round(scale * Math.log(2 * points) + middle)
  if (previousPoints && points === previousPoints) return within(Math.max(previousPlace, place))
  // More points lead upwards, if only by one place.
  if (previousPoints && points > previousPoints && previousPlace && previousPlace <= place)
    return within(previousPlace - 1)
  return within(place)
}
