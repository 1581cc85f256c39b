import { ErrorConstants } from '#/core/ErrorConstants'
import { entryLike } from '#/core/fromOthers'
import { SettingsModel } from '#/core/records/SettingsModel'
import { StatisticsModel } from '#/core/records/StatisticsModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { type ReachedMilestone, UserModel } from '#/core/records/UserModel'
import { type CourseToUpload, getCoursesToUpload, noteCourseUploaded } from '#/storage/coursesToUpload'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getLastUpload, setLastUpload, type UploadMark } from '#/storage/lastUpload'
import { read, transact, update, write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { path } from '../path'

/** What other users see of somebody. */
export interface PublicInfo {
  score: number
  timePlayed: number
  character: string
  name: string
  starCount: number
}

const noInfo: PublicInfo = { score: 0, timePlayed: 0, character: '', name: '', starCount: 0 }

const field = (firebaseId: string, name: string) => path('users', firebaseId, 'user', name)

/** Replaces one branch of the user's record; users without an account have none. */
async function saveBranch(
  { firebaseConnector }: FirebaseDatabaseService,
  name: string,
  user: UserModel,
  branch: string[],
  getValue: () => unknown,
): Promise<void> {
  const firebaseId = user.getFirebaseId()
  if (!firebaseId) return
  const value = await getValue()
  await firebaseConnector.attempt(name, () => write(path('users', firebaseId, ...branch), value))
}

/**
 * Uploads a part of a course's progress. An empty list means that the device couldn't be read, and must not take the
 * place of the good copy.
 */
async function saveCoursePart(
  { firebaseConnector, logger }: FirebaseDatabaseService,
  user: UserModel,
  { language, title }: CourseToUpload,
  part: 'progress' | 'sessions',
): Promise<void> {
  const firebaseId = user.getFirebaseId()
  if (!firebaseId) return
  const { rows, course } = await new LocalDatabaseService(logger).getUnsentPart(user.getId(), language, title, part)
  if (rows.length === 0) return
  const [name, branch] = part === 'progress' ? ['saveWordsProgress', 'wordsProgress'] : ['saveSessions', 'sessions']
  await firebaseConnector.attempt(name, () => write(path('users', firebaseId, branch, language, title), rows))
  if (course) await noteCourseUploaded(user.getId(), course, part)
}

/** A mark that this device doesn't know is another one's, left during this upload: then there is more to fetch. */
async function leaveMark(userId: number, firebaseId: string): Promise<void> {
  const known = await getLastUpload(userId)
  const mark = Date.now()
  let former: UploadMark = null
  await transact<number>(path('users', firebaseId, 'lastUpload'), (present) => {
    former = present
    return mark
  })
  await setLastUpload(userId, former === known ? mark : null)
}

/** The user's record, kept current branch by branch after its first upload. */
export const userBranches = {
  connector: {
    /** Changes what is given and leaves the profile's other fields. */
    updateUser(this: FirebaseConnector, firebaseId: string, changes: object): Promise<void> {
      return this.attempt('updateUser', () =>
        update(path('users', firebaseId, 'user'), { ...changes, Mail: null, Password: null }),
      )
    },

    saveUserDeviceCountry(this: FirebaseConnector, firebaseId: string, country: string): Promise<void> {
      return this.attempt('saveUserDeviceCountry', () => write(field(firebaseId, 'DeviceCountry'), country))
    },

    setAcceptedTerms(this: FirebaseConnector, firebaseId: string, time: number): Promise<void> {
      return this.attempt('setAcceptedTerms', () => write(field(firebaseId, 'AcceptedTerms'), time))
    },

    /** True when a company has changed the user's courses, and devices have to fetch the record. */
    getUpdateBusinessUserLanguages(this: FirebaseConnector, firebaseId: string): Promise<boolean | null> {
      return this.attempt('getUpdateBusinessUserLanguages', () =>
        read(field(firebaseId, 'UpdateBusinessUserLanguages')),
      )
    },

    setUpdateBusinessUserLanguages(this: FirebaseConnector, firebaseId: string): Promise<void> {
      return this.attempt('setUpdateBusinessUserLanguages', () =>
        write(field(firebaseId, 'UpdateBusinessUserLanguages'), false),
      )
    },

    getPersonalSponsor(this: FirebaseConnector, firebaseId: string): Promise<{ SponsorID: number }[] | null> {
      return this.attempt('getPersonalSponsor', () => read(path('users', firebaseId, 'sponsor')))
    },

    setPersonalSponsor(this: FirebaseConnector, firebaseId: string, sponsor: object): Promise<void> {
      return this.attempt('setPersonalSponsor', () => write(path('users', firebaseId, 'sponsor'), [sponsor]))
    },

    getPublicInfo(this: FirebaseConnector, firebaseId: string): Promise<PublicInfo | null> {
      return this.attempt('getPublicInfo', async () => {
        const stored = await read<PublicInfo>(path('publicInformation', firebaseId))
        return stored && entryLike(noInfo, stored)
      })
    },

    updatePublicInfo(this: FirebaseConnector, firebaseId: string, info: PublicInfo): Promise<void> {
      return this.attempt('updatePublicInfo', () => write(path('publicInformation', firebaseId), info))
    },
  },

  service: {
    async updateUser(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      const firebaseId = user.getFirebaseId()
      if (!firebaseId) return
      try {
        await this.firebaseConnector.getUserDetails(firebaseId)
      } catch (error) {
        // Only then: the whole upload replaces what this device knows nothing of.
        if ((error as Error).message !== ErrorConstants.FIREBASE.NO_USERDATA_STORED.Message) throw error
        return this.saveUserInitial(user)
      }
      // The league belongs to those who join and split leagues: this device may not have heard of the last split.
      const { QuorvoLeague: _league, QuorvoLeaguePoints: _points, ...profile } = UserModel.serialize(user)
      await this.firebaseConnector.updateUser(firebaseId, profile)
    },

    async updateUserStickers(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      const firebaseId = user.getFirebaseId()
      if (firebaseId) await this.firebaseConnector.updateUser(firebaseId, { Stickers: user.getStickers() ?? 0 })
    },

    async saveUserLanguages(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      const waiting = await getCoursesToUpload(user.getId())
      await saveBranch(this, 'saveUserLanguages', user, ['userLanguages'], async () =>
        UserLanguageModel.serializeWithoutIdMultiple(
          await new LocalDatabaseService(this.logger).getUserLanguages(user),
        ),
      )
      for (const course of waiting) await noteCourseUploaded(user.getId(), course, 'added')
    },

    saveUserLanguagesTopics(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      return saveBranch(this, 'saveUserLanguagesTopics', user, ['userLanguagesTopics'], () =>
        new LocalDatabaseService(this.logger).getAllCourseTopics(user),
      )
    },

    saveSettings(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      return saveBranch(this, 'saveSettings', user, ['settings'], async () =>
        SettingsModel.serialize(await new LocalDatabaseService(this.logger).getSettings(user.getId())),
      )
    },

    saveLocale(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      return saveBranch(this, 'saveLocale', user, ['user', 'Locale'], async () =>
        (await new LocalDatabaseService(this.logger).getUser(user.getId())).getLocale(),
      )
    },

    saveMilestonesReached(
      this: FirebaseDatabaseService,
      user: UserModel,
      milestones: ReachedMilestone[],
    ): Promise<void> {
      return saveBranch(this, 'saveMilestonesReached', user, ['user', 'milestonesReached'], () => milestones)
    },

    updatePersonalSponsors(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      return saveBranch(this, 'updatePersonalSponsors', user, ['sponsor'], () =>
        new LocalDatabaseService(this.logger).checkPersonalSponsor(user.getId()),
      )
    },

    saveWordsProgress(this: FirebaseDatabaseService, user: UserModel, language: string, title: string): Promise<void> {
      return saveCoursePart(this, user, { language, title }, 'progress')
    },

    saveSessions(this: FirebaseDatabaseService, user: UserModel, language: string, title: string): Promise<void> {
      return saveCoursePart(this, user, { language, title }, 'sessions')
    },

    /**
     * Uploads the totals, and before them the courses that were trained without a connection. When another device is
     * ahead, brings its copy here instead and gives false.
     */
    async saveStatistics(this: FirebaseDatabaseService, user: UserModel): Promise<boolean> {
      const [id, firebaseId] = [user.getId(), user.getFirebaseId()]
      if (!firebaseId) return true
      if (!(await this.checkUserUpToDate(id, firebaseId))) {
        await this.getUserComplete(firebaseId)
        return false
      }

      const waiting = await getCoursesToUpload(id)
      if (waiting.some(({ added }) => added)) await this.saveUserLanguages(user).catch(() => {})
      for (const { language, title, progress, sessions } of waiting) {
        try {
          if (progress) await this.saveWordsProgress(user, language, title)
          if (sessions) await this.saveSessions(user, language, title)
        } catch {
          // Already logged; the course keeps waiting.
        }
      }

      const statistics = StatisticsModel.serialize(await new LocalDatabaseService(this.logger).readStatistics(id))
      await this.firebaseConnector.attempt('saveStatistics', async (once) => {
        await once(() => write(path('users', firebaseId, 'statistics'), statistics))
        await once(() => leaveMark(id, firebaseId))
        const league = await this.getCurrentQuorvoLeague(user)
        if (league) await write(path('quorvoLeagues', league, 'members', firebaseId, 'score'), statistics.Score)
      })
      return true
    },

    async setUpdateBusinessUserLanguages(this: FirebaseDatabaseService, firebaseId: string): Promise<void> {
      if (firebaseId) await this.firebaseConnector.setUpdateBusinessUserLanguages(firebaseId)
    },
  },
}
