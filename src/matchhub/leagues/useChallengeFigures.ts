import { useSelector } from 'react-redux'
import type { AppState } from '#/core/state/stateContainer'

/** What the month's challenge has brought the learner. A dash stands for what only the cloud knows, until it has told. */
export function useChallengeFigures() {
  const { matches, standings, standingsOverview } = useSelector((state: AppState) => state.challenge)
  // The learner is always among those that were loaded.
  const isKnown = standings.length > 0
  const known = (figure: number) => (isKnown ? figure : '–')
  return {
    isKnown,
    matchCount: known(matches.length),
    place: known(standingsOverview.place),
    points: known(standingsOverview.score),
  }
}
