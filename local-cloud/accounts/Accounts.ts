import { randomBytes } from 'node:crypto'
import { RequestError } from '../database/Tree'
import { Journal } from '../Journal'
import { hashPassword, isPassword, readSigned, sign, signingKey } from './tokens'

const TOKEN_SECONDS = 3600
const RECENT_MS = 5 * 60 * 1000
const RESET_CODE_MS = 3600 * 1000

export interface Profile {
  providerId: string
  rawId: string
  email?: string
  displayName?: string
  photoUrl?: string
}

export interface Account {
  uid: string
  email?: string
  passwordHash?: string
  displayName?: string
  photoUrl?: string
  /** What the account can sign in with besides its password. */
  profiles: Profile[]
  createdAt: number
  lastLoginAt: number
  /** Sign-ins older than this are over: the mail address or the password has changed since. */
  validSince: number
  reset?: { code: string; until: number }
}

export interface Claims {
  sub: string
  user_id: string
  email?: string
  auth_time: number
  iat: number
  exp: number
  /** The times of issue and sign-in in milliseconds: seconds are too coarse to tell which tokens a new password has ended. */
  issued: number
  signedIn: number
  firebase: { sign_in_provider: string; identities: Record<string, string[]> }
}

export interface Tokens {
  idToken: string
  refreshToken: string
  expiresIn: string
}

/** Refused with one of the authentication service's codes. */
export class AccountError extends Error {}

/** The accounts of the authentication service and the tokens that identify their users. */
export class Accounts {
  private readonly accounts = new Map<string, Account>()
  private readonly journal: Journal<Account | { removed: string }>
  private readonly key: Buffer
  private refusedUntil = 0
  private oldUntil = 0

  constructor(dataFolder: string) {
    this.key = signingKey(dataFolder)
    this.journal = new Journal(dataFolder, 'accounts', {
      load: (snapshot) => {
        for (const account of snapshot as Account[]) this.accounts.set(account.uid, account)
      },
      replay: (entry) => {
        if ('removed' in entry) this.accounts.delete(entry.removed)
        else this.accounts.set(entry.uid, entry)
      },
      snapshot: () => [...this.accounts.values()],
    })
  }

  close(): void {
    this.journal.close()
  }

  /** From now on every token issued so far counts as expired. */
  refuseTokens(): void {
    this.refusedUntil = Date.now()
  }

  /** From now on everybody has to sign in again before changing mail or password or deleting the account. */
  ageSignIns(): void {
    this.oldUntil = Date.now()
  }

  ids(): ReadonlySet<string> {
    return new Set(this.accounts.keys())
  }

  findByEmail(email: string): Account | undefined {
    const wanted = email.toLowerCase()
    return [...this.accounts.values()].find((account) => account.email === wanted)
  }

  findByProfile(providerId: string, rawId: string): Account | undefined {
    return [...this.accounts.values()].find(({ profiles }) =>
      profiles.some((profile) => profile.providerId === providerId && profile.rawId === rawId),
    )
  }

  async create(fields: { uid?: string; email?: string; password?: string; displayName?: string }): Promise<Account> {
    const uid = fields.uid ?? randomBytes(21).toString('base64url').replace(/[-_]/g, 'x')
    const credentials = await this.checkCredentials(uid, fields)
    const now = Date.now()
    const { displayName } = fields
    const account = { uid, displayName, profiles: [], createdAt: now, lastLoginAt: now, validSince: now }
    return this.save({ ...account, ...credentials() })
  }

  /** Sets mail address and password together, or neither; every other sign-in of the account is over then. */
  async changeCredentials({ uid }: Account, fields: { email?: string; password?: string }): Promise<Account> {
    const credentials = await this.checkCredentials(uid, fields)
    const account = this.accounts.get(uid)
    if (!account) throw new AccountError('USER_NOT_FOUND')
    return this.save({ ...account, ...credentials(), validSince: Date.now(), reset: undefined })
  }

  /** Returns a function to call when saving: another request may have taken the address meanwhile. */
  private async checkCredentials(uid: string, { email, password }: { email?: string; password?: string }) {
    if (email !== undefined) checkEmail(email)
    if (password !== undefined && password.length < 6) {
      throw new AccountError('WEAK_PASSWORD : Password should be at least 6 characters')
    }
    const passwordHash = password === undefined ? undefined : await hashPassword(password)
    return () => {
      const owner = email === undefined ? undefined : this.findByEmail(email)
      if (owner && owner.uid !== uid) throw new AccountError('EMAIL_EXISTS')
      return { ...(email && { email: email.toLowerCase() }), ...(passwordHash && { passwordHash }) }
    }
  }

  save(account: Account): Account {
    this.journal.record(account)
    return account
  }

  remove(account: Account): void {
    this.journal.record({ removed: account.uid })
  }

  async findByPassword(email: string, password: string): Promise<Account> {
    checkEmail(email)
    const account = this.findByEmail(email)
    if (!account) throw new AccountError('EMAIL_NOT_FOUND')
    const { uid, passwordHash } = account
    const isRight = passwordHash !== undefined && (await isPassword(password, passwordHash))
    // The account may have changed during the check.
    const latest = this.accounts.get(uid)
    if (!isRight || latest?.passwordHash !== passwordHash) throw new AccountError('INVALID_PASSWORD')
    return latest
  }

  signIn(account: Account, provider: string): Tokens {
    const now = Math.max(Date.now(), this.oldUntil + 1)
    this.save({ ...account, lastLoginAt: now })
    return this.issue(account, provider, now)
  }

  /** New tokens for a user who is signed in. */
  reissue(account: Account, claims: Claims): Tokens {
    return this.issue(account, claims.firebase.sign_in_provider, claims.signedIn)
  }

  refresh(refreshToken: unknown): Tokens & { uid: string } {
    const claims = (readSigned(refreshToken, this.key) as { refresh?: Claims } | null)?.refresh
    if (!claims) throw new AccountError('INVALID_REFRESH_TOKEN')
    const account = this.accounts.get(claims.sub)
    if (!account) throw new AccountError('USER_NOT_FOUND')
    if (claims.issued < account.validSince) throw new AccountError('TOKEN_EXPIRED')
    return { ...this.reissue(account, claims), uid: account.uid }
  }

  isCurrent({ exp, issued }: Claims): boolean {
    return exp * 1000 > Date.now() && issued > this.refusedUntil
  }

  /** Returns the claims of a valid token. */
  verify(token: unknown): Claims {
    const claims = readSigned(token, this.key) as Claims | null
    // Refresh tokens bear the same signature, but name no user.
    if (!claims?.sub) throw new RequestError('invalid_token', 'Not a token of this cloud')
    if (!this.isCurrent(claims)) throw new RequestError('expired_token', 'The token has expired')
    return claims
  }

  /** The account that a token speaks for; with `recently`, only when its user has just signed in. */
  authorize(idToken: unknown, { recently = false } = {}): { account: Account; claims: Claims } {
    let claims: Claims
    try {
      claims = this.verify(idToken)
    } catch (error) {
      const expired = error instanceof RequestError && error.code === 'expired_token'
      throw new AccountError(expired ? 'TOKEN_EXPIRED' : 'INVALID_ID_TOKEN')
    }
    const account = this.accounts.get(claims.sub)
    if (!account) throw new AccountError('USER_NOT_FOUND')
    if (claims.issued < account.validSince) throw new AccountError('TOKEN_EXPIRED')
    if (recently && claims.signedIn <= Math.max(this.oldUntil, Date.now() - RECENT_MS)) {
      throw new AccountError('CREDENTIAL_TOO_OLD_LOGIN_AGAIN')
    }
    return { account, claims }
  }

  startReset(email: string): { account: Account; code: string } {
    checkEmail(email)
    const account = this.findByEmail(email)
    if (!account) throw new AccountError('EMAIL_NOT_FOUND')
    const code = randomBytes(24).toString('base64url')
    this.save({ ...account, reset: { code, until: Date.now() + RESET_CODE_MS } })
    return { account, code }
  }

  findByResetCode(code: unknown): Account {
    const account = [...this.accounts.values()].find(({ reset }) => reset !== undefined && reset.code === code)
    if (!account?.reset) throw new AccountError('INVALID_OOB_CODE')
    if (account.reset.until < Date.now()) throw new AccountError('EXPIRED_OOB_CODE')
    return account
  }

  private issue(account: Account, provider: string, signedIn: number): Tokens {
    const now = Date.now()
    const iat = Math.floor(now / 1000)
    const claims: Claims = {
      sub: account.uid,
      user_id: account.uid,
      email: account.email,
      auth_time: Math.floor(signedIn / 1000),
      iat,
      exp: iat + TOKEN_SECONDS,
      issued: Math.max(now, this.refusedUntil + 1),
      signedIn,
      firebase: { sign_in_provider: provider, identities: account.email ? { email: [account.email] } : {} },
    }
    return {
      idToken: sign(claims, this.key),
      refreshToken: sign({ refresh: claims }, this.key),
      expiresIn: String(TOKEN_SECONDS),
    }
  }
}

function checkEmail(email: string): void {
  if (!/^[^@\s]+@[^@\s]+$/.test(email)) throw new AccountError('INVALID_EMAIL')
}
