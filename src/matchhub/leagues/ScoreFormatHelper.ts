/** Decimal digits before the point, and the unit, by the number of digits of a rounded score. */
const FORMS: Record<number, { whole: number; unit: string }> = {
  5: { whole: 2, unit: 'k' },
  6: { whole: 3, unit: 'k' },
  7: { whole: 1, unit: 'm' },
  8: { whole: 2, unit: 'm' },
  9: { whole: 3, unit: 'm' },
}
const KEPT = 3
const LONGEST_IN_FULL = 4
const LONGEST_ROUNDED = 8

const digitsOf = (score: number) => String(score).length

/** Points for narrow columns: three digits and a unit tell enough of a large score. */
export const ScoreFormatHelper = {
  /** 9999, 23.5k, 2.35m */
  getFormatedScoreText(score: number): string {
    if (digitsOf(score) <= LONGEST_IN_FULL) return String(score)
    const roundScore = ScoreFormatHelper.getRoundScore(score)
    return ScoreFormatHelper.getDecimaledScore(roundScore, ScoreFormatHelper.getZeroCuttedScore(roundScore))
  },

  /** To the digits that are shown. */
  getRoundScore(score: number): number {
    const digits = digitsOf(score)
    if (digits > LONGEST_ROUNDED) return score
    const step = 10 ** (digits - KEPT)
    return Math.round(score / step) * step
  },

  getZeroCuttedScore: (roundScore: number): string => String(roundScore).slice(0, KEPT),

  getDecimaledScore(roundScore: number, zeroCuttedScore: string): string {
    const form = FORMS[digitsOf(roundScore)]
    if (!form) return zeroCuttedScore
    const { whole, unit } = form
    const number = whole < KEPT ? ScoreFormatHelper.replaceBetween(zeroCuttedScore, whole, whole, '.') : zeroCuttedScore
    return number + unit
  },

  replaceBetween: (text: string, start: number, end: number, insertion: string): string =>
    text.slice(0, start) + insertion + text.slice(end),
}
