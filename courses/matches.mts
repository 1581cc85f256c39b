import { event } from './feed.mts'

const KINDS = { match: 9 }
const BUTTONS = { matchResult: 9, rematch: 10 }
const [LOST, WON] = [2, 3]
const MINUTE = 60_000

export interface Player {
  id: string
  name: string
  character: string
}

interface Score {
  home: number
  guest: number
}

/** A match that was played to the end. */
export interface Played {
  /** Of 20 characters, like all ids of the cloud. */
  id: string
  time: number
  home: Player
  guest: Player
  score: Score
}

type Side = 'home' | 'guest'
const other = (side: Side): Side => (side === 'home' ? 'guest' : 'home')
export const sideOf = ({ home }: Played, player: string): Side => (home.id === player ? 'home' : 'guest')
const resultOf = ({ score }: Played, side: Side) => (score[side] > score[other(side)] ? WON : LOST)
/** Doubled for a win. */
export const pointsOf = (match: Played, side: Side) =>
  resultOf(match, side) === WON ? 2 * match.score[side] : match.score[side]

/** What both devices have left of it. */
export function makeRecord(match: Played) {
  const begin = match.time - 3 * MINUTE
  const makeSide = (side: Side) => ({
    ...{ userID: match[side].id, userName: match[side].name, userCharacter: match[side].character },
    ...{ sponsorId: Number(match[side].character.split('-')[0]), language: 'Deutsch', title: 'Beginner' },
    ...{ score: match.score[side], correctAnswers: match.score[side], errors: 2, result: resultOf(match, side) },
    ...{ pointsToCollect: pointsOf(match, side), collectedPoints: true, ready: true, userDeviceStartTime: begin },
    ...{ emojiName: 'smiley', fitness: 0, userScore: 0, userState: 0, userRejoinState: 0 },
    skills: { gainedPoints: 120, totalPoints: 450 },
  })
  return {
    ping: { homeUser: match.time, guestUser: match.time },
    match: {
      ...{ homeUser: makeSide('home'), guestUser: makeSide('guest'), serverStartTime: begin },
      ...{ eventPairKey: pairKeyOf(match), version: 2 },
    },
  }
}

/** What a player's history keeps of it. */
export function makeHistoryEntry(match: Played, side: Side) {
  const { id, name, character } = match[other(side)]
  return {
    opponent: { userID: id, userName: name, userCharacter: character },
    ...{ result: resultOf(match, side), userType: `${side}User` },
    ...{ score: `${match.score.home}:${match.score.guest}`, time: match.time },
  }
}

/** What counts in the month's challenge. */
export const makeChallengeEntry = (match: Played, side: Side) => ({
  ...{ homeUserId: match.home.id, homeUser: match.home.name, homeUserCharacter: match.home.character },
  ...{ guestUserId: match.guest.id, guestUser: match.guest.name, guestUserCharacter: match.guest.character },
  ...{ homeScore: match.score.home, guestScore: match.score.guest },
  ...{ score: pointsOf(match, side), userType: `${side}User` },
})

/** What a player finds in the friend's profile. */
export function makeFriendsEvent(match: Played, side: Side) {
  const { home, guest, score, time } = match
  const friend = match[other(side)]
  const shown = {
    ...{ matchID: match.id, homeScore: score.home, guestScore: score.guest, ownScoreWithBonus: pointsOf(match, side) },
    ...{ homeUser: home.name, homeUserId: home.id, homeSticker: '', homeEmojiName: 'smiley' },
    ...{ guestUser: guest.name, guestUserId: guest.id, guestSticker: '', guestEmojiName: 'smiley' },
    ...{ opponentId: friend.id, opponentCharacter: friend.character },
  }
  const rematch = {
    ...{ userID: friend.id, userName: friend.name, userCharacter: friend.character },
    ...{ userResult: resultOf(match, side), userScore: score[other(side)], userFitness: 0, userSkills: '' },
  }
  const stored = event(KINDS.match, time, {
    FirebaseId: friend.id,
    EventValues: [friend.name],
    EventOptions: [{ mode: '16' }],
    InsideTriggerValues: [{ id: BUTTONS.matchResult, value: shown }],
    OutsideTriggerValues: [{ id: BUTTONS.rematch, value: rematch }],
    PairKey: pairKeyOf(match),
  })
  return { timestamp: time, event: stored }
}

const pairKeyOf = ({ id }: Played) => id.replace('Sample', 'Played')
