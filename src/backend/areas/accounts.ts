import type { Auth, AuthCredential, User, UserCredential } from 'firebase/auth'
import { codeOf } from '#/basics/codeOf'
import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { ERROR_IDS } from '#/core/errorIds'
import { IntendedAccount } from '#/core/IntendedAccount'
import type { Password, ProviderCredential, UserModel } from '#/core/records/UserModel'
import { type GoogleAccount, google } from '#/platform/signIn'
import { getCurrentLocale, tagOf } from '#/texts/texts'
import { isRefusal } from '../attempts'
import { request } from '../connectionCheck'
import { read, serverTime, updateEverywhere, whileConnected } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import { path } from '../path'
import { signIns, signOuts } from '../signOuts'
import { leavingMonth } from './challengeLeagues'
import { leavingChallenges } from './challenges'
import { leavingAny } from './globalLeagues'
import { withoutPresence } from './presence'

/** What callers learn about an account. */
export interface AccountRecord {
  uid: string
  email: string | null
  /** It was made just now, and the cloud has nothing else of its owner. */
  isNew?: boolean
}

const sdk = () => import('../sdk')
const recordOf = ({ uid, email }: User): AccountRecord => ({ uid, email })

/** Each has an entry for every user, which no other user needs. */
const OWN_LISTS = [
  ...['events', 'foreignEvents', 'friendsEvents', 'friends', 'userMatches', 'duzuDuverStreaks', 'duzuDuverInvites'],
  ...['publicInformation', 'users'],
]

const needsRecentLogin = (error: unknown) => codeOf(error) === 'auth/requires-recent-login'

/** After any other failure, a new password may count all the same: only the answer was lost. */
const isPasswordRefused = (error: unknown) =>
  needsRecentLogin(error) ||
  [ErrorConstants.FIREBASE.WEAK_PASSWORD.Code, 'auth/password-does-not-meet-requirements'].includes(`${codeOf(error)}`)

/** Accounts of every kind but Google's have a mail address and a password, generated ones included. */
async function credentialOf(mail: string, password: Password): Promise<AuthCredential> {
  const { EmailAuthProvider, providerCredential } = await sdk()
  return typeof password === 'string' ? EmailAuthProvider.credential(mail, password) : providerCredential(password)
}

/** Changes an account; when the cloud wants a fresh sign-in first, or refuses, signs in and retries. */
async function changeAccount(
  connector: FirebaseConnector,
  name: string,
  account: User,
  credential: AuthCredential,
  change: () => Promise<void>,
): Promise<void> {
  try {
    await change()
  } catch (error) {
    if (needsRecentLogin(error)) await (await sdk()).reauthenticateWithCredential(account, credential)
    else await connector.errorHandler(error, name)
    await change()
  }
}

/** The credential that the account has by now: a registration that broke off may have changed its address or password. */
async function findCredential(account: User, user: UserModel): Promise<AuthCredential> {
  const { reauthenticateWithCredential } = await sdk()
  const [known, ...others] = await IntendedAccount.waysIn(user)
  for (const { mail, password } of others) {
    const credential = await credentialOf(mail, password)
    if (await reauthenticateWithCredential(account, credential).catch(() => null)) return credential
  }
  return credentialOf(known.mail, known.password)
}

/** Google's tokens expire after an hour. Only the account that signed in last gets a new one silently; others `ask`. */
export async function signInByProvider(
  auth: Auth,
  credential: ProviderCredential,
  ask: () => Promise<GoogleAccount | null>,
): Promise<UserCredential> {
  const { providerCredential, signInWithCredential } = await sdk()
  const signIn = (credential: ProviderCredential) =>
    request(() => signInWithCredential(auth, providerCredential(credential)))
  try {
    return await signIn(credential)
  } catch (error) {
    if (codeOf(error) !== 'auth/invalid-credential' || !google.isAvailable()) throw error
    const isOwner = ({ mail }: GoogleAccount) => !credential.mail || mail === credential.mail
    const lastAccount = await google.signInSilently(AppConfig.WEBCLIENT_ID)
    const account = lastAccount?.idToken && isOwner(lastAccount) ? lastAccount : await ask()
    if (!account || !isOwner(account)) throw error
    return signIn({ providerId: credential.providerId, token: account.idToken })
  }
}

/** Google's sign-in makes an empty account for users without one: deletes that again, and rejects. */
export async function refuseNew(signedIn: UserCredential): Promise<UserCredential> {
  const { deleteUser, getAdditionalUserInfo } = await sdk()
  if (!getAdditionalUserInfo(signedIn)?.isNewUser) return signedIn
  await deleteUser(signedIn.user)
  throw ErrorModel.createFromErrorJson(ErrorConstants.FIREBASE.USER_NOT_FOUND)
}

export const accounts = {
  connector: {
    /** Makes an account, or gives this mail and password to `account`, the signed-in one of `user`. */
    async registerWithMail(
      this: FirebaseConnector,
      mail: string,
      password: string,
      account?: User | null,
      user?: UserModel | null,
    ): Promise<AccountRecord> {
      const { auth, createUserWithEmailAndPassword, reauthenticateWithCredential, updateEmail, updatePassword } =
        await sdk()
      if (!account || !user) {
        signIns.count++
        return this.attempt('registerWithMail', async () => ({
          ...recordOf((await createUserWithEmailAndPassword(auth, mail, password)).user),
          isNew: true,
        }))
      }

      const credential = await findCredential(account, user)
      const change = async () => {
        await reauthenticateWithCredential(account, credential)
        const formerMail = account.email ?? user.getMail()
        await updateEmail(account, mail)
        try {
          await updatePassword(account, password)
        } catch (error) {
          // Otherwise the new address stays, and what was noted opens the account with either password.
          if (isPasswordRefused(error))
            await updateEmail(account, formerMail).catch((failure) =>
              this.logger.logError(failure, ERROR_IDS.FIREBASECONNECTOR_REGISTER_WITH_MAIL_01),
            )
          throw error
        }
      }
      await IntendedAccount.note(account.uid, { mail, password })
      try {
        await changeAccount(this, 'registerWithMail', account, credential, change)
      } catch (error) {
        // The address belongs to another account: what was noted would open that one.
        if (codeOf(error) === ErrorConstants.FIREBASE.E_MAIL_IN_USE.Code)
          await IntendedAccount.forget(account.uid, { mail, password })
        throw error
      }
      this.mail = mail
      this.password = password
      return recordOf(account)
    },

    async signInWithMail(this: FirebaseConnector, mail: string, password: string): Promise<AccountRecord> {
      signIns.count++
      const { auth, signInWithEmailAndPassword } = await sdk()
      return recordOf((await request(() => signInWithEmailAndPassword(auth, mail, password))).user)
    },

    /** Only a registration makes a new account. */
    async signInWithCredential(
      this: FirebaseConnector,
      credential: ProviderCredential,
      isRegistration = false,
    ): Promise<AccountRecord> {
      signIns.count++
      const { auth, getAdditionalUserInfo } = await sdk()
      const signedIn = await signInByProvider(auth, credential, () => google.signIn(AppConfig.WEBCLIENT_ID))
      if (!isRegistration) await refuseNew(signedIn)
      return { ...recordOf(signedIn.user), isNew: getAdditionalUserInfo(signedIn)?.isNewUser }
    },

    async resetPassword(this: FirebaseConnector, mail: string): Promise<void> {
      const { auth, sendPasswordResetEmail } = await sdk()
      // Of the mail, and of the page that it leads to.
      auth.languageCode = tagOf(getCurrentLocale())
      await request(() => sendPasswordResetEmail(auth, mail))
    },

    /** Waits for `finish`, without a silent sign-in for it. A user who signs in meanwhile stays signed in. */
    async signOut(this: FirebaseConnector, finish?: Promise<unknown>): Promise<void> {
      signOuts.count++
      const before = signIns.count
      await finish
      const { auth, signOut } = await sdk()
      if (signIns.count === before) await signOut(auth)
    },

    async getCurrentUser(this: FirebaseConnector): Promise<User | null> {
      const { auth } = await sdk()
      await auth.authStateReady()
      // Null is an answer here: a failed sign-in doesn't reject.
      if (!auth.currentUser) await this.reSignIn().catch(() => {})
      return auth.currentUser
    },

    async deleteAuthUser(
      this: FirebaseConnector,
      account: User,
      _provider: string,
      mail: string,
      password: Password,
    ): Promise<void> {
      const { deleteUser } = await sdk()
      const credential = await credentialOf(mail, password)
      signOuts.count++
      await changeAccount(this, 'deleteAuthUser', account, credential, () => deleteUser(account))
    },

    /**
     * Removes what belongs to the user alone, and the name wherever others can read it. By the mark in `deletedUsers`, the
     * cloud refuses later writes of the user's other devices: their sign-ins last up to an hour longer than the account.
     * `goOn` is called before the one write, and throws if the deletion was given up.
     */
    async deleteFirebaseUser(
      this: FirebaseConnector,
      firebaseId: string,
      goOn: () => unknown = () => {},
    ): Promise<void> {
      const removeAll = async () => {
        const friends = Object.keys((await read<object>(path('friends', firebaseId))) ?? {})
        const places = [
          ...OWN_LISTS.map((list) => path(list, firebaseId)),
          ...friends.map((friend) => path('friends', friend, firebaseId)),
        ]
        const leaving = await Promise.all(
          [leavingAny, leavingMonth, leavingChallenges].map((leave) => leave(firebaseId)),
        )
        await goOn()
        await updateEverywhere({
          ...Object.fromEntries(places.map((place) => [place, null])),
          ...Object.assign({}, ...leaving),
          [path('deletedUsers', firebaseId)]: serverTime,
        })
      }
      await this.attempt('deleteFirebaseUser', () => withoutPresence(firebaseId, removeAll))
    },

    /**
     * Whether the signed-in user has deleted the account, on whichever device: without that, a missing record was lost.
     * Undefined when the sign-in has ended: then the cloud doesn't tell.
     */
    async isDeleted(this: FirebaseConnector, firebaseId: string): Promise<boolean | undefined> {
      try {
        if ((await whileConnected(read(path('deletedUsers', firebaseId)))) !== null) return true
        // An account that the cloud's owner has deleted has no mark. Its sign-in lasts on, but can't be renewed.
        const account = await this.getCurrentUser()
        await request(async () => account?.getIdToken(true))
        return false
      } catch (error) {
        if (isRefusal(error) || codeOf(error) === 'auth/user-token-expired') return undefined
        throw error
      }
    },
  },
}
