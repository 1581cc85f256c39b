import type { SponsorModel } from '#/core/records/SponsorModel'

/** Which of a sponsor's logos each place in the app shows. */
const pictures = {
  LOADING: 'loading',
  MORE: 'more',
  TICKER: 'ticker',
  FRIENDS: 'ranking',
  COURSES: 'more',
  SETTINGS: 'more',
  GLOSSARY: 'more',
  CHALLENGES: 'ranking',
  CHALLENGE_LEAGUE_STANDINGS: 'ranking',
  CLUB_BADGES: 'ranking',
  CLUB_DETAILS: 'ranking',
  CLUB_LEAGUE: 'ranking',
  CLUB_MEMBERS: 'ranking',
  CREATE_CLUB: 'ranking',
  INVITE_TO_CLUB: 'ranking',
  JOIN_CLUB: 'ranking',
  USER_DETAILS: 'ranking',
  LEAGUE: 'ranking',
  MATCH: 'ranking',
  LIVE_READY: 'ranking',
  BOTMATCH: 'ranking',
  LANGUAGE_SELECTION: 'more',
  WEBVIEW: 'more',
  MATCH_CENTER: 'more',
  PLAYER_PROFILE: 'more',
  RANKING: 'ranking',
  TRAINING: 'loading',
  ME: 'ranking',
  FRIENDS_LIST: 'general',
  HEADER: 'general',
} as const

export type AdSpace = keyof typeof pictures

export const AD_SPACES = Object.fromEntries(Object.keys(pictures).map((name) => [name, name])) as {
  readonly [Name in AdSpace]: Name
}

const special = {
  general: () => '',
  loading: (sponsor: SponsorModel) => sponsor.getImgPathLoading(),
  more: (sponsor: SponsorModel) => sponsor.getImgPathMore(),
  ranking: (sponsor: SponsorModel) => sponsor.getImgPathRanking(),
  ticker: (sponsor: SponsorModel) => sponsor.getImgPathTicker(),
}

/** The storage path of the logo; '' when the sponsor has none. */
export const logoOf = (sponsor: SponsorModel, adSpace?: AdSpace): string =>
  (adSpace && special[pictures[adSpace]](sponsor)) || sponsor.getImgPath() || ''
