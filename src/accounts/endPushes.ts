import { getStoredTokens, storeTokens } from '#/backend/areas/pushTokens'
import { inOwnSession } from '#/backend/ownSession'
import { signInAnyWay } from '#/backend/signInAnyWay'
import type { UserModel } from '#/core/records/UserModel'
import { getPushToken } from '#/platform/notifications'
import { isLoginRefused } from './findAccount'

/** From then on, nobody's news for this user come to this device, whoever learns here meanwhile. */
export async function endPushes(user: UserModel, ownToken?: string): Promise<void> {
  const firebaseId = user.getFirebaseId()
  const token = firebaseId && (ownToken ?? (await getPushToken()))
  if (!token) return
  try {
    await inOwnSession(async (session) => {
      await signInAnyWay(session, user)
      await session.removeNotificationToken(firebaseId, token)
    })
  } catch (error) {
    // Where nobody gets in any more, there is nothing to end.
    if (!isLoginRefused(error)) throw error
  }
  await storeTokens(
    user.getId(),
    (await getStoredTokens(user.getId())).filter((known) => known !== token),
  )
}
