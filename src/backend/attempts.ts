import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { isOffline } from '#/core/ErrorModel'
import { withConnectionCheck } from './connectionCheck'
import { type Snapshot, updateEverywhere } from './database'
import type { FirebaseConnector } from './FirebaseConnector'
import { isSignedIn } from './isSignedIn'
import { type ListenOptions, listen } from './listeners'
import { type Path, path } from './path'
import { pushKey } from './pushKey'
import { signOuts } from './signOuts'

/** Runs a step of an operation. When the operation is repeated, a step that had succeeded returns its former result. */
export type Once = <Result>(step: () => Promise<Result>) => Promise<Result>

const refusalCodes: unknown[] = [-3, 'PERMISSION_DENIED', 'database/permission-denied']
const refusalMessages: unknown[] = ['Permission denied', 'permission_denied']

export const isRefusal = (error: unknown) => {
  const { code, message } = (error ?? {}) as { code?: unknown; message?: unknown }
  return refusalCodes.includes(code) || refusalMessages.includes(message)
}

/** After a new sign-in, a refusal comes as soon as the connection allows. */
const AT_ONCE_MS = 60_000
/** A listener's pause after a sign-in that has failed. */
const PAUSE_MS = 10_000

/** What all operations stand on: a repeated try after a refusal, listeners, keys. */
export const attempts = {
  connector: {
    /**
     * Runs an operation. When the cloud refuses it, signs in again silently and repeats it, one single time.
     * An operation of several writes does each in `once`, so that the repeat goes on with the one that failed.
     */
    attempt<Result>(
      this: FirebaseConnector,
      name: string,
      operation: (once: Once) => Promise<Result>,
    ): Promise<Result> {
      const results: unknown[] = []
      const run = async (relogin: boolean): Promise<Result> => {
        let steps = 0
        const once: Once = async (step) => {
          const index = steps++
          if (!(index in results)) results[index] = await step()
          return results[index] as Awaited<ReturnType<typeof step>>
        }
        try {
          return await operation(once)
        } catch (error) {
          await this.errorHandler(error, name, relogin)
          return run(true)
        }
      }
      return withConnectionCheck(run(false))
    },

    /** Resolves when the app is signed in again and the operation may be repeated; rejects with the failure otherwise. */
    async errorHandler(this: FirebaseConnector, error: unknown, name: string, relogin = false): Promise<void> {
      const log = (text: string) => this.logger.logInfo(new Error(text), text)
      log(`Error Handler called from ${name}`)
      if (!relogin && isRefusal(error)) {
        log(`Error Handler caught permission denied error from ${name}`)
        return this.reSignIn()
      }
      log(`Error Handler could not catch from ${name}, relogin set to ${relogin}`)
      this.logger.logWarning(error, 'FirebaseConnector Error')
      throw error
    },

    async reSignIn(this: FirebaseConnector): Promise<void> {
      const noData = { code: 333, message: 'NO_DATA_FOUND_FOR_FIREBASE_SIGN_IN' }
      if (this.signOutsBefore !== signOuts.count) throw noData
      const { firebaseId, mail, password } = this
      if (!password || (typeof password === 'string' ? !mail : !password.token)) throw noData
      const owner = { getFirebaseId: () => firebaseId, getMail: () => mail, getPassword: () => password }
      const { signInAnyWay } = await import('./signInAnyWay')
      const { signInSilently } = await import('./signInSilently')
      await signInSilently([mail, password], () => signInAnyWay(this, owner))

      if (this.signOutsBefore !== signOuts.count) {
        // The user left while the sign-in was under way.
        const { auth, signOut } = await import('./sdk')
        await signOut(auth)
        throw noData
      }
    },

    /**
     * A listener that is started again when the cloud cancels it and the silent sign-in succeeds. It may live for days, in
     * which several sign-ins end: only one that is cancelled again at once has no right to listen.
     */
    listen(
      this: FirebaseConnector,
      name: string,
      path: Path,
      onSnapshot: (snapshot: Snapshot) => void,
      { onError, ...options }: ListenOptions & { onError?(error: unknown): void } = {},
    ) {
      let renewedAt = 0
      const signInAgain = async (error: unknown): Promise<void> => {
        try {
          await this.errorHandler(error, name, Math.abs(Date.now() - renewedAt) < AT_ONCE_MS)
        } catch (failure) {
          // The listener has no right, or its user has left.
          if (failure === error || this.signOutsBefore !== signOuts.count) throw failure
          await TimeoutHelper.timeout(PAUSE_MS)
          if (isOffline(failure)) return signInAgain(error)
          // After a registration, only newer connectors know the account's password.
          if (!(await isSignedIn(this.firebaseId))) throw failure
        }
        renewedAt = Date.now()
      }
      const renew = (error: unknown) =>
        signInAgain(error).catch((failure) => {
          onError?.(failure)
          throw failure
        })
      return listen(path, onSnapshot, renew, options)
    },

    /** One write at as many places as the map names; it lands whole or not at all. Null removes. */
    multiPathUpdate(this: FirebaseConnector, changes: Record<Path, unknown>): Promise<void> {
      return this.attempt('multiPathUpdate', () => updateEverywhere(changes))
    },

    /** A new key for a child of the path; nothing is written. */
    getKey(_path: Path): string {
      return pushKey()
    },
  },

  service: {
    /** A fresh key for the generated address of an account. */
    getUserKey(this: { firebaseConnector: FirebaseConnector }): string {
      return this.firebaseConnector.getKey(path('users'))
    },
  },
}
