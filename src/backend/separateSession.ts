import type { ProviderCredential } from '#/core/records/UserModel'
import { refuseNew, signInByProvider } from './areas/accounts'
import { tokensPath } from './areas/pushTokens'
import { request, withConnectionCheck } from './connectionCheck'
import { itemsOf, type Stored } from './database'

async function open() {
  const { deleteApp, openSession, ref, runTransaction, signInWithEmailAndPassword, signOut } = await import('./sdk')
  const { app, auth, database } = openSession()
  return {
    signInWithMail: (mail: string, password: string) => request(() => signInWithEmailAndPassword(auth, mail, password)),
    // Runs in the background, so it never asks the user to sign in.
    signInWithCredential: async (credential: ProviderCredential) =>
      refuseNew(await signInByProvider(auth, credential, async () => null)),
    async removeNotificationToken(firebaseId: string, token: string) {
      const others = (stored: Stored<string> | null) => itemsOf(stored).filter((known) => known !== token)
      await withConnectionCheck(runTransaction(ref(database, tokensPath(firebaseId)), others))
    },
    async end() {
      // An account that is signed in renews its token for ever.
      await signOut(auth)
      await deleteApp(app)
    },
  }
}

/**
 * For work on another account than the current user's, who stays signed in and notices nothing. The work begins with its
 * own sign-in.
 */
export async function inSeparateSession(
  work: (session: Awaited<ReturnType<typeof open>>) => Promise<void>,
): Promise<void> {
  const session = await open()
  try {
    await work(session)
  } finally {
    await session.end()
  }
}
