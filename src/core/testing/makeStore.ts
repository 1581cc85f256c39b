import type { ApplicationServices } from '../ApplicationServices'
import { ApplicationStore } from '../ApplicationStore'
import { UserModel } from '../records/UserModel'
import { stateContainer } from '../state/stateContainer'

type Doubles = Record<string, jest.Mock>

interface Neighbours {
  commons?: object
  cloud?: object
  content?: object
  database?: object
  entries?: object
}

/** A store whose neighbours are doubles; `cloud`, `commons`, … say what they answer. Storage is real unless it is given. */
export function makeStore({ commons = {}, cloud = {}, content = {}, database, entries }: Neighbours = {}) {
  const storage = (name: string) => jest.requireActual(`#/storage/${name}`)[name]
  const doubles = {
    commons: {
      getRemoteEntry: jest.fn(async () => '0'),
      initializeCommons: jest.fn(async () => {}),
      isUrgentSyncNeeded: jest.fn(async () => false),
      syncCommons: jest.fn(async () => true),
      isUpToDate: jest.fn(() => false),
      once: jest.fn(async () => {}),
      onceWithin: jest.fn(async () => true),
      renew: jest.fn(async () => true),
      bringSponsor: jest.fn(async () => true),
      setTranslations: jest.fn(async () => {}),
      ...commons,
    } as Doubles,
    content: {
      setUser: jest.fn(),
      loadCoursesAndWords: jest.fn(async () => false),
      loadMilestones: jest.fn(async () => {}),
      ...content,
    } as Doubles,
    cloud: {
      syncUser: jest.fn(async () => {}),
      getFriends: jest.fn(async () => null),
      getAllStreaks: jest.fn(async () => null),
      setUserOnline: jest.fn(async () => {}),
      addStreaksHandler: jest.fn(() => 'streaks'),
      removeStreaksHandler: jest.fn(),
      addDuzuDuverInviteHandler: jest.fn(() => 'invites'),
      removeDuzuDuverInviteHandler: jest.fn(),
      removeDuzuDuverInvite: jest.fn(async () => {}),
      ...cloud,
    } as Doubles,
    matchService: { createMatchAndInviteUser: jest.fn(async () => true), offerBotMatch: jest.fn(async () => {}) },
    showMatchInvites: jest.fn(async () => {}),
    navigate: jest.fn(),
  }
  const services = {
    loadMainApp: async () => {},
    loadTraining: async () => {},
    createContentLoader: () => doubles.content,
    createCommonsLoader: () => doubles.commons,
    createDownloader: () => ({}),
    createCloudService: () => doubles.cloud,
    createLocalDatabaseService: (logger: object) => database ?? new (storage('LocalDatabaseService'))(logger),
    createAsyncStorageService: () => entries ?? new (storage('AsyncStorageService'))(),
    createUserServices: async () => ({ matchService: doubles.matchService }),
    showMatchInvites: doubles.showMatchInvites,
    setDatabaseOnline: jest.fn(),
  } as unknown as ApplicationServices
  const store = new ApplicationStore(stateContainer, services)
  store.setNavigationObjectToStore({ navigate: doubles.navigate })
  return { store, ...doubles }
}

export const makeUser = (id: number, firebaseId = '', others: object = {}) =>
  UserModel.createFromObject({ ID: id, FirebaseId: firebaseId, Mail: '', Password: null, Locale: 'en', ...others })
