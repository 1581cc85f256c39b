const side = (userName: string) => ({
  userName,
  score: 0,
  errors: 0,
  correctAnswers: 0,
  userCharacter: 0,
  userState: -1,
  skills: { gainedPoints: 0, totalPoints: 0 },
  userScore: 0,
  fitness: 0,
})

const stickers = (name: string, first: number, last: number, coverSticker: number) => ({
  name,
  stickerNumbers: Array.from({ length: last - first + 1 }, (_, index) => first + index),
  coverSticker,
})

/** The user id of generated opponents. */
export const BOT_ID = '0'

// Seconds.
const READY_PHASE_LENGTH = 5
const HALF_LENGTH = 45
const HALF_TIME_LENGTH = 10

/** The rules of live matches. Several values are stored in matches, which devices of any version share. */
export const GameConstants = {
  MATCH_VERSION: 2,
  PLAYER_TYPE: { HOME_USER: 'homeUser', GUEST_USER: 'guestUser' },
  STATE: {
    LOADING: 0,
    OPEN: 1,
    DECLINED: 1.5,
    DECLINED_IN_GAME: 1.6,
    JOINED: 2,
    PLAYING: 3,
    FIRST_HALF: 4,
    HALF_TIME: 5,
    SECOND_HALF: 6,
    FINISHED: 7,
    CLOSED: 8,
  },
  RESULTS: { NOT_STARTED: 0, NO_RESULT: 1, LOST: 2, WON: 3, LEFT: 4, TIE: 5 },
  /** Stands for a match until its record has loaded. */
  ASYNC_RACE_MATCH: {
    homeUser: side('Player 1'),
    guestUser: side('Player 2'),
    gameState: -1,
    inviteTime: 0,
  },
  HALF_LENGTH,
  HALF_TIME_LENGTH,
  READY_PHASE_LENGTH,
  MATCH_REFRESH_TIMER_MS: 300,
  MATCH_V2_BOT_ERROR_THRESHOLD: 0.4,
  MS_TIME_TO_END_FIRST_HALF: (READY_PHASE_LENGTH + HALF_LENGTH) * 1000,
  MS_TIME_TO_END_HALF_TIME: (READY_PHASE_LENGTH + HALF_LENGTH + HALF_TIME_LENGTH) * 1000,
  MS_TIME_TO_END_MATCH: (READY_PHASE_LENGTH + 2 * HALF_LENGTH + HALF_TIME_LENGTH) * 1000,
  INVITE_TYPES: { NOW_READY: 'NOW_READY', INVITES: 'INVITES' },
  ALL_STICKER_CATEGORYS: {
    rufo: stickers('rufo', 1, 22, 1),
    rino: stickers('rino', 84, 101, 92),
    cat: stickers('cat', 129, 146, 142),
    devil: stickers('devil', 35, 52, 42),
    panda: stickers('panda', 112, 128, 120),
  },
  // Friends needed for the sticker sets after the first.
  FIRST_FRIENDS_STICKER_SET_AT: 3,
  SECOND_FRIENDS_STICKER_SET_AT: 6,
  THIRD_FRIENDS_STICKER_SET_AT: 9,
  FOURTH_FRIENDS_STICKER_SET_AT: 15,
} as const

export type PlayerType = (typeof GameConstants.PLAYER_TYPE)[keyof typeof GameConstants.PLAYER_TYPE]
export type InviteType = (typeof GameConstants.INVITE_TYPES)[keyof typeof GameConstants.INVITE_TYPES]
