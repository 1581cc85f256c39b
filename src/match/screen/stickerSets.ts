import { GameConstants } from '#/core/GameConstants'

const { ALL_STICKER_CATEGORYS: sets } = GameConstants

interface StickerReward {
  /** From so many friends on. */
  friends: number
  set: keyof typeof sets
  /** What announces the set. */
  cover?: number
}

const rewards: StickerReward[] = [
  { friends: 0, set: 'rufo' },
  {
    friends: GameConstants.FIRST_FRIENDS_STICKER_SET_AT,
    set: 'rino',
    cover: require('../../../assets/img/sticker/stickerCovers/rino8.png'),
  },
  {
    friends: GameConstants.SECOND_FRIENDS_STICKER_SET_AT,
    set: 'cat',
    cover: require('../../../assets/img/sticker/stickerCovers/cat14.png'),
  },
  {
    friends: GameConstants.THIRD_FRIENDS_STICKER_SET_AT,
    set: 'devil',
    cover: require('../../../assets/img/sticker/stickerCovers/devil14.png'),
  },
  {
    friends: GameConstants.FOURTH_FRIENDS_STICKER_SET_AT,
    set: 'panda',
    cover: require('../../../assets/img/sticker/stickerCovers/panda9.png'),
  },
]

/** The numbers of friends that bring another set. */
export const stickerSteps = rewards.slice(1).map(({ friends }) => friends)

const reachedWith = (friendCount: number) => rewards.filter(({ friends }) => friends <= friendCount)

/** The sets that a user with so many friends can send from, in the order of the board. */
export const unlockedStickerCategorys = (friendCount: number) =>
  Object.fromEntries(reachedWith(friendCount).map(({ set }) => [set, sets[set]]))

/** The number of friends that the latest set was for. */
export const stickerFriendsOf = (friendCount: number): number => reachedWith(friendCount).at(-1)?.friends ?? 0

export const latestStickerCover = (friendCount: number) => reachedWith(friendCount).at(-1)?.cover
