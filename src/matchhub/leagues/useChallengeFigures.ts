import { useSelector } from 'react-redux'
import type { AppState } from '#/core/state/stateContainer'

/** The learner's matches, place and points in the month's challenge; a dash for each until the cloud has answered. */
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
