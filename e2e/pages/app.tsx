// The whole app as in development, where `goTo('Route')` opens any screen; `coursesOfMatch` tells what is played.
import { store } from '#/app/store'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import '../../index'

async function coursesOfMatch() {
  const cloud = new FirebaseDatabaseService(store.user, store.logger)
  const match = await cloud.getMatch(store._runningMatchId)
  return [match?.homeUser, match?.guestUser].map((side) => `${side?.language}${side?.title}`)
}
Object.assign(window, { coursesOfMatch })
