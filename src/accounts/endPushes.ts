import { getStoredTokens, storeTokens } from '#/backend/areas/pushTokens'
import { inSeparateSession } from '#/backend/separateSession'
import { signInAnyWay } from '#/backend/signInAnyWay'
import type { UserModel } from '#/core/records/UserModel'
import { dropPushToken, getPushToken } from '#/platform/notifications'
import { isLoginRefused } from './findAccount'

/** Stops the user's pushes on this device, even while another user is signed in. */
export async function endPushes(user: UserModel, ownToken?: string): Promise<void> {
  const firebaseId = user.getFirebaseId()
  const token = firebaseId && (ownToken ?? (await getPushToken()))
  if (!token) return
  try {
    await inSeparateSession(async (session) => {
      await signInAnyWay(session, user)
      await session.removeNotificationToken(firebaseId, token)
    })
  } catch (error) {
    if (!isLoginRefused(error)) throw error
    // The cloud keeps the token, as the password was changed elsewhere. So the device gives it up.
    await dropPushToken()
  }
  await storeTokens(
    user.getId(),
    (await getStoredTokens(user.getId())).filter((storedToken) => storedToken !== token),
  )
}
