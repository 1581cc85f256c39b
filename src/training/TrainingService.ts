import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import type { TrainingService as Contract } from '#/core/ApplicationServices'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import { getCoursesToUpload } from '#/storage/coursesToUpload'

const MOST_WAITS = 5
const PAUSE_MS = 3500

type Cloud = FirebaseDatabaseService

/** One after the other; a failure stops none of those that follow. */
const uploads: [
  failureId: string,
  upload: (cloud: Cloud, user: UserModel, course: UserLanguageModel) => Promise<unknown>,
][] = [
  [
    ERROR_IDS.TRAININGSUCCESS_SET_TIMEOUT_01,
    (cloud, user, course) => cloud.saveWordsProgress(user, course.getLanguage(), course.getTitle()),
  ],
  [
    ERROR_IDS.TRAININGSUCCESS_SET_TIMEOUT_02,
    (cloud, user, course) => cloud.saveSessions(user, course.getLanguage(), course.getTitle()),
  ],
  [ERROR_IDS.TRAININGSUCCESS_SET_TIMEOUT_04, (cloud, user) => cloud.saveStatistics(user)],
  [ERROR_IDS.TRAININGSUCCESS_SET_TIMEOUT_05, (cloud, user) => cloud.saveUserLanguages(user)],
  [ERROR_IDS.TRAININGSUCCESS_SET_TIMEOUT_06, (cloud, user) => cloud.saveUserLeagues(user)],
  [ERROR_IDS.TRAININGSUCCESS_SET_TIMEOUT_07, (cloud, user) => cloud.updateUserStickers(user)],
  [ERROR_IDS.TRAININGSUCCESS_SET_TIMEOUT_10, (cloud, user) => cloud.updateForeignUserScores(user)],
]

/** Brings the cloud's copy of what was learned up to date. It belongs to one user. */
export class TrainingService implements Contract {
  processing = false
  private readonly user: UserModel
  private readonly cloud: Cloud

  constructor(private readonly store: ApplicationStore) {
    this.user = store.user
    this.cloud = new FirebaseDatabaseService(store.user, store.logger)
  }

  private get isGone() {
    return this.store.user.getId() !== this.user.getId()
  }

  async syncProgress(course: UserLanguageModel, waits = 0): Promise<void> {
    if (this.processing) {
      if (waits === MOST_WAITS) throw new Error('Too many retries')
      await TimeoutHelper.timeout(PAUSE_MS)
      return this.syncProgress(course, waits + 1)
    }
    this.processing = true
    try {
      await this.sync(course)
    } finally {
      this.processing = false
    }
  }

  /** What was learned without a connection. */
  async uploadWaiting(): Promise<void> {
    if (this.processing || !this.user.getFirebaseId() || this.isGone) return
    if ((await getCoursesToUpload(this.user.getId())).length === 0) return
    this.processing = true
    try {
      await this.saveStatistics()
    } finally {
      this.processing = false
    }
  }

  /** When the cloud was ahead, the device has its copy now, but for newer words of its own: they go up again. */
  private async saveStatistics() {
    if (!(await this.cloud.saveStatistics(this.user))) await this.cloud.saveStatistics(this.user)
  }

  private async sync(course: UserLanguageModel): Promise<void> {
    const { store, user, cloud } = this
    const firebaseId = user.getFirebaseId()
    if (!store.isConnected || !firebaseId || this.isGone) return
    const log = (error: unknown, id: string) => store.logger.logWarning(error, id)
    if (!(await cloud.checkUserUpToDate(user.getId(), firebaseId)))
      return this.saveStatistics().catch((error) => log(error, ERROR_IDS.TRAININGSUCCESS_SET_TIMEOUT_09))

    for (const [failureId, upload] of uploads) {
      if (this.isGone) return
      await upload(cloud, user, course).catch((error) => log(error, failureId))
    }
    try {
      const { leagueId, leaguePoints } = await cloud.checkQuorvoLeagueStatus(user)
      if (this.isGone) return
      store.user.setQuorvoLeague(leagueId)
      store.user.setQuorvoLeaguePoints(leaguePoints)
      await store.setUser(store.user)
    } catch (error) {
      log(error, ERROR_IDS.TRAININGSUCCESS_SET_TIMEOUT_08)
    }
  }
}
