import { useRef, useState } from 'react'
import type { ChallengeParticipant } from '#/backend/areas/challenges'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { Navigation } from '#/core/navigationRef'
import type { ChallengeRecord, UserChallenge } from '#/core/records/challenges'
import { loadChallengesData } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { showFailure } from '#/ui/popups/showFailure'
import { useOnce } from '#/ui/useOnce'
import type { OnPostLinkPressed } from './ChallengePost'
import { calculateRanking } from './calculateRanking'
import { openPost, type PostContext } from './openPost'
import { isListed, type Participant, rankParticipants } from './standings'

export interface Standing {
  /** The key of the learner's division. */
  userCountry: string
  countryUserCount: number
  userPoints: number
  /** Before the last credit. */
  oldScore?: number
  /** 0 as long as the learner has none. */
  currentRank: number
  topFiveList: Participant[]
  challengeLoser?: ChallengeParticipant
}

const nothing: Standing = { userCountry: '', countryUserCount: 0, userPoints: 0, currentRank: 0, topFiveList: [] }

type Change = (change: Partial<Standing>) => void

const cloudOf = ({ user, logger }: ApplicationStore) => new FirebaseDatabaseService(user, logger)

/** Shows each part as soon as it is there: what fails leaves the rest of the page as it is. */
async function loadStanding(store: ApplicationStore, id: string, entry: UserChallenge | undefined, change: Change) {
  const { user, logger } = store
  const local = new LocalDatabaseService(logger)
  const cloud = cloudOf(store)
  const country = entry?.country ?? ''
  change({ userPoints: await local.getChallengePoints(user.getId(), id), userCountry: country })
  change({ currentRank: await local.getRankInChallenge(user.getId(), id) })
  if (country) change({ countryUserCount: await cloud.getUserCountForCountry(id, country) })
  const topFiveList = rankParticipants(await cloud.getChallengeTopFive(id))
  change({ topFiveList })
  const place = topFiveList.findIndex((participant) => participant.id === user.getFirebaseId()) + 1
  if (place > 0) change({ currentRank: place })
  const last = await cloud.getChallengeLoser(id)
  const own = { name: user.getName(), points: entry?.score ?? 0 }
  if (last && !isListed(topFiveList, own, last)) change({ challengeLoser: last })
}

/** The place after a credit or a match, by what the page knows. */
function findPlace({ topFiveList, ...own }: Standing, firebaseId: string, participants: number): number {
  const place = topFiveList.findIndex(({ id }) => id === firebaseId) + 1
  if (place > 0) return place
  if (topFiveList.length < 5) return topFiveList.length + 1
  return calculateRanking(topFiveList[4].points, participants, own.userPoints, own.currentRank, own.oldScore)
}

/** Where the learner stands in the active challenge, and what earns points there. */
export function useChallengePage(navigation: Navigation, id: string, challenge: ChallengeRecord) {
  const store = useStore()
  const { user, logger, stateContainer } = store
  const [standing, setStanding] = useState(nothing)
  const [loading, setLoading] = useState(true)
  /** Screens that were opened from here still use it after the page was remounted. */
  const latest = useRef(standing)
  const isShown = useRef(false)
  const entry = stateContainer.getState().challengeV2.userChallenges[id]

  const change: Change = (changes) => {
    latest.current = { ...latest.current, ...changes }
    if (isShown.current) setStanding(latest.current)
  }
  const endLoading = () => isShown.current && setLoading(false)

  useOnce(() => {
    isShown.current = true
    loadStanding(store, id, entry, change)
      .catch((error) => logger.logWarning(error))
      .then(endLoading)
    return () => {
      isShown.current = false
    }
  })

  function setNewRank() {
    const currentRank = findPlace(latest.current, user.getFirebaseId(), challenge.data?.userCount ?? 0)
    change({ currentRank })
    new LocalDatabaseService(logger)
      .setRankInChallenge(user.getId(), id, currentRank)
      .catch((error) => logger.logWarning(error))
  }

  async function addChallengePoints(points: number) {
    const local = new LocalDatabaseService(logger)
    const cloud = cloudOf(store)
    await local.saveChallengePoints(user.getId(), id, points)
    await cloud.saveUserChallengePoints(user.getFirebaseId(), id, entry?.country ?? '', points)
    const oldScore = latest.current.userPoints
    change({ oldScore, userPoints: await local.getChallengePoints(user.getId(), id) })
    change({ topFiveList: rankParticipants(await cloud.getChallengeTopFive(id)) })
    setNewRank()
    stateContainer.dispatch(loadChallengesData(user, true))
  }

  /** Each second of a film counts once on this device. */
  async function creditVideo(seconds: number, videoId: number) {
    const entries = new AsyncStorageService()
    const best = await entries.getChallengePointsForVideo(user.getId(), id, videoId)
    if (seconds <= best) return
    await entries.setChallengePointsForVideo(user.getId(), id, videoId, seconds)
    await addChallengePoints(seconds - best)
  }

  const context: PostContext = {
    store,
    navigation,
    challengeId: id,
    userLanguage: stateContainer.getState().userCourses.activeUserCourse?.userLanguage,
    addChallengePoints,
    setNewRank,
    onEndOfVideo(position, videoId) {
      navigation.navigate('ChallengesTab')
      creditVideo(Math.floor(position), videoId ?? 0)
        .catch((error) => {
          logger.logWarning(error)
          showFailure(undefined, error)
        })
        .then(endLoading)
    },
  }

  const onPostLinkPressed: OnPostLinkPressed = (post, firstButton = true) => {
    const opening = openPost(post, firstButton, context)
    if (!opening) return
    setLoading(true)
    opening.catch((error) => {
      logger.logWarning(error)
      endLoading()
      showFailure(undefined, error)
    })
  }

  return { standing, loading, setLoading, onPostLinkPressed }
}
