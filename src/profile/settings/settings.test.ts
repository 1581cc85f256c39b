import type { User } from 'firebase/auth'
import { testCloud } from '#/backend/testing/testCloud'
import type { SettingsModel } from '#/core/records/SettingsModel'
import type { UserModel } from '#/core/records/UserModel'
import { t } from '#/texts/texts'

jest.mock('#/platform/connectivity', () => ({ isConnected: async () => true, onConnectivityChange: () => () => {} }))
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))

const cloud = testCloud()
const ben = ['ben@quorvo.example', 'quorvo123'] as const

/** Ben's device, or another user's, signed in. */
async function openDevice(mail = ben[0] as string) {
  const { UserModel, FirebaseDatabaseService } = await cloud.device()
  const { makeStore } = await import('#/core/testing/makeStore')
  const { LocalDatabaseService } = await import('#/storage/LocalDatabaseService')
  const { AuthService } = await import('#/accounts/AuthService')
  const { beginSignIn, enterAccount } = await import('#/accounts/enterAccount')
  const content = { loadCoursesAndWords: jest.fn(async () => false), loadMilestones: jest.fn(async () => {}) }
  const syncUser = (user: UserModel) => new FirebaseDatabaseService(user, store.logger).syncUser(user)
  const { store, navigate } = makeStore({ content, cloud: { syncUser } })
  const database = new LocalDatabaseService(store.logger)
  const auth = new AuthService(store.logger)
  const signIn = async () => {
    const { uid } = await auth.signInWithMail(mail, ben[1])
    return enterAccount(
      store,
      UserModel.createFromObject({ FirebaseId: uid, Mail: mail, Password: ben[1] }),
      beginSignIn(store),
    )
  }
  await signIn()
  return { store, navigate, database, auth, FirebaseDatabaseService }
}

test('a changed setting is stored on the device, and then in the cloud', async () => {
  const { store, database } = await openDevice()
  const before = store.stateContainer.getState().user.userSettings.getSilentMode()
  const dispatch = jest.spyOn(store.stateContainer, 'dispatch')
  const shown = new Promise<SettingsModel>((resolve) => {
    dispatch.mockImplementation((action) => {
      if (action.type === 'LOAD_USER_SETTINGS') resolve(database.getSettings(store.user.getId()))
      return action
    })
  })
  const upload = jest.spyOn(store, 'requestSync')
  const saving = store.setSilentMode(!before)
  expect((await shown).getSilentMode()).toBe(!before)
  await saving
  await Promise.all(upload.mock.results.map(({ value }) => value))
  expect(cloud.read(`users/${store.user.getFirebaseId()}/settings`)).toMatchObject({ SilentMode: !before })
})

describe('an account deletion', () => {
  afterEach(() => jest.restoreAllMocks())

  async function openDeletion(mail?: string) {
    const device = await openDevice(mail)
    const { store, navigate } = device
    const { deleteAccount } = await import('./deleteAccount')
    const { alert } = await import('#/platform/alerts')
    const { FirebaseStorageService } = await import('#/backend/FirebaseStorageService')
    const { auth: session, signOut } = await import('#/backend/sdk')
    // The cloud's library loads and deletes files by means that only a browser or a phone has.
    const deleteFile = jest.spyOn(FirebaseStorageService.prototype, 'deleteFile').mockImplementation(async () => {
      if (!session.currentUser) throw new Error('Only for who is signed in')
    })
    const alerts = jest.mocked(alert).mock.calls
    alerts.length = 0
    return {
      ...device,
      deleteFile,
      signOut: () => signOut(session),
      start: () => deleteAccount(store, { navigate }, () => {}),
      told: () => alerts.map(([, message]) => message),
      /** Presses the button of the latest alert, and waits for what follows. */
      async retry() {
        const before = alerts.length
        alerts.at(-1)?.[2]?.[0].onPress?.()
        while (alerts.length === before && navigate.mock.calls.length === 0)
          await new Promise((resolve) => setTimeout(resolve, 5))
      },
    }
  }

  test('removes the user from the device and shows an error after three refusals', async () => {
    const { store, database, deleteFile, FirebaseDatabaseService, ...deletion } = await openDeletion()
    const { AppConfig } = await import('#/core/AppConfig')
    jest.replaceProperty(AppConfig, 'PAUSE_BEFORE_RETRY', 1)
    const refused = jest.spyOn(FirebaseDatabaseService.prototype, 'deleteFirebaseUser')
    refused.mockRejectedValue(new Error('Out of order'))
    await deletion.start()
    expect(refused).toHaveBeenCalledTimes(3)
    expect(deletion.told()).toEqual([t('ALERT__OTHER_ERROR_MESSAGE')])
    expect(await database.getUsers()).toEqual([])
    expect(cloud.read(`users/${store.user.getFirebaseId()}`)).not.toBeNull()
  })

  test('continues if the photo can’t be deleted or the user changes, and removes no other user', async () => {
    const { store, navigate, database, deleteFile, ...deletion } = await openDeletion('finn@quorvo.example')
    const { AppConfig } = await import('#/core/AppConfig')
    const { makeUser } = await import('#/core/testing/makeStore')
    jest.replaceProperty(AppConfig, 'PAUSE_BEFORE_RETRY', 1)
    const firebaseId = store.user.getFirebaseId()
    const next = await database.createNewUser(makeUser(0, 'david', { Name: 'David', OnboardingCompleted: true }))
    deleteFile.mockImplementation(async () => {
      await store.setUser(next)
      throw new Error('Out of order')
    })
    await deletion.start()
    expect(cloud.read(`users/${firebaseId}`)).toBeNull()
    expect((await database.getUsers()).map((user) => user.getName())).toEqual(['David'])
    expect([store.user.getName(), navigate.mock.calls, deletion.told()]).toEqual(['David', [], []])
    await database.deleteUser(next.getId())
  })

  test('resumes after a lost connection, and removes the user from the device last', async () => {
    const { store, database, auth, FirebaseDatabaseService, ...deletion } = await openDeletion()
    const { SharedStorageService } = await import('#/core/SharedStorageService')
    const files = await import('#/platform/files')
    const { AsyncStorageService } = await import('#/storage/AsyncStorageService')
    const firebaseId = store.user.getFirebaseId()
    const offline = t('ALERT__NO_CONNECTION_MESSAGE')
    await new AsyncStorageService().setItem(firebaseId, '2021')
    await files.writeText(`Users/${firebaseId}2021.jpg`, 'photo')

    store.isConnected = false
    await deletion.start()
    await deletion.retry()
    expect(deletion.told()).toEqual([offline, offline])
    expect(deletion.deleteFile).not.toHaveBeenCalled()

    store.isConnected = true
    await deletion.signOut()
    jest.spyOn(FirebaseDatabaseService.prototype, 'deleteFirebaseUser').mockImplementationOnce(async () => {
      throw { code: 'auth/network-request-failed' }
    })
    await deletion.retry()
    expect(deletion.told()).toEqual([offline, offline, offline])
    expect(await database.getUsers()).toHaveLength(1)
    expect((await new SharedStorageService().getUser())?.getPassword()).toBe(ben[1])

    await deletion.retry()
    expect(deletion.deleteFile.mock.calls).toEqual([[`Users/${firebaseId}/profile-picture.jpg`]])
    expect(cloud.read(`users/${firebaseId}`)).toBeNull()
    await expect(auth.signInWithMail(...ben)).rejects.toMatchObject({ code: 'auth/user-not-found' })
    expect(await database.getUsers()).toEqual([])
    expect(await new SharedStorageService().getUser()).toBeNull()
    expect(await files.exists(`Users/${firebaseId}2021.jpg`)).toBe(false)
    expect(deletion.told()).toHaveLength(3)
  })

  test('is finished by the next start if the app was closed, and cancels the reminders', async () => {
    const { store, navigate, database, auth, FirebaseDatabaseService, ...deletion } = await openDeletion(
      'david@anonymous.quorvo.example',
    )
    const { AuthService } = await import('#/accounts/AuthService')
    const { DeletionNote } = await import('#/accounts/DeletionNote')
    const { deleteAccount } = await import('./deleteAccount')
    const { ReminderService } = await import('#/notifications/ReminderService')
    const { getScheduled } = await import('#/platform/notifications')
    const { user } = store
    await new ReminderService().loadAndSetReminders(user.getId(), store.logger)
    const call = { fireInDays: 2, title: 'The team needs you', content: '' }
    await new ReminderService().scheduleSponsorReminders([call], store.logger)
    let goOn = () => {}
    const ended = new Promise<void>((end) => {
      jest.spyOn(AuthService.prototype, 'deleteCurrentUser').mockImplementationOnce(() => {
        end()
        return new Promise((resolve) => (goOn = resolve))
      })
    })
    const interrupted = deletion.start()
    await ended
    expect([await DeletionNote.exists(user), cloud.read(`users/${user.getFirebaseId()}`)]).toEqual([true, null])

    store.clearUser()
    const [again] = await database.getUsers()
    const broken = jest.spyOn(FirebaseDatabaseService.prototype, 'deleteFirebaseUser')
    broken.mockRejectedValueOnce({ code: 'auth/network-request-failed' })
    await deleteAccount(store, { navigate }, () => {}, again)
    expect([await DeletionNote.exists(user), deletion.told()]).toEqual([true, [t('ALERT__NO_CONNECTION_MESSAGE')]])
    await deleteAccount(store, { navigate }, () => {}, again)
    expect([await database.getUsers(), await getScheduled(), deletion.told().length]).toEqual([[], [], 1])
    expect(await DeletionNote.exists(user)).toBe(false)
    await expect(auth.signInWithMail(user.getMail(), ben[1])).rejects.toMatchObject({ code: 'auth/user-not-found' })
    goOn()
    await interrupted
  })

  test('deletes nothing once the password was changed elsewhere, and leads to the login', async () => {
    const { store, database, auth, ...deletion } = await openDeletion('anna@quorvo.example')
    const { navigationRef } = await import('#/core/navigationRef')
    jest.spyOn(navigationRef, 'isReady').mockReturnValue(true)
    const navigate = jest.spyOn(navigationRef, 'navigate').mockImplementation()
    const { updatePassword } = await import('firebase/auth')
    const { user } = store
    const account = (await auth.getCurrentUser(user.getFirebaseId())) as User
    await updatePassword(account, 'a newer one')
    await deletion.start()
    expect(navigate).toHaveBeenLastCalledWith('Login', { loginMail: 'anna@quorvo.example' })
    expect(cloud.read(`users/${user.getFirebaseId()}`)).not.toBeNull()
    expect((await database.getUsers()).map((each) => each.getName())).toEqual(['Anna'])
    await updatePassword(account, ben[1])
  })

  test('signs in with Google again if the last sign-in is too old', async () => {
    const { store, database, auth, ...deletion } = await openDeletion('anna@quorvo.example')
    const { google } = await import('#/platform/signIn')
    const { user } = store
    const token = (exp: number) => JSON.stringify({ sub: 'anna', email: 'anna@quorvo.example', exp })
    const mail = user.getMail()
    jest.mocked(google.signIn).mockResolvedValueOnce({ idToken: token(Date.now()), mail })
    await auth.registerWithGoogle(await auth.getCurrentUser(user.getFirebaseId()))
    user.setProvider('Google')
    user.setPassword({ providerId: 'google.com', token: token(1), mail })
    const later = Date.now() + 2 * 3_600_000
    jest.spyOn(Date, 'now').mockImplementation(() => later)

    // Closing Google's dialog cancels the deletion.
    jest.mocked(google.signIn).mockRejectedValueOnce({ code: '12501' })
    await deletion.start()
    expect([deletion.told(), cloud.read(`users/${user.getFirebaseId()}`)]).toEqual([[], expect.anything()])

    jest.mocked(google.signInSilently).mockResolvedValueOnce({ idToken: token(later), mail })
    await deletion.start()
    expect([await database.getUsers(), deletion.told()]).toEqual([[], []])
    await expect(auth.signInWithMail(mail, ben[1])).rejects.toMatchObject({ code: 'auth/user-not-found' })
  })
})
