import { stopListening } from './listeners'
import { path } from './path'
import { silentLogger, testCloud } from './testing/testCloud'

jest.mock('#/platform/credentials')

const cloud = testCloud()

async function connectorFor(mail: string, password: string, logger = silentLogger()) {
  const { FirebaseConnector, UserModel } = await cloud.device()
  const user = new UserModel()
  user.setMail(mail)
  user.setPassword(password)
  return new FirebaseConnector(user, logger)
}

const refusals = [
  { code: -3 },
  { message: 'Permission denied' },
  { code: 'PERMISSION_DENIED' },
  { message: 'permission_denied' },
  { code: 'database/permission-denied' },
]
const otherFailures = [
  { message: 'PERMISSION_DENIED' },
  { code: 'permission_denied' },
  { message: 'Permission denied.' },
]

describe('a failed operation', () => {
  const signIn = jest.fn(async () => ({ uid: 'me', email: null }))
  beforeEach(() => signIn.mockClear())

  it.each(refusals)('signs in again and is repeated once when it was refused with %j', async (refusal) => {
    const connector = Object.assign(await connectorFor('a@b.de', 'secret'), { signInWithMail: signIn })
    const operation = jest.fn().mockRejectedValueOnce(refusal).mockResolvedValueOnce('done')
    expect(await connector.attempt('test', operation)).toBe('done')

    operation.mockReset().mockRejectedValue(refusal)
    await expect(connector.attempt('test', operation)).rejects.toBe(refusal)
    expect(operation).toHaveBeenCalledTimes(2)
    expect(signIn).toHaveBeenCalledTimes(2)
  })

  it.each(otherFailures)('is not repeated when it failed with %j', async (failure) => {
    const connector = Object.assign(await connectorFor('a@b.de', 'secret'), { signInWithMail: signIn })
    const operation = jest.fn().mockRejectedValue(failure)
    await expect(connector.attempt('test', operation)).rejects.toBe(failure)
    expect(operation).toHaveBeenCalledTimes(1)
    expect(signIn).not.toHaveBeenCalled()
  })

  it('repeats only the step that was refused, not those before it', async () => {
    const connector = Object.assign(await connectorFor('a@b.de', 'secret'), { signInWithMail: signIn })
    const count = jest.fn(async () => 7)
    const store = jest.fn().mockRejectedValueOnce({ code: -3 }).mockResolvedValue(undefined)
    const result = await connector.attempt('test', async (once) => {
      const counted = await once(count)
      await once(() => store(counted))
      return counted
    })
    expect(result).toBe(7)
    expect(count).toHaveBeenCalledTimes(1)
    expect(store.mock.calls).toEqual([[7], [7]])
  })

  it.each([
    [{ code: 'auth/wrong-password' }, 1],
    [{ code: 'auth/too-many-requests' }, 1],
    [{ code: 'auth/network-request-failed' }, 2],
  ])('shares one sign-in; if it fails with %j, sign-ins in ten minutes: %i', async (failure, tries) => {
    const signIn = jest.fn().mockRejectedValue(failure)
    const clock = jest.spyOn(Date, 'now').mockReturnValue(0)
    const fail = async () => {
      const connector = Object.assign(await connectorFor(`${tries}@b.de`, failure.code), { signInWithMail: signIn })
      await expect(connector.attempt('test', () => Promise.reject({ code: -3 }))).rejects.toBe(failure)
    }
    await Promise.all([fail(), fail()])
    expect(signIn).toHaveBeenCalledTimes(1)
    clock.mockReturnValue(599_000)
    await fail()
    expect(signIn).toHaveBeenCalledTimes(tries)
    clock.mockReturnValue(601_000)
    await fail()
    expect(signIn).toHaveBeenCalledTimes(tries + 1)
    clock.mockRestore()
  })

  it('does not bring back a user who has signed out', async () => {
    const former = await connectorFor('a@b.de', 'secret')
    const without = await connectorFor('', '')
    await without.signOut()
    for (const connector of [former, without])
      await expect(connector.reSignIn()).rejects.toEqual({ code: 333, message: 'NO_DATA_FOUND_FOR_FIREBASE_SIGN_IN' })
  })
})

it.each(['', 'a/b', 'a.b', '#', '$x', '[0]', 'a\nb', undefined])('path throws for the segment %j', (segment) => {
  expect(() => path('users', segment as string)).toThrow()
})

it('getKey returns unique keys that sort by time', async () => {
  const connector = await connectorFor('', '')
  const keys = Array.from({ length: 200 }, () => connector.getKey(path('events')))
  expect(new Set(keys).size).toBe(200)
  expect([...keys].sort()).toEqual(keys)
})

describe('with a real account', () => {
  // The library warns of every refusal.
  beforeAll(() => void jest.spyOn(console, 'warn').mockImplementation(() => {}))

  async function signedInConnector(mail: string) {
    const connector = await connectorFor(mail, 'secret')
    const { uid } = await connector.registerWithMail(mail, 'secret')
    Object.assign(connector, { firebaseId: uid })
    return { connector, own: (name: string) => path('users', uid, name), ...(await cloud.device()) }
  }

  it('a write that the cloud refuses signs in again, once, and is repeated', async () => {
    const { connector, own, database, sdk } = await signedInConnector('renewed@example.com')
    const signIn = jest.spyOn(connector, 'signInWithMail')
    await sdk.signOut(sdk.auth)
    await connector.multiPathUpdate({ [own('settings')]: 'stored' })
    expect(signIn).toHaveBeenCalledTimes(1)
    expect(await database.read(own('settings'))).toBe('stored')
    await expect(connector.multiPathUpdate({ [path('hallOfFame')]: 'me' })).rejects.toMatchObject({
      code: 'PERMISSION_DENIED',
    })
    expect(signIn).toHaveBeenCalledTimes(2)
  })

  it('a refused password is tried again at once after a successful login with it', async () => {
    const mail = 'back@example.com'
    const { own, sdk } = await signedInConnector(mail)
    const connector = await connectorFor(mail, 'former')
    const save = () => connector.multiPathUpdate({ [own('settings')]: 'stored' })
    const user = sdk.auth.currentUser
    await sdk.signOut(sdk.auth)
    await expect(save()).rejects.toMatchObject({ code: 'auth/wrong-password' })
    if (user) await sdk.updatePassword(user, 'former')
    await connector.signInWithMail(mail, 'former')
    await sdk.signOut(sdk.auth)
    await save()
  })

  it('reads and writes wait for the connection, while whileConnected and writeOnDisconnect fail without one', async () => {
    const { own, database, sdk } = await signedInConnector('offline@example.com')
    sdk.goOffline(sdk.database)
    const written = database.write(own('settings'), 'later')
    const read = database.read(own('statistics'))
    await expect(database.whileConnected(read, 20)).rejects.toMatchObject({ code: 'auth/network-request-failed' })
    sdk.goOnline(sdk.database)
    await written
    expect(await read).toBeNull()
    expect(await database.read(own('settings'))).toBe('later')

    const armed = database.writeOnDisconnect(own('settings'), 'left').catch((error) => error)
    await new Promise(setImmediate)
    sdk.goOffline(sdk.database)
    expect(await armed).toMatchObject({ code: 'auth/network-request-failed' })
    sdk.goOnline(sdk.database)
  })

  it('transactions and writes to the same path take effect in order, even if the connection breaks', async () => {
    const { own, database, sdk } = await signedInConnector('busy@example.com')
    const place = own('settings')
    const count = () =>
      database.transact<{ count: number }>(place, (present) => present && { ...present, count: present.count + 1 })
    await database.write(place, { count: 1 })
    const changes: Promise<unknown>[] = [count(), database.update(place, { a: 1 }), database.update(place, { b: 1 })]
    await Promise.all(changes)
    expect(await database.read(place)).toEqual({ count: 2, a: 1, b: 1 })

    changes.push(count(), database.update(place, { a: 2 }))
    sdk.goOffline(sdk.database)
    changes.push(count(), database.update(place, { b: 2 }), database.write(place, { count: 5 }))
    sdk.goOnline(sdk.database)
    await Promise.allSettled(changes)
    await count()
    expect(await database.read(place)).toEqual({ count: 6 })
  })

  it('stopListening ends a listener by its path, and a listener that stays refused reports the error', async () => {
    const { connector, own, database, sdk } = await signedInConnector('listener@example.com')
    const seen: unknown[] = []
    const listen = (name: string) =>
      new Promise((resolve) => connector.listen('test', own(name), (snapshot) => resolve(seen.push(snapshot.val()))))
    await sdk.signOut(sdk.auth)
    await listen('settings')
    stopListening(own('settings'))
    await database.write(own('settings'), 'unheard')
    expect(seen).toEqual([null])

    const refused = await new Promise((onError) =>
      connector.listen('test', path('registrations'), jest.fn(), { onError }),
    )
    expect(refused).toMatchObject({ code: 'PERMISSION_DENIED' })
  })

  /** Starts a listener, and returns what waits until it hears from the cloud again. `meanwhile` happens in its pause. */
  async function listener(
    { connector, own }: Awaited<ReturnType<typeof signedInConnector>>,
    meanwhile: () => Promise<unknown> = async () => {},
  ) {
    const { TimeoutHelper } = await import('#/basics/TimeoutHelper')
    jest.spyOn(TimeoutHelper, 'timeout').mockImplementationOnce(async () => void (await meanwhile()))
    let settle: [onSnapshot: () => void, onError: (error: unknown) => void]
    const hear = () => new Promise<void>((resolve, reject) => (settle = [resolve, reject]))
    const first = hear()
    connector.listen('test', own('settings'), () => settle[0](), { onError: (error) => settle[1](error) })
    await first
    return hear
  }

  it('a listener goes on after each expired sign-in, even if the first new sign-in fails', async () => {
    const device = await signedInConnector('days@example.com')
    const hear = await listener(device)
    jest.spyOn(device.connector, 'signInWithMail').mockRejectedValueOnce({ code: 'auth/network-request-failed' })
    const { now } = Date
    for (const minutes of [2, 4]) {
      Date.now = () => now() + minutes * 60_000
      const again = hear()
      await device.sdk.signOut(device.sdk.auth)
      await again
    }
    Date.now = now
  })

  it('a listener goes on after a registration has changed the account’s password', async () => {
    const device = await signedInConnector('newcomer@example.com')
    const { auth, signOut, updatePassword } = device.sdk
    const newer = await connectorFor('newcomer@example.com', 'chosen')
    const hear = await listener(device, () => newer.reSignIn())
    if (auth.currentUser) await updatePassword(auth.currentUser, 'chosen')
    const again = hear()
    await signOut(auth)
    await again
  })
})

it('a long answer calls noteReceiving for its parts, and arrives complete', async () => {
  const text = '🐧'.repeat(100_000)
  cloud.write('SyncVersions/Long', text)
  const { database } = await cloud.newDevice()
  const heard = jest.spyOn(await import('./connectionCheck'), 'noteReceiving')
  expect(await database.read(path('SyncVersions', 'Long'))).toBe(text)
  expect(heard.mock.calls.length).toBeGreaterThan(5)
})
