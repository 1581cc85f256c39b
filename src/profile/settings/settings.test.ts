import { testCloud } from '#/backend/testing/testCloud'
import type { SettingsModel } from '#/core/records/SettingsModel'
import type { UserModel } from '#/core/records/UserModel'

jest.mock('#/platform/connectivity', () => ({ isConnected: async () => true, onConnectivityChange: () => () => {} }))
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))

const cloud = testCloud()
const ben = ['ben@quorvo.example', 'quorvo123'] as const

/** Ben's device, signed in. */
async function openDevice() {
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
    const { uid } = await auth.signInWithMail(...ben)
    return enterAccount(
      store,
      UserModel.createFromObject({ FirebaseId: uid, Mail: ben[0], Password: ben[1] }),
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
  const saving = store.changeSetting('SilentMode', !before)
  expect((await shown).getSilentMode()).toBe(!before)
  await saving
  await Promise.all(upload.mock.results.map(({ value }) => value))
  expect(cloud.read(`users/${store.user.getFirebaseId()}/settings`)).toMatchObject({ SilentMode: !before })
})

test('a deletion that fails half-way goes on where it stopped, until the account is gone everywhere', async () => {
  const { store, navigate, database, auth, FirebaseDatabaseService } = await openDevice()
  const { deleteAccount } = await import('./deleteAccount')
  const { alert } = await import('#/platform/alerts')
  const { FirebaseStorageService } = await import('#/backend/FirebaseStorageService')
  // The cloud's library loads and deletes files by means that only a browser or a phone has.
  const { auth: session, signOut } = await import('#/backend/sdk')
  const deleteFile = jest.spyOn(FirebaseStorageService.prototype, 'deleteFile').mockImplementation(async () => {
    if (!session.currentUser) throw new Error('Only for who is signed in')
  })
  const firebaseId = store.user.getFirebaseId()
  const retry = jest.fn()

  store.isConnected = false
  await deleteAccount(store, { navigate }, retry)
  expect([jest.mocked(alert).mock.calls.length, (await database.getUsers()).length]).toEqual([1, 1])

  store.isConnected = true
  await signOut(session)
  const fail = jest.spyOn(FirebaseDatabaseService.prototype, 'deleteFirebaseUser').mockImplementationOnce(async () => {
    store.isConnected = false
    setTimeout(() => {
      store.isConnected = true
    }, 100)
    throw new Error('The connection is lost')
  })
  await deleteAccount(store, { navigate }, retry)
  expect(fail).toHaveBeenCalledTimes(2)
  expect(deleteFile.mock.calls).toEqual([[`Users/${firebaseId}/profile-picture.jpg`]])
  expect(cloud.read(`users/${firebaseId}`)).toBeNull()
  expect(await database.getUsers()).toEqual([])
  expect(navigate).toHaveBeenLastCalledWith('StartStack', expect.anything())
  expect(jest.mocked(alert)).toHaveBeenCalledTimes(1)
  await expect(auth.signInWithMail(...ben)).rejects.toBeDefined()
})
