interface Level {
  /** What the user has of it. */
  points: number
  length: number
}

/** Every rank of a course from the first on. The top one is reached with all points and repeats the rank below it. */
export function badgeLevels(rankingValues: readonly number[], currRank: number, gainedPoints: number): Level[] {
  const thresholds = [...rankingValues].reverse()
  return thresholds.map((_, index) => {
    const [lower, upper] = thresholds.slice(Math.min(index, thresholds.length - 2))
    const length = Math.max(0, upper - lower)
    if (index + 1 > currRank) return { points: 0, length }
    const isFull = index + 1 < currRank || currRank === thresholds.length
    return { points: isFull ? length : gainedPoints - lower, length }
  })
}
