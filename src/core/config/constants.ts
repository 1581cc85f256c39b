import brand from '#/basics/brand.json'
import { I18N_FILES, RTL_LANGUAGES } from '#/texts/texts'
import type { RouteName } from '../routes'

const DAY = 86_400_000

export const FORKS = { QUORVO: 'quorvo', FELDOR: 't8feldor' } as const
export const FORK_NAMES = { QUORVO: brand.quorvo.name, BUSINESS: brand.t8feldor.name }

const databases = {
  DB_NAME_MAIN: 'DBTindrelV2',
  DB_NAME_USER: 'DBUser',
  DB_NAME_EVENTS: 'DBEvents',
  DB_NAME_DELETED_EVENTS: 'DBDeletedEvents',
  DB_NAME_COURSE_PACKAGES: 'DBCoursePackages',
  DB_NAME_TARGET_LANGUAGES: 'DBTindrelV3TargetLanguages',
  DB_NAME_TARGET_LANGUAGES_OLD: 'DBTindrelV2TargetLanguages',
  DB_NAME_TOPICS: 'DBQuorvoTopics',
  DB_NAME_SUBTOPICS: 'DBQuorvoSubtopics',
  DB_NAME_MILESTONES: 'DBMilestones',
  PACKAGE_TYPES: { WORDS: 'words', IMAGES: 'images', SOUNDS: 'sounds' } as const,

  TABLE_NAME_USER: 'User',
  TABLE_NAME_USER_LANGUAGES: 'UserLanguages',
  TABLE_NAME_USER_LANGUAGES_TOPICS: 'UserLanguagesTopics',
  TABLE_NAME_USER_PROGRESS: 'UserProgress',
  TABLE_NAME_USER_SPONSORS: 'UserSponsors',
  TABLE_NAME_WORDS: 'Words',
  TABLE_NAME_WORDS_VERSION: 'Version',
  TABLE_NAME_SESSIONS: 'Sessions',
  TABLE_NAME_SETTINGS: 'MoreSettings',
  TABLE_NAME_STATISTICS: 'Statistics',
  TABLE_NAME_HINTS: 'Hints',
  TABLE_NAME_LEAGUES: 'Leagues',
  TABLE_NAME_LEAGUES_COURSES: 'LeaguesCourses',
  TABLE_NAME_USER_CLUBS: 'UserClubs',
  TABLE_NAME_INVITATIONS: 'Invitations',
  TABLE_NAME_EVENTS: 'Events',
  TABLE_NAME_COURSES: 'Courses',
  TABLE_NAME_COURSE_PACKAGES: 'CoursePackages',
  TABLE_NAME_EVENTS_TO_DELETE: 'EventsToDelete',
  TABLE_NAME_MILESTONES: 'Milestones',
  TABLE_NAME_TOPICS: 'Topics',
  TABLE_NAME_SUBTOPICS: 'Subtopics',
  TABLE_NAME_CHALLENGE_LEAGUE: 'ChallengeLeague',
  TABLE_NAME_CHALLENGES: 'Challenges',
}

const learning = {
  SESSION_LENGTH: 10,
  /** By learning phase, 0 to 11. */
  SUCCESS_WAITING_TIME: [0, 0, 0, 0, 0, 1, 2, 5, 8, 15, 15, 15].map((days) => days * DAY),
  WAITING_PERIOD_NEW_WORDS: 3_600_000,
  MILLISECONDS_IN_DAY: DAY,
  NEW_WORD_SET_THRESHOLD_AVAILABLE_WORDS: [6, 15, 30, 100],
  NEW_WORD_SET_THRESHOLD_REPETITIONS: [0, 1, 2],
  NEW_WORDS_SOFT_LIMIT: 20,
  NEW_WORDS_HARD_LIMIT: 30,
}

const competition = {
  /** Best league first; the first entry is a ceiling above it. */
  LEAGUE_POINTS: [20_000_000, 5000, 2500, 1000, 500, 250, 100, 0],
  QUORVO_LEAGUE_SIZE: 100,
  MATCH_COUNT_FOR_CHALLENGE_LEAGUE: 20,
  CHALLENGE_LEAGUE_WINNERS_TO_SHOW: 3,
  CLUB_GAME_BADGE_STEPS: [5, 10, 30, 50, 100],
  CLUB_SCORE_BADGE_STEPS: [500, 1000, 2500, 5000, 10_000],
  SHOW_CHALLENGES_OVERVIEW_SCREEN: false as boolean,
  /** In seconds of a search: between them, the chance that a bot steps in rises from 0 to 1. */
  WAITTIME_FOR_MATCHMAKING: [3, 6],
  DUZUDUVER_TIMEOUT_WHEN_WRONG: 1000,
  MATCH_TYPES: { DEFAULT: 'default' } as const,
  STREAK_LENGTH: DAY,
  USER_STATUS: { OFFLINE: 0, IN_MATCH: 1, ONLINE: 2, IN_TRAINING: 3, IN_CHALLENGE: 4 } as const,
}

const texts = {
  /** In characters, of a message to the publisher: the cloud takes little more. */
  LONGEST_MESSAGE: 9000,
  USERNAME_REGEX: /[\s\u0085,;:.…·•?!’‐\-–„“»«‚‘›‹\\/()[\]]/g,
  TOPIC_IMAGES_REGEX: /[^a-zA-Z0-9]/g,
  FIREBASE_DB_IDENTIFIER_REGEX: /[^a-zA-Z0-9|_-]/g,
  DICTIONARY_LANGUAGE_REGEX: /[^a-zA-Z0-9|_]/g,
  I18N_FILES,
  RTL_LANGUAGES,
  MONTH_NAMES: [
    'GLOBAL__JANUARY',
    'GLOBAL__FEBRUARY',
    'GLOBAL__MARCH',
    'GLOBAL__APRIL',
    'GLOBAL__MAY',
    'GLOBAL__JUNE',
    'GLOBAL__JULY',
    'GLOBAL__AUGUST',
    'GLOBAL__SEPTEMBER',
    'GLOBAL__OCTOBER',
    'GLOBAL__NOVEMBER',
    'GLOBAL__DEZEMBER',
  ] as const,
  MILESTONE_UNFORMATABLE: 'milestone_unformatable',
}

const dictionary = {
  STANDARD_DICTIONARIES: ['Brenvo', 'Verbaro', 'Essential', 'Business', 'ChemnitzDeEn', 'Iate'],
  POSES: [
    '',
    'infinitive marker',
    'verb',
    'noun',
    'adjective',
    'adverb',
    'preposition',
    'determiner',
    'pronoun',
    'conjunction',
    'article',
    'number',
    'short form',
    'abbreviation',
    'name',
    'exclamation',
    'combining form',
    'suffix',
    'symbol',
  ],
  MAX_LANG_DICTIONARY: 3,
}

const network = {
  /** In ms, before the cloud is asked again for what all users share: apps stay in memory for days. */
  CONTENT_FRESH_FOR: 3 * 60 * 60_000,
  MAX_PARALLEL_DOWNLOADS: 3,
  PAUSE_BEFORE_RETRY_PARALLEL_DOWNLOADS: 1000,
  MAX_RETRIES_PARALLEL_DOWNLOADS: 3,
  MAX_RETRIES: 3,
  PAUSE_BEFORE_RETRY: 2500,
}

/** Raised with a release. */
const release = {
  VERSION_NUMBER: 40004004,

  // Seed data older than this on a device is replaced by the seed of the app.
  MIN_TARGET_LANGUAGES: 1605682040223,
  MIN_LANGUAGE_TRNSLATIONS: 1004,
  MIN_TITLE_TRNSLATIONS: 1079,
  MIN_COURSES_TRNSLATIONS: 1231,
  MIN_LOCALES: 1009,
  MIN_LOCALES_TRANSLATIONS: 1009,
  MIN_SPONSORS_VERSION: 4668,
  MIN_TOPICS: 1079,
  MIN_NOTIFICATIONS: 1000,
  MIN_TERMS_AND_CONDITIONS: 1001,
  MIN_PRIVACY_POLICY: 1000,
}

const navigation = {
  DONT_SHOW_POPUP_ROUTES: ['MatchV2', 'Training'] satisfies RouteName[] as readonly RouteName[],
  MATCH_STACK_ROUTES: [
    'DuzuDuverOverview',
    'AddCourseDuzuDuver',
    'MatchFriendsList',
    'MatchFriendsUserProfile',
    'ChallengeOverview',
    'ChallengeLeagueStandings',
    'ChallengeLeagueGames',
    'ChallengeLeagueHallOfFame',
    'MatchV2',
    'MatchPushInviteSettings',
    'OpponentsProfile',
    'NavigateablePopupCenterMatch',
    'NavigateablePopupBottomMatch',
    'SettingsPopupBottomMatch',
  ] satisfies RouteName[] as readonly RouteName[],
}

export const constants = {
  ...databases,
  ...learning,
  ...competition,
  ...texts,
  ...dictionary,
  ...network,
  ...release,
  ...navigation,
  MIN_URGENT_SYNC_VERSION: 2,
  /** Scores at which a learner is asked for a rating in the store. */
  APP_REVIEW_STAGES: [100, 500, 1000],
  PROVIDER: {
    FACEBOOK: 'Facebook',
    MAIL: 'Mail',
    PHONE: 'Phone',
    GOOGLE: 'Google',
    APPLE: 'Apple',
    ANONYMOUS: 'Anonymous',
  } as const,
  DEFAULT_VIDEO_RESOLUTION: '480p',
  SUBTITLES_STREAMING: { INITIAL_WORDS_DISPLAYED: 130, LOADING_INTERVAL_MS: 500, LOADING_STEPS_WORDS: 50 },
  SCREEN_SIZES: { TINY: 'tinyScreen', SMALL: 'smallScreen', MEDIUM: 'mediumScreen', BIG: 'bigScreen' } as const,
}
