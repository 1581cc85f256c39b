import type { Screens } from '#/core/routes'
import type { MatchCenterParameters } from './center/stages'

declare module '#/core/routes' {
  interface ScreenParameters {
    DuzuDuverOverview: undefined
    MatchCenter: MatchCenterParameters | undefined
    MatchInvitePopup: undefined
    MonthlyChallengeOverview: undefined
    ChallengeLeagueStandings: undefined
    ChallengeLeagueGames: undefined
    ChallengeLeagueHallOfFame: undefined
    QuorvoLeague: undefined
  }
}

export const matchHubScreens = {
  DuzuDuverOverview: () => import('./DuzuDuverOverview').then((module) => module.DuzuDuverOverview),
  MatchCenter: () => import('./center/MatchCenter').then((module) => module.MatchCenter),
  MatchInvitePopup: () => import('./MatchInvitePopup').then((module) => module.MatchInvitePopup),
  MonthlyChallengeOverview: () =>
    import('./leagues/MonthlyChallengeOverview').then((module) => module.MonthlyChallengeOverview),
  ChallengeLeagueStandings: () =>
    import('./leagues/ChallengeLeagueStandings').then((module) => module.ChallengeLeagueStandings),
  ChallengeLeagueGames: () => import('./leagues/ChallengeLeagueGames').then((module) => module.ChallengeLeagueGames),
  ChallengeLeagueHallOfFame: () =>
    import('./leagues/ChallengeLeagueHallOfFame').then((module) => module.ChallengeLeagueHallOfFame),
  QuorvoLeague: () => import('./leagues/QuorvoLeague').then((module) => module.QuorvoLeague),
} satisfies Screens
