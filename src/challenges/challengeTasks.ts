import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { logger } from '#/core/Logger'
import type { UserModel } from '#/core/records/UserModel'
import type { AppAction } from '#/core/state/actions'
import { putFor, type Watcher } from '#/core/state/rootTask'
import { AsyncStorageService } from '#/storage/AsyncStorageService'

type Put = (action: AppAction) => void

const cloudOf = (user: UserModel) => new FirebaseDatabaseService(user, logger)

async function showChallenge(user: UserModel, activeChallengeId: string, put: Put) {
  const activeChallenge = await cloudOf(user).loadChallengeData(activeChallengeId)
  if (activeChallenge) put({ type: 'SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ASYNC', activeChallenge })
}

async function loadChallenges(user: UserModel, reloadAllChallenges: boolean, put: Put) {
  const entries = new AsyncStorageService()
  const cloud = cloudOf(user)
  const firebaseId = user.getFirebaseId()
  // Users without an account take part in none, but may see all.
  const userChallenges = (firebaseId && (await cloud.loadUserChallenges(firebaseId))) || {}
  if (reloadAllChallenges) {
    const allChallenges = (await cloud.loadAllChallenges()) ?? {}
    put({ type: 'SET_CHALLENGE_V2_DATA_ASYNC', userChallenges, allChallenges })
  } else put({ type: 'SET_CHALLENGE_V2_USER_CHALLENGES_ASYNC', userChallenges })

  // A logout leaves an empty id.
  let activeChallengeId = (await entries.getActiveChallengeId(user.getId())) || ''
  const own = Object.entries(userChallenges)
  if (!activeChallengeId && own.length > 0) {
    activeChallengeId = own.find(([, { endTime }]) => endTime > Date.now())?.[0] ?? ''
    if (activeChallengeId) await entries.setActiveChallengeId(user.getId(), activeChallengeId)
    put({ type: 'SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ID_ASYNC', activeChallengeId })
  } else if (activeChallengeId) put({ type: 'SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ID_ASYNC', activeChallengeId })
  if (activeChallengeId) await showChallenge(user, activeChallengeId, put)
}

/** Keeps the sponsored challenges of the learner, and decides which one is shown. */
export const watchChallenges: Watcher = (listen) => {
  listen('LOAD_CHALLENGES_DATA', async ({ user, reloadAllChallenges }, api) => {
    const put = putFor(user, api)
    put({ type: 'SET_CHALLENGE_V2_DATA_LOADING_ASYNC', loading: true })
    try {
      await loadChallenges(user, reloadAllChallenges, put)
    } finally {
      // Not `put`: it would leave the next user's spinner running.
      api.dispatch({ type: 'SET_CHALLENGE_V2_DATA_LOADING_ASYNC', loading: false })
    }
  })

  listen('SET_ACTIVE_CHALLENGE', async ({ user, activeChallengeId }, api) => {
    const entries = new AsyncStorageService()
    if ((await entries.getActiveChallengeId(user.getId())) !== activeChallengeId) {
      await entries.setActiveChallengeId(user.getId(), activeChallengeId)
      api.dispatch({ type: 'SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ID_ASYNC', activeChallengeId })
    }
    if (activeChallengeId) await showChallenge(user, activeChallengeId, putFor(user, api))
  })
}
