import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { daysLeftOn } from '#/basics/daysLeftOn'
import { monthKey } from '#/basics/monthKey'
import { logger } from '#/core/Logger'
import type { UserModel } from '#/core/records/UserModel'
import { putFor, type Watcher } from '#/core/state/rootTask'
import { AsyncStorageService } from '#/storage/AsyncStorageService'

const SHOWN = 25
const MATCH_ID_LENGTH = 20

/**
 * Estimates the place of a user who isn't listed: the cloud doesn't sort the others. It never gets worse while the
 * score grows, nor better while it stays. 0 stands for no earlier place or score.
 */
export function _calculatePlaceInChallenge(
  lowestShown: number,
  participants: number,
  score: number,
  placeBefore = 0,
  scoreBefore = 0,
  random = Math.random,
): number {
  const middle = Math.max(SHOWN / participants, 0.5) * participants
  // Random only once, or the place would get worse with each look.
  if (!score && placeBefore) return Math.max(placeBefore, Math.floor(middle) + 1)
  if (!score) return Math.ceil(participants - random() * (participants - middle))
  const estimate = Math.round(((SHOWN + 1 - middle) / Math.log(2 * lowestShown)) * Math.log(2 * score) + middle)
  if (!placeBefore || !scoreBefore || score < scoreBefore) return estimate
  return score === scoreBefore ? Math.max(placeBefore, estimate) : Math.min(placeBefore, estimate)
}

async function loadStandings(cloud: FirebaseDatabaseService, user: UserModel, challengeKey: string, now: Date) {
  const id = user.getFirebaseId()
  const info = (await cloud.getChallengeLeagueInfo(now.getTime(), challengeKey)) ?? {}
  const standings = Object.entries(info)
    .map(([firebaseId, entry]) => ({ ...entry, firebaseId }))
    .sort((one, other) => other.score - one.score || one.timestamp - other.timestamp)
    .map((entry, index) => ({ ...entry, position: index + 1 }))
  const count = await cloud.getChallengeLeagueNumberOfParticipants(now.getTime(), challengeKey)
  const participants = count ?? standings.length
  const own = standings.find(({ firebaseId }) => firebaseId === id)
  if (own) return { standings, standingsOverview: { place: own.position, score: own.score, participants } }

  const storage = new AsyncStorageService()
  const [year, month] = [now.getFullYear(), now.getMonth()]
  const stored = await storage.getChallengePlaceInfo()
  const isNow = stored?.challengeKey === challengeKey && stored.month === month && (stored.year ?? year) === year
  const before = isNow && (stored.firebaseId ?? id) === id ? stored : undefined
  const score = (await cloud.getChallengeLeagueOwnScore(now.getTime(), challengeKey, id)) ?? 0
  const last = standings[SHOWN - 1]
  const place = last
    ? _calculatePlaceInChallenge(last.score, participants, score, before?.place, before?.score)
    : standings.length + 1
  await storage.setChallengePlaceInfo({ firebaseId: id, challengeKey, year, month, place, score })
  const entry = { score, firebaseId: id, name: user.getName(), character: user.getCharacter(), position: place }
  return { standings: [...standings, entry], standingsOverview: { place, score, participants } }
}

async function loadMatches(cloud: FirebaseDatabaseService, firebaseId: string, challengeKey: string, now: Date) {
  const month = monthKey(now.getTime())
  const records = await cloud.getChallengeLeagueGames(firebaseId, month, challengeKey)
  return Object.entries(records ?? {})
    .map(([key, match]) => ({
      ...match,
      homeUser: match.homeUser || 'JohnDoe',
      guestUser: match.guestUser || 'JohnDoe',
      homeScore: match.homeScore || -1,
      guestScore: match.guestScore || -1,
      userType: match.userType || 'noneInfo',
      matchId: key.slice(0, MATCH_ID_LENGTH),
    }))
    .sort((one, other) => other.score - one.score || other.homeScore - one.homeScore)
}

/** Brings what the challenge's screens show: the first 25, the user's place and matches, and the days that are left. */
export const watchMonthlyChallenge: Watcher = (listen) => {
  listen('LOAD_CHALLENGE_DATA', async ({ user, challengeKey }, api) => {
    const id = user.getFirebaseId()
    // An earlier answer may still be on its way, perhaps about another month.
    api.cancelActiveListeners()
    const putForUser = putFor(user, api)
    const put: typeof putForUser = (action) => void (api.signal.aborted || putForUser(action))
    put({ type: 'SET_CHALLENGE_DATA_LOADING_ASYNC', loading: true })
    // Without a connection the cloud answers only when there is one again: what needs no cloud comes first.
    const now = new Date()
    put({ type: 'SET_CHALLENGE_DATA_DAYS_LEFT_ASYNC', ...daysLeftOn(now) })
    try {
      if (!id) return
      const cloud = new FirebaseDatabaseService(user, logger)
      const [standings, matches] = [
        loadStandings(cloud, user, challengeKey, now),
        loadMatches(cloud, id, challengeKey, now),
      ]
      // They appear together: with a place, but no matches yet, the learner would have played none.
      await Promise.allSettled([standings, matches])
      put({ type: 'SET_CHALLENGE_DATA_STANDINGS_ASYNC', ...(await standings) })
      put({ type: 'SET_CHALLENGE_DATA_MATCHES_ASYNC', matches: await matches })
    } catch (error) {
      logger.logError(error)
    } finally {
      put({ type: 'SET_CHALLENGE_DATA_LOADING_ASYNC', loading: false })
    }
  })
}
