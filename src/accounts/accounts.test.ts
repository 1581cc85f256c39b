import { waitFor } from '@testing-library/react-native'
import { testCloud } from '#/backend/testing/testCloud'
import { AppConfig } from '#/core/AppConfig'

jest.mock('#/platform/connectivity', () => ({ isConnected: async () => true, onConnectivityChange: () => () => {} }))

const cloud = testCloud()
const anna = ['anna@quorvo.example', 'quorvo123'] as const
const ben = ['ben@quorvo.example', 'quorvo123'] as const
const clara = ['clara@hotels.example', 'quorvo123'] as const

/** The account screens' steps on a device, with the cloud's sample accounts. */
async function openDevice(doubles: Parameters<typeof import('#/core/testing/makeStore').makeStore>[0] = {}) {
  const { UserModel, FirebaseDatabaseService } = await cloud.device()
  const { makeStore } = await import('#/core/testing/makeStore')
  const { LocalDatabaseService } = await import('#/storage/LocalDatabaseService')
  const { AuthService } = await import('./AuthService')
  const { beginSignIn, enterAccount } = await import('./enterAccount')
  const content = { loadCoursesAndWords: jest.fn(async () => false), loadMilestones: jest.fn(async () => {}) }
  const { store } = makeStore({ content, ...doubles })
  const database = new LocalDatabaseService(store.logger)
  const auth = new AuthService(store.logger)
  for (const user of await database.getUsers()) await database.deleteUser(user.getId())

  const signIn = async ([mail, password]: readonly [string, string], attempt = beginSignIn(store)) => {
    const { uid } = await auth.signInWithMail(mail, password)
    const account = UserModel.createFromObject({ FirebaseId: uid, Mail: mail, Password: password })
    return enterAccount(store, account, attempt)
  }
  const activeUser = async () => (await database.getUsers()).find((user) => user.getActive())?.getName()
  return { store, database, auth, signIn, activeUser, beginSignIn, FirebaseDatabaseService }
}

describe('a login', () => {
  test('keeps the password that was just used, also when the device is ahead of the cloud', async () => {
    const { store, database, signIn } = await openDevice()
    expect(await signIn(anna)).toBe('entered')
    await database.finishLesson(store.user, 'lesson', 1_000_000)
    store.user.setPassword('of last year')
    await database.updateUser(store.user)

    expect(await signIn(anna)).toBe('entered')
    const users = await database.getUsers()
    expect(users.map((user) => [user.getMail(), user.getPassword(), user.getActive()])).toEqual([[...anna, true]])
  })

  test('waits for the names of courses that are still being installed', async () => {
    const names = { EnglishBeginner: { de: 'Englisch 1' } }
    const initializeCommons = async () => {
      await new Promise((resolve) => setTimeout(resolve, 500))
      const { AsyncStorageService } = await import('#/storage/AsyncStorageService')
      await new AsyncStorageService().setCoursesDisplayNamesTranslations(names)
    }
    const { store, signIn } = await openDevice({ commons: { initializeCommons } })
    await signIn(anna)
    expect(store.coursesTranslations.DisplayNames).toEqual(names)
  })

  test('stores no user if the account belongs to the other edition', async () => {
    const { signIn, database } = await openDevice()
    expect(await signIn(clara)).toBe('other edition')
    expect(await database.getUsers()).toEqual([])
  })

  test('changes nothing if another user has signed in or out meanwhile', async () => {
    const { store, database, signIn, activeUser, beginSignIn } = await openDevice()
    const late = beginSignIn(store)
    await signIn(ben)
    expect(await signIn(anna, late)).toBe('overtaken')
    expect([store.user.getName(), await activeUser()]).toEqual(['Ben', 'Ben'])

    const later = beginSignIn(store)
    await database.deactivateUsers()
    store.clearUser()
    expect(await signIn(anna, later)).toBe('overtaken')
    expect([store.user.getName(), await activeUser()]).toEqual(['', undefined])
  })

  test('succeeds although the current user is synced meanwhile', async () => {
    const { store, signIn, beginSignIn } = await openDevice()
    await signIn(ben)
    const attempt = beginSignIn(store)
    await store.syncUser(store.user)
    expect(await signIn(anna, attempt)).toBe('entered')
    expect(store.user.getName()).toBe('Anna')
  })
})

test.each([
  ['quorvo', { CompanyID: 7 }, null, true],
  ['quorvo', { CompanyID: null }, [], false],
  ['quorvo', {}, [{ SponsorID: 100_001 }], true],
  ['quorvo', {}, [{ SponsorID: 100_000 }], false],
  ['t8feldor', { CompanyID: 7 }, [{ SponsorID: 100_000 }], false],
  ['t8feldor', {}, [{ SponsorID: 99_999 }], true],
  ['t8feldor', {}, null, false],
] as const)(
  'in the edition %s, isWrongAppVersion for %j with sponsors %j returns %s',
  async (FORK, details, sponsors, isWrong) => {
    const { isWrongAppVersion } = await import('./enterAccount')
    const replaced = jest.replaceProperty(AppConfig, 'FORK', FORK)
    expect(isWrongAppVersion(details, sponsors as { SponsorID: number }[] | null)).toBe(isWrong)
    replaced.restore()
  },
)

test('forgetUser removes the user’s push token, own words and reminders from this device only', async () => {
  const { store, database, signIn, auth } = await openDevice()
  await signIn(anna)
  const { user } = store
  const tokens = () => cloud.read(`users/${user.getFirebaseId()}/notificationTokens`)
  cloud.write(`users/${user.getFirebaseId()}/notificationTokens`, ['token', 'of another device'])
  await auth.signOut()
  // Somebody else may begin at once.
  await auth.signInWithMail(...ben)
  const files = await import('#/platform/files')
  const { SharedStorageService } = await import('#/core/SharedStorageService')
  const shared = new SharedStorageService()
  const ownFile = `/German/__${user.getFirebaseId()}__Personal/dog.png`
  for (const path of [ownFile, '/German/__ben__Personal/dog.png', '/German/Basic/dog.png'])
    await files.writeText(path, '')
  for (const id of [user.getFirebaseId(), 'ben']) await shared.addWordsToIndex(id, 'de', ['dog'], [])
  const { ReminderService } = await import('#/notifications/ReminderService')
  const reminder = { fireInDays: 3, title: 'The team needs you', content: '' }
  await new ReminderService().scheduleSponsorReminders([reminder], store.logger)
  const { forgetUser } = await import('./forgetUser')
  await forgetUser(user, store.logger)
  expect(await (await import('#/platform/notifications')).getScheduled()).toEqual([])
  expect(await files.list('/German')).toEqual(['__ben__Personal', 'Basic'])
  expect(await shared.isWordInIndices(user.getFirebaseId(), 'dog')).toEqual([])
  expect(await shared.isWordInIndices('ben', 'dog')).toEqual(['de'])
  expect([Object.values(tokens() ?? {}), await database.getUsers()]).toEqual([['of another device'], []])
  expect((await auth.firebaseConnector.getCurrentUser())?.email).toBe(ben[0])
})

test('logOut ends the user’s pushes on this device, and clears their shared data and standings', async () => {
  const { store, signIn } = await openDevice()
  const { SharedStorageService } = await import('#/core/SharedStorageService')
  await signIn(anna)
  const standingsOverview = { place: 3, score: 700, participants: 9 }
  store.stateContainer.dispatch({ type: 'SET_CHALLENGE_DATA_STANDINGS_ASYNC', standingsOverview })
  const place = `users/${store.user.getFirebaseId()}/notificationTokens`
  cloud.write(place, ['token', 'of another device'])
  const { logOut } = await import('./logOut')
  await logOut(store, { navigate: () => {} })
  await waitFor(async () => expect(await new SharedStorageService().getUser()).toBeNull())
  expect(store.stateContainer.getState().challenge.standingsOverview.score).toBe(0)
  await signIn(ben)
  await waitFor(() => expect(Object.values(cloud.read(place) ?? {})).toEqual(['of another device']))
})

test('after a password was changed elsewhere, a user who has left gets no pushes on this device', async () => {
  const { store, auth, signIn } = await openDevice()
  await signIn(anna)
  const { user } = store
  const place = `users/${user.getFirebaseId()}/notificationTokens`
  cloud.write(place, ['token'])
  await auth.signOut()
  user.setPassword('of last year')
  const { endPushes } = await import('./endPushes')
  await endPushes(user)
  const { getPushToken } = await import('#/platform/notifications')
  expect(cloud.read(place)).not.toContain(await getPushToken())
})

describe('a registration', () => {
  test('goes on with the account of the user, even when somebody else is signed in', async () => {
    const { store, auth, signIn } = await openDevice()
    const { getAccountOf } = await import('./takeAccount')
    await signIn(anna)
    await auth.signInWithMail(...ben)
    expect(await getAccountOf(store.user, auth)).toMatchObject({ email: anna[0] })
    await auth.signOut()
    expect(await getAccountOf(store.user, auth)).toMatchObject({ email: anna[0] })
  })

  test.each(['mail', 'google'])(
    'by %s still uploads the points to the new account if the app was closed in between',
    async (way) => {
      const { store, database, auth, signIn, FirebaseDatabaseService } = await openDevice()
      const { takeAccount } = await import('./takeAccount')
      const { ProfilePictureHelper } = await import('#/ui/people/ProfilePictureHelper')
      jest.spyOn(ProfilePictureHelper, 'getFriendProfilePicture').mockResolvedValue('')
      await signIn(anna)
      const { user } = store
      const { google } = await import('#/platform/signIn')
      const mail = `${way}@example.org`
      const idToken = JSON.stringify({ sub: mail, email: mail, exp: Date.now() })
      jest.spyOn(google, 'signIn').mockResolvedValue({ idToken, mail })
      // Nobody can sign in to the former account any more.
      const account =
        way === 'mail' ? await auth.registerWithMail(mail, 'secret') : (await auth.registerWithGoogle(null)).user
      const ended = new Promise<void>((end) => {
        jest.spyOn(FirebaseDatabaseService.prototype, 'updateUser').mockImplementationOnce(() => {
          end()
          return new Promise(() => {})
        })
      })
      takeAccount(store, user, AppConfig.PROVIDER.MAIL, account, 'secret').catch(() => {})
      await ended
      // What still ran for the former account comes late.
      const service = new FirebaseDatabaseService(user, store.logger)
      await expect(service.syncUser(user)).rejects.toThrow()

      const registered = await database.getUser(user.getId())
      const score = (await database.getStatistics(user.getId())).getScore()
      for (const _ of ['the next start', 'a later one'])
        await new FirebaseDatabaseService(registered, store.logger).syncUser(registered)
      expect(cloud.read(`users/${account.uid}/statistics`)).toMatchObject({ Score: score })
      expect((await database.getStatistics(user.getId())).getScore()).toBe(score)
    },
  )

  test('whose password can’t be stored leaves the user their old account, and a retry works', async () => {
    const { store, database, auth, signIn } = await openDevice()
    const { takeAccount } = await import('./takeAccount')
    const { ProfilePictureHelper } = await import('#/ui/people/ProfilePictureHelper')
    jest.spyOn(ProfilePictureHelper, 'getFriendProfilePicture').mockResolvedValue('')
    await signIn(anna)
    const { user } = store
    const register = async () => {
      const account = await auth.registerWithMail('nina@example.org', 'secret')
      await takeAccount(store, user, AppConfig.PROVIDER.MAIL, account, 'secret')
    }
    const mails = async () => [store.user, await database.getUser(user.getId())].map((record) => record.getMail())
    const { EncryptionHelper } = await import('#/core/EncryptionHelper')
    jest.spyOn(EncryptionHelper, 'encryptUserCredentialsFromModel').mockRejectedValueOnce(new Error('locked'))

    await expect(register()).rejects.toThrow('locked')
    expect(await mails()).toEqual([anna[0], anna[0]])
    await register()
    expect(await mails()).toEqual(['nina@example.org', 'nina@example.org'])
  })

  test('fails with a network error if the connection dies', async () => {
    const { store, signIn, FirebaseDatabaseService } = await openDevice()
    const { takeAccount } = await import('./takeAccount')
    await signIn(anna)
    const { setLineDead } = await import('#/platform/lineState')
    jest.spyOn(FirebaseDatabaseService.prototype, 'updateUser').mockImplementationOnce(() => {
      setLineDead(true)
      return new Promise(() => {})
    })
    const account = { uid: store.user.getFirebaseId(), email: anna[0] }
    const registration = takeAccount(store, store.user, AppConfig.PROVIDER.MAIL, account, anna[1])
    await expect(registration).rejects.toMatchObject({ code: 'auth/network-request-failed' })
    setLineDead(false)
  })

  test('keeps its new password when a sync that began earlier ends', async () => {
    let answer = (_device: null) => {}
    const getLatestDeviceId = () =>
      new Promise<null>((resolve) => {
        answer = resolve
      })
    const { store, database, signIn } = await openDevice({
      cloud: { getLatestDeviceId, getUserComplete: () => Promise.reject(new Error('offline')) },
    })
    const { takeAccount } = await import('./takeAccount')
    await signIn(anna)
    const sync = store.syncUser(store.user)
    const account = { uid: store.user.getFirebaseId(), email: anna[0] }
    await takeAccount(store, store.user, AppConfig.PROVIDER.MAIL, account, 'new-password')
    answer(null)
    await sync
    expect((await database.getUsers()).map((user) => user.getPassword())).toEqual(['new-password'])
  })

  test('keeps what was changed while Google or Apple asked', async () => {
    const { store, database, signIn } = await openDevice()
    const { takeAccount } = await import('./takeAccount')
    await signIn(anna)
    const { user } = store
    await store.changeUser(user.getId(), (record) => record.setName('Annika'))
    await takeAccount(store, user, AppConfig.PROVIDER.MAIL, { uid: user.getFirebaseId(), email: anna[0] }, anna[1])
    expect([store.user.getName(), (await database.getUser(user.getId())).getName()]).toEqual(['Annika', 'Annika'])
  })

  test('accepts the invitations that came before it; one that fails holds up no other', async () => {
    const { store, database, signIn, FirebaseDatabaseService } = await openDevice()
    const { takeAccount } = await import('./takeAccount')
    await signIn(anna)
    const { user } = store
    const id = user.getFirebaseId()
    const friend = { friendData: { name: 'Ben', character: '0-m-1' }, eventPairKey: 'pair', matchInvite: false }
    await database.addInvitation(user, 'FRIEND', 'not/an/id', { ...friend, friendUserId: 'not/an/id' })
    await database.addInvitation(user, 'MATCH', 'ended', { eventPairKey: 'pair' })
    cloud.write('users/someFriend/user/Locale', 'de')
    await database.addInvitation(user, 'FRIEND', 'someFriend', { ...friend, friendUserId: 'someFriend' })

    await takeAccount(store, user, AppConfig.PROVIDER.MAIL, { uid: id, email: anna[0] }, anna[1])
    expect(await database.getInvitations(user)).toEqual([])
    const service = new FirebaseDatabaseService(user, store.logger)
    expect(Object.keys((await service.getFriends(id)) ?? {})).toContain('someFriend')
    const events = await database.getEvents(user)
    expect(events.filter((event) => event.getPairKey() === 'pair').map((event) => event.getEventName())).toEqual([
      'FRIEND_REQUEST_RECEIVED',
    ])
  })
})
