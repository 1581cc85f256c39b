import { type Handler, HttpError, readBody, readJson, send } from '../http'
import type { Outbox } from '../Outbox'
import { type Account, AccountError, type Accounts, type Profile, type Tokens } from './Accounts'

type Body = Record<string, unknown>

const text = (value: unknown) => (typeof value === 'string' && value !== '' ? value : undefined)

function signedIn(account: Account, tokens: Tokens, more: object = {}): object {
  return { localId: account.uid, email: account.email, displayName: account.displayName, ...tokens, ...more }
}

/** What `accounts:lookup` tells; a password's hash never leaves, but the SDK looks whether there is one. */
function describe(account: Account): object {
  const password = account.passwordHash ? [{ providerId: 'password', rawId: account.email, email: account.email }] : []
  return {
    localId: account.uid,
    email: account.email,
    displayName: account.displayName,
    photoUrl: account.photoUrl,
    passwordHash: account.passwordHash ? 'hidden' : undefined,
    providerUserInfo: [...password, ...account.profiles].map((profile) => ({ ...profile, federatedId: profile.rawId })),
    createdAt: String(account.createdAt),
    lastLoginAt: String(account.lastLoginAt),
    validSince: String(Math.floor(account.validSince / 1000)),
  }
}

/**
 * Reads who a provider's token speaks for. No provider takes part here: the token is plain JSON, or an unsigned JSON
 * web token, with at least "sub".
 */
function readProviderToken(postBody: unknown): Profile {
  const fields = new URLSearchParams(String(postBody))
  const token = fields.get('id_token') ?? fields.get('access_token') ?? ''
  const providerId = fields.get('providerId')
  try {
    const json = JSON.parse(token.startsWith('{') ? token : Buffer.from(token.split('.')[1], 'base64url').toString())
    const expired = typeof json.exp === 'number' && json.exp * 1000 < Date.now()
    if (providerId && typeof json.sub === 'string' && !expired) {
      const [email, displayName, photoUrl] = [text(json.email)?.toLowerCase(), text(json.name), text(json.picture)]
      return { providerId, rawId: json.sub, email, displayName, photoUrl }
    }
  } catch {}
  throw new AccountError('INVALID_IDP_RESPONSE : The credential is malformed or has expired.')
}

/** The web interface of the authentication service. */
export function accountsHandler(accounts: Accounts, outbox: Outbox): Handler {
  async function signUp(body: Body) {
    const [email, password] = [text(body.email), text(body.password)]
    if (body.idToken !== undefined) {
      const { account, claims } = accounts.authorize(body.idToken)
      const changed = await accounts.changeCredentials(account, { email, password })
      return signedIn(changed, accounts.reissue(changed, claims))
    }
    if (email && !password) throw new AccountError('MISSING_PASSWORD')
    if (password && !email) throw new AccountError('MISSING_EMAIL')
    const account = await accounts.create({ email, password, displayName: text(body.displayName) })
    return signedIn(account, accounts.signIn(account, email ? 'password' : 'anonymous'))
  }

  async function signInWithPassword(body: Body) {
    const password = text(body.password)
    if (!password) throw new AccountError('MISSING_PASSWORD')
    const account = await accounts.findByPassword(text(body.email) ?? '', password)
    return signedIn(account, accounts.signIn(account, 'password'), { registered: true })
  }

  async function signInWithIdp(body: Body) {
    const profile = readProviderToken(body.postBody)
    const { providerId, rawId, email, displayName, photoUrl } = profile
    const more = {
      providerId,
      federatedId: rawId,
      rawUserInfo: JSON.stringify({ id: rawId, email, name: displayName, picture: photoUrl }),
    }
    const owner = accounts.findByProfile(providerId, rawId)
    const addTo = (account: Account) =>
      accounts.save({
        ...account,
        email: account.email ?? email,
        displayName: account.displayName ?? displayName,
        photoUrl: account.photoUrl ?? photoUrl,
        profiles: [...account.profiles.filter((other) => other.providerId !== providerId), profile],
      })
    if (body.idToken !== undefined) {
      const { account, claims } = accounts.authorize(body.idToken)
      if (owner && owner.uid !== account.uid) throw new AccountError('FEDERATED_USER_ID_ALREADY_LINKED')
      const emailOwner = email && !account.email ? accounts.findByEmail(email) : undefined
      if (emailOwner) throw new AccountError('EMAIL_EXISTS')
      const linked = addTo(account)
      return signedIn(linked, accounts.reissue(linked, claims), more)
    }
    if (owner) return signedIn(owner, accounts.signIn(owner, providerId), more)
    if (body.autoCreate === false) throw new AccountError('EMAIL_NOT_FOUND')
    const sameMail = email ? accounts.findByEmail(email) : undefined
    if (sameMail?.profiles.some((other) => other.providerId === providerId)) {
      return { needConfirmation: true, email, verifiedProvider: [providerId] }
    }
    const account = addTo(sameMail ?? (await accounts.create({ email })))
    return signedIn(account, accounts.signIn(account, providerId), { ...more, isNewUser: !sameMail })
  }

  async function update(body: Body) {
    const [email, password] = [text(body.email), text(body.password)]
    const { account, claims } = accounts.authorize(body.idToken, { recently: Boolean(email || password) })
    let changed = email || password ? await accounts.changeCredentials(account, { email, password }) : account
    const removed = Array.isArray(body.deleteProvider) ? body.deleteProvider : []
    if (body.displayName !== undefined || body.photoUrl !== undefined || removed.length > 0) {
      changed = accounts.save({
        ...changed,
        displayName: body.displayName === undefined ? changed.displayName : text(body.displayName),
        photoUrl: body.photoUrl === undefined ? changed.photoUrl : text(body.photoUrl),
        passwordHash: removed.includes('password') ? undefined : changed.passwordHash,
        profiles: changed.profiles.filter(({ providerId }) => !removed.includes(providerId)),
      })
    }
    return signedIn(changed, accounts.reissue(changed, claims), describe(changed))
  }

  function sendOobCode(body: Body) {
    if (body.requestType !== 'PASSWORD_RESET') throw new AccountError('INVALID_REQ_TYPE')
    const { account, code } = accounts.startReset(text(body.email) ?? '')
    outbox.add('mail', {
      to: account.email,
      subject: 'Choose a new password',
      link: `/reset-password?oobCode=${code}`,
    })
    return { email: account.email }
  }

  async function resetPassword(body: Body) {
    const account = accounts.findByResetCode(body.oobCode)
    const password = text(body.newPassword)
    if (password) await accounts.changeCredentials(account, { password })
    return { email: account.email, requestType: 'PASSWORD_RESET' }
  }

  function createAuthUri(body: Body) {
    const email = text(body.identifier)
    if (!email?.includes('@')) throw new AccountError('INVALID_IDENTIFIER')
    const account = accounts.findByEmail(email)
    const signinMethods = account?.profiles.map(({ providerId }) => providerId) ?? []
    if (account?.passwordHash) signinMethods.unshift('password')
    return { registered: account !== undefined, signinMethods, allProviders: signinMethods }
  }

  function remove(body: Body) {
    accounts.remove(accounts.authorize(body.idToken, { recently: true }).account)
    return {}
  }

  const operations: Record<string, (body: Body) => object | Promise<object>> = {
    'accounts:signUp': signUp,
    'accounts:signInWithPassword': signInWithPassword,
    'accounts:signInWithIdp': signInWithIdp,
    'accounts:lookup': (body) => ({ users: [describe(accounts.authorize(body.idToken).account)] }),
    'accounts:update': update,
    'accounts:delete': remove,
    'accounts:sendOobCode': sendOobCode,
    'accounts:resetPassword': resetPassword,
    'accounts:createAuthUri': createAuthUri,
  }

  async function token(form: string) {
    const { idToken, refreshToken, expiresIn, uid } = accounts.refresh(new URLSearchParams(form).get('refresh_token'))
    return {
      access_token: idToken,
      id_token: idToken,
      refresh_token: refreshToken,
      expires_in: expiresIn,
      user_id: uid,
    }
  }

  return async ({ request, response, path }) => {
    const [, operation] = path.match(/^\/(?:identitytoolkit|securetoken)\.googleapis\.com\/v[12]\/(.+)$/) ?? []
    if (!operation) return false
    try {
      if (operation === 'token') {
        send(response, 200, await token((await readBody(request)).toString()))
      } else {
        const perform = Object.hasOwn(operations, operation) ? operations[operation] : undefined
        if (!perform) throw new HttpError(404, { error: { code: 404, message: 'OPERATION_NOT_ALLOWED' } })
        send(response, 200, await perform(await readJson(request)))
      }
    } catch (error) {
      if (!(error instanceof AccountError)) throw error
      send(response, 400, { error: { code: 400, message: error.message, errors: [{ message: error.message }] } })
    }
    return true
  }
}
