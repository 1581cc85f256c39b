import type { User } from 'firebase/auth'
import type { AccountRecord } from '#/backend/areas/accounts'
import { FirebaseConnector } from '#/backend/FirebaseConnector'
import { codeOf } from '#/basics/codeOf'
import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { IntendedAccount } from '#/core/IntendedAccount'
import type { Logger } from '#/core/Logger'
import { type Password, type ProviderCredential, UserModel } from '#/core/records/UserModel'
import { bytesToBase64, hmacSha256, randomBytes } from '#/platform/crypto'
import { apple, google } from '#/platform/signIn'
import { hasCodeOrMessage } from './describeFailure'
import { isLoginRefused } from './findAccount'

/** The address that the mail list may write to; generated accounts have none of their own. */
type Registered = AccountRecord & { campaignMail?: string | null }

const sdk = () => import('#/backend/sdk')
const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

const { CREDENTIAL_IN_USE, E_MAIL_IN_USE, NO_CONNECTION } = ErrorConstants.FIREBASE
const GOOGLE = 'google.com'
const isGoogle = ({ providerId }: { providerId: string }) => providerId.includes('google')

/** A failure that callers tell from others by the fields of its entry in `ErrorConstants`. */
const failure = (entry: { Code: string | number; Message: string }, cause: unknown) =>
  Object.assign(new Error(entry.Message, { cause }), entry)

/** Google's address has an account already, which its owner opens with a password. The login is given the address. */
const mailInUse = (mail: string, cause?: unknown) => {
  const { Code, Message } = E_MAIL_IN_USE
  return Object.assign(new Error(Message, { cause }), { code: Code, mail })
}

async function askGoogle() {
  try {
    const { idToken, mail } = await google.signIn(AppConfig.WEBCLIENT_ID)
    return { mail, credential: { providerId: GOOGLE, token: idToken, mail } }
  } catch (error) {
    if (codeOf(error) === 'PLAY_SERVICES_NOT_AVAILABLE') throw failure(ErrorConstants.GOOGLE.GOOGLE_ERROR, error)
    throw error
  }
}

async function askApple() {
  const { LOGIN_CANCELLED, APPLE_ERROR } = ErrorConstants.APPLE
  try {
    return await apple.signIn()
  } catch (error) {
    throw failure(codeOf(error) === 'ERR_REQUEST_CANCELED' ? LOGIN_CANCELLED : APPLE_ERROR, error)
  }
}

/** To the cloud, an Apple account is one with mail and password: the same ones on each of its owner's devices. */
function appleLogin(key: string) {
  if (!AppConfig.HASH_KEY) throw new Error('Without HASH_KEY there is no sign-in with Apple')
  return { mail: `${key}@${AppConfig.GENERATED_MAIL_DOMAIN}`, password: hmacSha256(key, AppConfig.HASH_KEY) }
}

/**
 * Links Google to the account and gives the account its mail address: both, or neither. If the connection breaks in
 * between, a retry goes on from there.
 */
async function linkGoogle(
  account: User,
  credential: ProviderCredential,
  mail: string,
  logger: Logger,
): Promise<Registered> {
  const { linkWithCredential, providerCredential, reauthenticateWithCredential, unlink, updateEmail } = await sdk()
  const google = providerCredential(credential)
  let isNew = !account.providerData.some(isGoogle)
  try {
    if (isNew) await linkWithCredential(account, google)
  } catch (error) {
    if (codeOf(error) !== 'auth/provider-already-linked') throw error
    isNew = false
  }
  try {
    // The account's last sign-in may be too long ago for a new address.
    await reauthenticateWithCredential(account, google)
  } catch (error) {
    if (isNew || codeOf(error) !== 'auth/user-mismatch') throw error
    // At the last try it was another Google account.
    await unlink(account, GOOGLE)
    return linkGoogle(account, credential, mail, logger)
  }
  const { uid, email } = account
  if (!mail || !email || mail === email) return isNew ? { uid, email } : { uid, email, campaignMail: email }
  try {
    await updateEmail(account, mail)
  } catch (error) {
    if (codeOf(error) !== NO_CONNECTION.Code) await unlink(account, GOOGLE).catch((failure) => logger.logError(failure))
    throw error
  }
  return { uid, email: mail, campaignMail: mail }
}

/** The app's only way to accounts. Made where it is needed; it shows nothing and changes no record of a user. */
export class AuthService {
  readonly firebaseConnector: FirebaseConnector

  constructor(readonly logger: Logger) {
    this.firebaseConnector = new FirebaseConnector(new UserModel(), logger)
  }

  static isGoogleAvailable(): boolean {
    return AppConfig.SOCIAL_SIGN_IN && AppConfig.WEBCLIENT_ID !== '' && google.isAvailable()
  }

  static isAppleAvailable(): boolean {
    return AppConfig.SOCIAL_SIGN_IN && AppConfig.HASH_KEY !== '' && apple.isAvailable()
  }

  /** Generates a password for an account whose user hasn't chosen one. */
  static createPassword(): string {
    return bytesToBase64(randomBytes(24))
  }

  /** What is left of an Apple user id in the mail address that is made of it. */
  static getAppleKey(appleUserId: string): string {
    return appleUserId.replace(/[^A-Za-z\d._-]/g, '')
  }

  /** Makes an account, or gives this mail and password to `account`, the signed-in one of `user`. */
  registerWithMail(mail: string, password: string, account?: User | null, user?: UserModel): Promise<Registered> {
    return this.firebaseConnector.registerWithMail(mail, password, account, user)
  }

  /** As `registerWithMail`. The user is needed only for a registration that breaks off. */
  async registerWithGoogle(
    account: User | null,
    learner?: UserModel,
  ): Promise<{ user: Registered; credential: ProviderCredential }> {
    const { mail, credential } = await askGoogle()
    if (!account) {
      const user = await this.firebaseConnector.signInWithCredential(credential, true)
      return { user: { ...user, campaignMail: user.email }, credential }
    }
    // The account keeps its password, and may get the new address without an answer.
    const password = learner?.getPassword()
    const login = typeof password === 'string' && { mail, password }
    if (login) await IntendedAccount.note(account.uid, login)
    try {
      return { user: await linkGoogle(account, credential, mail, this.logger), credential }
    } catch (error) {
      if (login && hasCodeOrMessage(error, E_MAIL_IN_USE.Code, CREDENTIAL_IN_USE.Code))
        await IntendedAccount.forget(account.uid, login)
      throw codeOf(error) === E_MAIL_IN_USE.Code ? mailInUse(mail, error) : error
    }
  }

  async registerWithApple(account: User | null, user: UserModel): Promise<{ user: Registered; password: string }> {
    const { user: appleUserId, mail: campaignMail } = await askApple()
    const { mail, password } = appleLogin(AuthService.getAppleKey(appleUserId))
    const { uid, email, isNew } = await this.registerWithMail(mail, password, account, user)
    return { user: { uid, email, isNew, campaignMail }, password }
  }

  signInWithMail(mail: string, password: string): Promise<AccountRecord> {
    return this.firebaseConnector.signInWithMail(mail, password)
  }

  /** Throws only if the cloud refuses the credential or the account. Other failures return undefined. */
  async signInWithCredential(credential: ProviderCredential): Promise<AccountRecord | undefined> {
    try {
      return await this.firebaseConnector.signInWithCredential(credential)
    } catch (error) {
      if (isLoginRefused(error)) throw error
    }
  }

  /** Never creates an account. Needs a cloud project without email enumeration protection. */
  async signInWithGoogle(): Promise<{ user: AccountRecord; password: null; credential: ProviderCredential }> {
    const { mail, credential } = await askGoogle()
    try {
      const { auth, fetchSignInMethodsForEmail } = await sdk()
      const methods = await fetchSignInMethodsForEmail(auth, mail)
      if (methods.length === 0) throw new Error(ErrorConstants.GOOGLE.GOOGLE_NO_EMAIL.Message)
      if (!methods.includes(GOOGLE)) throw mailInUse(mail)
      return { user: await this.firebaseConnector.signInWithCredential(credential), password: null, credential }
    } catch (error) {
      if (codeOf(error) === E_MAIL_IN_USE.Code) throw error
      throw new Error(`Error: ${messageOf(error)}`, { cause: error })
    }
  }

  /** `key` comes from `getAppleKey`. */
  async signInWithApple(key: string): Promise<{ user: AccountRecord; password: string }> {
    const { mail, password } = appleLogin(key)
    return { user: await this.signInWithMail(mail, password), password }
  }

  resetPassword(mail: string): Promise<void> {
    return this.firebaseConnector.resetPassword(mail)
  }

  signOut(finish?: Promise<unknown>): Promise<void> {
    return this.firebaseConnector.signOut(finish)
  }

  /** The signed-in account if it is this one: another user may have signed in meanwhile. */
  async getCurrentUser(firebaseId: string): Promise<User | null> {
    const account = await this.firebaseConnector.getCurrentUser()
    return account?.uid === firebaseId ? account : null
  }

  /** Does nothing unless this account is signed in. */
  async deleteCurrentUser(provider: string, mail: string, password: Password, firebaseId: string): Promise<void> {
    const account = await this.getCurrentUser(firebaseId)
    if (account) await this.firebaseConnector.deleteAuthUser(account, provider, mail, password)
  }
}
