import { testCloud } from '#/backend/testing/testCloud'
import type { SettingsModel } from '#/core/records/SettingsModel'
import type { UserModel } from '#/core/records/UserModel'
import { t } from '#/texts/texts'

jest.mock('#/platform/connectivity', () => ({ isConnected: async () => true, onConnectivityChange: () => () => {} }))
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))

const cloud = testCloud()
const ben = ['ben@quorvo.example', 'quorvo123'] as const

/** Ben's device, or somebody else's, signed in. */
async function openDevice(mail = ben[0] as string) {
  const { UserModel, FirebaseDatabaseService } = await cloud.device()
  const { makeStore } = await import('#/core/store/testStore')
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

test('a switch that has moved is kept on the device, and soon in the cloud', async () => {
  const { store, database } = await openDevice()
  const before = store.stateContainer.getState().user.userSettings.getSilentMode()
  const dispatch = jest.spyOn(store.stateContainer, 'dispatch')
  const shown = new Promise<SettingsModel>((resolve) => {
    dispatch.mockImplementation((action) => {
      if (action.type === 'LOAD_USER_SETTINGS') resolve(database.getSettings(store.user.getId()))
      return action
    })
  })
  const upload = jest.spyOn(store, 'requestUpload')
  const saving = store.setSilentMode(!before)
  expect((await shown).getSilentMode()).toBe(!before)
  await saving
  await Promise.all(upload.mock.results.map(({ value }) => value))
  expect(cloud.read(`users/${store.user.getFirebaseId()}/settings`)).toMatchObject({ SilentMode: !before })
})

describe('a deletion', () => {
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

  test('that the cloud refuses three times ends on the device, and the user is told', async () => {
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

  test('waits neither for a photo that can’t be deleted nor for a change of user, and removes nobody else', async () => {
    const { store, navigate, database, deleteFile, ...deletion } = await openDeletion('finn@quorvo.example')
    const { AppConfig } = await import('#/core/AppConfig')
    const { makeUser } = await import('#/core/store/testStore')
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

  test('goes on where the line broke, and the device forgets the learner last', async () => {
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
})
