import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { sendOnlineOnly } from '#/backend/sendOnlineOnly'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isOffline } from '#/core/ErrorModel'
import type { ChallengeData, RegistrationEntry, SelectorItem } from '#/core/records/challenges'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import type { TextKey } from '#/texts/texts'

export type Answers = Record<string, SelectorItem | string | undefined>

/** What the learner reads after a press on the button: a title and a text. */
export type Outcome = readonly [title: TextKey, text: TextKey]

export const SIGNED_UP: Outcome = [
  'CHALLENGE_SIGN_UP_POPUP_TITLE_CONFIRMATION',
  'CHALLENGE_SIGN_UP_POPUP_TEXT_CONFIRMATION',
]
const INCOMPLETE: Outcome = [
  'CHALLENGE_SIGN_UP_POPUP_TITLE_REQUIRED_FIELD_NOT_FILLED',
  'CHALLENGE_SIGN_UP_POPUP_TEXT_REQUIRED_FIELD_NOT_FILLED',
]
const OFFLINE: Outcome = ['ALERT__ERROR_TITLE', 'ALERT__NO_CONNECTION_MESSAGE']
const UNKNOWN: Outcome = [
  'ERROR_PLAYER_PROFILE__YOU_ARE_NOT_REGISTERED_TITLE',
  'ERROR_PLAYER_PROFILE__YOU_ARE_NOT_REGISTERED_MESSAGE',
]
const KNOWN: Outcome = ['CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED', 'CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED']

/** The answers that a form begins with. */
export const firstAnswers = (form: readonly RegistrationEntry[]): Answers =>
  Object.fromEntries(
    form.flatMap(({ type, parameter, itemList }) =>
      type === 'select' && parameter && itemList ? [[parameter, itemList[0]]] : [],
    ),
  )

interface SignUp {
  challengeId: string
  data: ChallengeData
  form: readonly RegistrationEntry[]
  answers: Answers
  /** The key of the division; empty in a challenge without any. */
  country: string
}

/** Writes nothing unless the learner can take part. Rejects when the device or the cloud fails on the way. */
export async function signUp(store: ApplicationStore, { challengeId, data, form, answers, country }: SignUp) {
  const { user, logger, isConnected } = store
  if (form.some(({ required, parameter }) => required && !answers[parameter ?? ''])) return INCOMPLETE
  if (!isConnected) return OFFLINE
  const firebaseId = user.getFirebaseId()
  if (!firebaseId) return UNKNOWN
  const cloud = new FirebaseDatabaseService(user, logger)
  const enter = async (goOn: () => void) => {
    if ((await cloud.loadUserChallenges(firebaseId))?.[challengeId]) return KNOWN
    // An earlier try may have come as far as this.
    const local = new LocalDatabaseService(logger)
    if (!(await local.getRankInChallenge(user.getId(), challengeId)))
      await local.signUpToChallenge(user.getId(), challengeId, (data.userCount ?? 0) + 1)
    const { startTime, endTime } = data
    const entry = { startTime, endTime, country, score: 0 }
    goOn()
    await cloud.signUpToChallenge(challengeId, entry, firebaseId, { name: user.getName(), points: 0 })
    return SIGNED_UP
  }
  return sendOnlineOnly(user, `challenge ${challengeId}`, enter).catch((error) => {
    if (isOffline(error)) return OFFLINE
    throw error
  })
}
