import { useEffect, useState } from 'react'

/** Each of the two counts takes about this long, whatever the score. */
const DURATION = 1500

/** Counts the points of a match into a total, and for a winner the same number once more as a bonus. */
export function useScoreCount(score: number, hasWon: boolean) {
  const [total, setTotal] = useState(0)
  const end = hasWon ? 2 * score : score
  useEffect(() => {
    if (total >= end) return
    const timer = setTimeout(setTotal, Math.floor(DURATION / score), total + 1)
    return () => clearTimeout(timer)
  }, [total, end, score])
  return {
    total,
    /** Still to be counted. */
    points: Math.max(score - total, 0),
    bonus: Math.min(end - total, end - score),
  }
}
