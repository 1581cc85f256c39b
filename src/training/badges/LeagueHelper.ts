import { AppConfig } from '#/core/AppConfig'
import { type TextKey, t } from '#/texts/texts'

const names: readonly TextKey[] = [
  'LEAGUE_NAME__FIRST',
  'LEAGUE_NAME__SECOND',
  'LEAGUE_NAME__THIRD',
  'LEAGUE_NAME__FOURTH',
  'LEAGUE_NAME__FIFTH',
  'LEAGUE_NAME__SIXTH',
]

export const LeagueHelper = {
  /** The league of a total score. */
  getLeagueStringByScore(score: number): string {
    const bounds = AppConfig.LEAGUE_POINTS.slice(1, 1 + names.length)
    return t(names[bounds.findIndex((bound) => score >= bound)] ?? 'LEAGUE_NAME__SEVENTH')
  },
}
