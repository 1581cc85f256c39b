import { waitFor } from '@testing-library/react-native'
import { testCloud } from '#/backend/testing/testCloud'
import { EventModel, makeEvent } from '#/core/records/EventModel'
import { UserModel } from '#/core/records/UserModel'
import { WordModel } from '#/core/records/WordModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { makeStore } from '#/core/testing/makeStore'
import { DEFAULT_WEEKDAYS, ReminderService } from '#/notifications/ReminderService'
import { resetCredentials } from '#/platform/credentials'
import { list, readText, writeText } from '#/platform/files'
import { getScheduled } from '#/platform/notifications'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { ProfilePictureHelper } from '#/ui/people/ProfilePictureHelper'

jest.mock('#/platform/connectivity', () => ({ isConnected: async () => true, onConnectivityChange: () => () => {} }))

const cloud = testCloud()
const entries = new AsyncStorageService()
const CAT = { Word: 'gato', Misc: 'cat', Transde: 'Katze', Transbr: 'gato', Picture: 'cat.png', Distractors: ['perro'] }

/** Learners who never registered, each with a word of their own, which they have learnt. */
async function openPhone() {
  const { FirebaseDatabaseService } = await cloud.device()
  const { registerAnonymously } = await import('./registerAnonymously')
  const { store } = makeStore({ content: { resetProgressAllWords: jest.fn() } })
  const database = new LocalDatabaseService(store.logger)

  async function addLearner(name: string) {
    const { uid, mail, password } = await registerAnonymously(store.logger)
    const account = { FirebaseId: uid, Mail: mail, Password: password, Provider: 'Anonymous', QuorvoLeague: 'league' }
    const fields = { ...account, Name: name, Locale: 'en', OnboardingCompleted: true }
    const user = await database.createNewUser(UserModel.createFromObject(fields))
    const [id, service] = [user.getId(), new FirebaseDatabaseService(user, store.logger)]
    await database.createUserTablesWithoutUserLanguage(user)
    const title = `__${uid}__Personal`
    for (const language of ['Spanish', 'Italian']) {
      await service.addToDictionary(uid, language, 'Personal', 'verbaro_cat', CAT)
      await service.syncDictionary(user, [{ language, title: 'Personal' }], false)
    }
    // The device keeps its words.
    await database.deleteUserLanguage(id, 'Italian', title)
    await writeText(`/Spanish/${title}/cat.png`, name)
    const word = WordModel.createFromObject({ ID: 1, Package: 1 }, 'en')
    await database.setWordProgress(id, 'Spanish', title, word, true, true)
    await service.syncUser(user)
    return { id, uid, title }
  }

  /** All that the device and the cloud have of somebody, whose account may have another name by now. */
  async function describe(id: number) {
    const user = await database.getUser(id)
    const uid = user.getFirebaseId()
    const [course] = await database.getUserLanguages(user)
    const place = [course.getLanguage(), course.getTitle()] as const
    const [word] = await database.getAllWords(...place)
    const [event] = await database.getEvents(user)
    const { Courses, userLanguages, wordsProgress } = cloud.read(`users/${uid}`) as Record<string, object>
    const all = {
      ...{ place, word, Courses, userLanguages, wordsProgress, own: await database.getOwnCourses(uid) },
      learnt: (await database.getProgress(id, ...place)).map((progress) => progress.getWordId()),
      picture: await readText((word as unknown as { Picture: string }).Picture),
      index: await new SharedStorageService().isWordIdentifierInIndices(uid, 'verbaro_cat'),
      event: event?.getInsideTriggerValues(),
    }
    return JSON.parse(
      JSON.stringify(all)
        .replaceAll(uid, 'ACCOUNT')
        .replace(/"(LastUpdate|time)":\d+/g, '"$1":0'),
    )
  }
  return { store, database, addLearner, describe, FirebaseDatabaseService }
}

test('an unregistered user restored from a backup gets a new account with all data, and other users keep theirs', async () => {
  const { store, database, addLearner, describe, FirebaseDatabaseService } = await openPhone()
  const { AuthService } = await import('./AuthService')
  const { prepareAccount, regainAccount } = await import('./regainAccount')
  const { FirebaseStorageService } = await import('#/backend/FirebaseStorageService')
  const upload = jest.spyOn(FirebaseStorageService.prototype, 'uploadImage').mockResolvedValue()
  jest.spyOn(ProfilePictureHelper, 'getFriendProfilePicture').mockResolvedValue('photo')
  const [piet, kora] = [await addLearner('Piet'), await addLearner('Kora')]
  for (const { id } of [piet, kora]) {
    const won = [{ id: 1, value: { homeUserId: kora.uid, matchID: 'match' } }]
    const event = makeEvent({ eventId: EventModel.EVENT_IDS.LIVE_MATCH, insideTriggerValues: won })
    await database.addEvent(await database.getUser(id), event)
    await entries.saveAsyncDuzuduver(id, 'match', {})
  }
  await entries.setCurrentCourse('Spanish', kora.title)
  const before = await Promise.all([describe(kora.id), describe(piet.id)])
  const accounts = [kora, piet].map(({ uid }) => cloud.read(`users/${uid}`))

  // A backup brings neither the session nor the password.
  await new AuthService(store.logger).signOut()
  await resetCredentials(kora.uid)
  const locked = await database.getUser(kora.id)
  await store.setUser(locked)
  // The app has ended on the way to another account. It goes on with all that the device has.
  await database.beginAccount(kora.id, 'unfinished')
  expect((await database.getSyncBase(locked)).Beginning).toBe(true)
  await prepareAccount(store, locked)
  const user = await regainAccount(store, locked)
  if (!user) throw new Error('The learner is still locked out')
  const service = new FirebaseDatabaseService(user, store.logger)
  await service.syncUser(user)

  const account = user.getFirebaseId()
  expect(account).not.toBe(kora.uid)
  expect(await Promise.all([describe(kora.id), describe(piet.id)])).toEqual(before)
  expect([kora, piet].map(({ uid }) => cloud.read(`users/${uid}`))).toEqual(accounts)
  expect(await list('/Spanish')).toEqual([piet.title, `__${account}__Personal`])
  expect(await entries.getCurrentCourse()).toEqual({ language: 'Spanish', title: `__${account}__Personal` })
  expect((await database.getUser(kora.id)).getQuorvoLeague()).not.toBe('league')
  expect(upload.mock.calls).toEqual([['photo', `Users/${account}/profile-picture.jpg`]])
  // The other player's side of an open match would seem to be the own one.
  const openMatches = [kora, piet].map(async ({ id }) => Object.keys((await entries.getAsyncDuzuduveres(id)) ?? {}))
  expect(await Promise.all(openMatches)).toEqual([[], ['match']])

  // Another word gets another number, and who has a password keeps the account.
  await service.addToDictionary(account, 'Spanish', 'Personal', 'verbaro_dog', { Word: 'perro', Misc: 'dog' })
  await service.syncDictionary(user, [{ language: 'Spanish', title: 'Personal' }], false)
  const words = await database.getAllWords('Spanish', `__${account}__Personal`)
  expect(words.map(({ ID, Word }) => [ID, Word])).toEqual([
    [1, 'gato'],
    [2, 'perro'],
  ])
  expect(await prepareAccount(store, await database.getUser(kora.id))).toBe(false)
})

test('an unregistered account is replaced if another phone has deleted it, and needs a login if that has registered it', async () => {
  const { store, database, addLearner, describe } = await openPhone()
  const { AuthService } = await import('./AuthService')
  const { startWithUser } = await import('./startWithUser')
  const auth = new AuthService(store.logger)
  const signIn = async ({ id }: { id: number }) => {
    const user = await database.getUser(id)
    await auth.signInWithMail(user.getMail(), `${user.getPassword()}`)
    return user
  }
  const [mia, noa] = [await addLearner('Mia'), await addLearner('Noa')]
  const before = await describe(mia.id)

  let user = await signIn(mia)
  await auth.firebaseConnector.deleteFirebaseUser(mia.uid)
  await auth.deleteCurrentUser('Anonymous', user.getMail(), user.getPassword(), mia.uid)
  expect(await startWithUser(store, user)).toMatchObject({ needsLogin: false })
  const account = store.user.getFirebaseId()
  expect(account).not.toBe(mia.uid)
  expect(await auth.getCurrentUser(account)).not.toBeNull()
  const { FirebaseDatabaseService } = await cloud.device()
  await new FirebaseDatabaseService(store.user, store.logger).syncUser(store.user)
  expect(await describe(mia.id)).toEqual(before)

  user = await signIn(noa)
  const { updateEmail } = await import('firebase/auth')
  const session = await auth.getCurrentUser(noa.uid)
  if (session) await updateEmail(session, 'noa@example.org')
  expect(await startWithUser(store, user)).toEqual({ needsLogin: true, mail: '' })
  expect((await database.getUser(noa.id)).getFirebaseId()).toBe(noa.uid)
})

test('a start asks for the login and cancels reminders if another phone has deleted and recreated the account', async () => {
  const { store, database, addLearner } = await openPhone()
  const { AuthService } = await import('./AuthService')
  const { startWithUser } = await import('./startWithUser')
  const auth = new AuthService(store.logger)
  const user = await database.getUser((await addLearner('Lea')).id)
  const [mail, password] = [user.getMail(), `${user.getPassword()}`]
  user.setProvider('Mail')
  await auth.deleteCurrentUser('Mail', mail, password, user.getFirebaseId())
  await auth.registerWithMail(mail, password)
  await new ReminderService().saveAndSetReminders(user.getId(), new Date(), DEFAULT_WEEKDAYS, store.logger)
  expect(await getScheduled()).toHaveLength(7)
  expect(await startWithUser(store, user)).toEqual({ needsLogin: true, mail })
  await waitFor(async () => expect(await getScheduled()).toEqual([]))
})
