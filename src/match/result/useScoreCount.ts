import { useEffect, useState } from 'react'

/** Each of the two counts takes this long, whatever the score and however slowly the device draws. */
const DURATION = 1500

/** Counts the points of a match into a total, and for a winner the same number once more as a bonus. */
export function useScoreCount(score: number, hasWon: boolean) {
  const [total, setTotal] = useState(0)
  const end = hasWon ? 2 * score : score
  useEffect(() => {
    if (!end) return
    const begin = Date.now()
    const timer = setInterval(() => {
      const counted = Math.min(Math.round(((Date.now() - begin) / DURATION) * score), end)
      setTotal(counted)
      if (counted === end) clearInterval(timer)
    }, DURATION / score)
    return () => clearInterval(timer)
  }, [end, score])
  return {
    total,
    /** Still to be counted. */
    points: Math.max(score - total, 0),
    bonus: Math.min(end - total, end - score),
  }
}
