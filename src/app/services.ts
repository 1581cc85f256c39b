import { Downloader } from '#/backend/Downloader'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { firstScreenShown } from '#/basics/firstScreen'
import { CommonsLoader } from '#/content/CommonsLoader'
import { ContentLoader } from '#/content/ContentLoader'
import type { ApplicationServices } from '#/core/ApplicationServices'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/** Common data can stay as it is for a moment: renewing it would hold up the first screen. */
class PatientCommonsLoader extends CommonsLoader {
  async getRemoteEntry(name?: string) {
    await firstScreenShown
    return super.getRemoteEntry(name)
  }

  async initializeCommons() {
    await firstScreenShown
    return super.initializeCommons()
  }
}

let wasOffline = false

/** The cloud's library begins connected, and is too large to be loaded just to hear that. */
async function setDatabaseOnline(isOnline: boolean) {
  if (isOnline && !wasOffline) return
  wasOffline = true
  const { database, goOffline, goOnline } = await import('#/backend/sdk')
  if (isOnline) goOnline(database)
  else goOffline(database)
}

/** What lower folders need of higher ones. */
export const ownServices: ApplicationServices = {
  loadMainApp: async () => (await import('./navigation/loadMainApp')).loadMainApp(),
  async loadTraining() {
    const { preload } = await import('./navigation/routeScreens')
    return Promise.all([preload('TrainingSessionManager'), preload('IntroTraining'), preload('Training')])
  },
  loadPopup: async (route) => (await import('./navigation/routeScreens')).preload(route),
  createContentLoader: (logger) => new ContentLoader(logger),
  createCommonsLoader: (logger) => new PatientCommonsLoader(logger),
  createDownloader: () => new Downloader(),
  createCloudService: (user, logger) => new FirebaseDatabaseService(user, logger),
  createLocalDatabaseService: (logger) => new LocalDatabaseService(logger),
  createAsyncStorageService: () => new AsyncStorageService(),
  setDatabaseOnline(isOnline) {
    setDatabaseOnline(isOnline).catch((error) => console.warn('The cloud’s library could not be loaded', error))
  },
  createUserServices: async (store) => ({
    ...(await import('#/training/userServices')).createTrainingServices(store),
    matchService: new (await import('#/match/MatchService')).MatchService(store),
  }),
  showMatchInvites: async (...invites) => (await import('#/match/MatchInvitesService')).showMatchInvites(...invites),
  dictionaryMedia: {
    storeImage: async (...file) =>
      new (await import('#/dictionary/VerbaroService')).VerbaroService().storeImage(...file),
    storeAudio: async (...file) =>
      new (await import('#/dictionary/VerbaroService')).VerbaroService().storeAudio(...file),
  },
  loadEventTexts: async () => (await import('#/social/feed/tickerTexts')).eventTexts,
  loadTasks: async () => (await import('./tasks')).startTasks,
  isReminderActive: async (userId) =>
    new (await import('#/notifications/ReminderService')).ReminderService().isReminderActive(userId),
  isPushInviteActive: async (userId) =>
    new (await import('#/notifications/PushInviteService')).PushInviteService().isPushInviteActive(userId),
}
