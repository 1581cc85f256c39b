import { runExclusive } from '#/basics/runExclusive'
import { bestEffort } from '#/core/bestEffort'
import { isOffline } from '#/core/ErrorModel'
import type { UserModel } from '#/core/records/UserModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { markOf, type UserRecord } from '#/storage/sync/cloudRecord'
import type { Keys } from '#/storage/sync/keys'
import { type Fields, isSame } from '#/storage/sync/merge'
import type { SyncBase } from '#/storage/sync/syncBase'
import { isDamage } from '#/storage/TableStore'
import { isRefusal } from '../attempts'
import { read, update, whileConnected } from '../database'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { path } from '../path'
import { changesOf, uploadOf, values } from './recordChanges'
import { changedWords } from './wordChanges'

/** Other devices of the user may be faster, but not for ever. */
const MOST_TRIES = 10

/** Large ones are read only when another device has uploaded anything. */
const BRANCHES: Record<Exclude<keyof UserRecord, 'lastUpload' | 'uploads'>, 'small' | 'large'> = {
  user: 'small',
  statistics: 'small',
  settings: 'small',
  userLanguages: 'small',
  userLanguagesTopics: 'small',
  userLeagues: 'small',
  clubs: 'small',
  sponsor: 'small',
  subtopicProgress: 'small',
  wordsProgress: 'large',
  sessions: 'large',
}

/**
 * The record as it was at one moment: after an upload meanwhile, it is read once more. Words and days come only when
 * another device has uploaded anything, or when this one needs them.
 */
async function readRecord(
  id: string,
  { Beginning, Data, Keys: agreedKeys, Mark }: SyncBase,
  needsAll: boolean,
): Promise<UserRecord> {
  const branch = <Value>(...names: string[]) => read<Value>(path('users', id, ...names))
  // Most often there is nothing new.
  let expected = Mark
  let isWhole = needsAll || Beginning === true
  for (;;) {
    const names = Object.entries(BRANCHES).flatMap(([name, size]) => (isWhole || size === 'small' ? name : []))
    const [uploads, ...values] = await Promise.all([branch<Keys>('uploads'), ...names.map((name) => branch(name))])
    const lastUpload = markOf({ lastUpload: await branch<number>('lastUpload') })
    const record = {
      ...(Object.fromEntries(names.map((name, index) => [name, values[index]])) as unknown as UserRecord),
      lastUpload,
      uploads,
    }
    const { ID: _id, ...totals }: Fields = record.statistics ?? {}
    // Not every writer of the record leaves a mark, and in a record restored from a backup, the same one may stand for
    // something else.
    const isNew =
      lastUpload !== Mark ||
      !isSame(uploads, agreedKeys) ||
      Object.entries(totals).some(([name, total]) => total !== Data.statistics?.[name])
    if (lastUpload === expected && (isWhole || !isNew)) return record
    expected = lastUpload
    isWhole ||= isNew
  }
}

/** Results of lessons only get better. Returns those that the cloud lacks. */
async function mergeLessons(
  local: LocalDatabaseService,
  user: UserModel,
  { subtopicProgress }: UserRecord,
): Promise<Record<string, number>> {
  const userId = user.getId()
  const cloud = { ...subtopicProgress } as Record<string, number | null>
  await new AsyncStorageService().takeSubtopicProgress(userId, cloud)
  // A cloud that was set back may have lost those of other devices, too.
  const { SetBack } = await local.getSyncBase(user)
  const own = [...(await (SetBack ? local.getLessonResults(userId) : local.getOwnLessonResults(userId)))]
  return Object.fromEntries(own.filter(([lesson, progress]) => progress > (cloud[lesson] ?? 0)))
}

/**
 * The feed goes before the record, whose mark tells other devices of changes. Returns whether there was anything to send. A
 * failure here doesn't hold up the points.
 */
async function syncFeed(
  service: FirebaseDatabaseService,
  user: UserModel,
  hasRemoteChanges: boolean,
): Promise<boolean> {
  try {
    await new LocalDatabaseService(service.logger).getUserRow(user.getId())
    const isSent = await service.saveEvents(user)
    if (hasRemoteChanges) await service.downSyncEvents(user)
    return isSent
  } catch (error) {
    service.logger.logWarning(error)
    return false
  }
}

/** Takes what other devices have changed, then sends what this one has more. False when the account is gone. */
async function sync(
  service: FirebaseDatabaseService,
  user: UserModel,
  onTaken: (hasRemoteChanges: boolean) => void,
): Promise<boolean> {
  const local = new LocalDatabaseService(service.logger)
  const [userId, id] = [user.getId(), user.getFirebaseId()]
  let needsAll = false
  let hasSentEvents = false
  for (let tries = 0; tries < MOST_TRIES; tries++) {
    const base = await local.getSyncBase(user)
    const record = await readRecord(id, base, needsAll)
    // A device that is still in use leaves a few values where a user was deleted.
    if (!record.user?.FirebaseId) {
      if (!base.Beginning) {
        if ((await service.firebaseConnector.isDeleted(id)) !== false) return false
        // The account wasn't deleted: the cloud has lost its record.
        const lost = { ...record, user: { ...record.user, FirebaseId: '' } }
        if ((await local.takeRecord(user, lost, base.Mark)) === null) continue
      }
      if (await service.sendWholeUser(userId, { since: record.lastUpload })) return true
      continue
    }
    const isMarked = record.lastUpload !== base.Mark
    // The words are there when another device has uploaded anything.
    if (await syncFeed(service, user, record.wordsProgress !== undefined)) hasSentEvents = true
    const hasRemoteChanges = await local.takeRecord(user, record, base.Mark)
    if (hasRemoteChanges === null) {
      // Another window was faster. Its words may have been replaced by older ones.
      needsAll = true
      continue
    }
    onTaken(hasRemoteChanges || isMarked)
    if (isMarked) void bestEffort(service.logger, () => service.syncDevices(user))

    const lessons = await mergeLessons(local, user, record)
    // Clears the company's mark, as the device has the courses that the company has chosen.
    const answer = record.user.UpdateBusinessUserLanguages ? { 'user/UpdateBusinessUserLanguages': false } : {}
    const isWanted = hasSentEvents || Object.keys({ ...lessons, ...answer }).length > 0
    const upload = await local.beginUpload(user, isWanted).catch((error) => {
      if (needsAll || !isDamage(error)) throw error
      needsAll = true
    })
    if (upload === undefined) continue
    if (upload) {
      const mark = path('users', id, 'lastUpload')
      try {
        const words = await Promise.all(upload.words.map((course) => changedWords(id, course)))
        await update(path('users', id), {
          ...changesOf(upload),
          ...Object.assign({}, ...words),
          ...values(['subtopicProgress'], {}, lessons),
          ...answer,
          ...uploadOf(upload, upload.mark),
        })
      } catch (error) {
        // The cloud takes nothing that is made from an old record.
        if (isRefusal(error) && markOf({ lastUpload: await read(mark) }) !== upload.mark) continue
        throw error
      }
      await local.endUpload(user, upload, (upload.mark ?? 0) + 1)
    }
    return true
  }
  throw new Error('Other devices were always faster')
}

/** The learner's record, the same on every device and in the cloud. `#/storage/userSync` has the device's side. */
export const userSync = {
  service: {
    /**
     * Brings device and cloud to the same state. `onTaken` tells as soon as the device has what the cloud had, and whether
     * any of it is new; the upload follows. It gives up after a while without a connection; what was on its way then counts
     * once all the same.
     */
    async syncUser(
      this: FirebaseDatabaseService,
      user: UserModel,
      onTaken: (hasRemoteChanges: boolean) => void = () => {},
    ): Promise<void> {
      if (!user.getFirebaseId()) return
      const id = user.getId()
      const work = () => this.firebaseConnector.attempt('syncUser', () => sync(this, user, onTaken))
      if (!(await runExclusive(`syncUser ${id}`, () => whileConnected(work())))) return
      // A failure to tell others doesn't hold up the league.
      await whileConnected(this.tellOthers(id)).catch((error) => {
        if (isOffline(error)) throw error
        this.logger.logWarning(error)
      })
      // More points may lead into another league.
      const newest = await new LocalDatabaseService(this.logger).getUser(id)
      const league = newest.getQuorvoLeague()
      await whileConnected(this.checkQuorvoLeagueStatus(newest))
      if (newest.getQuorvoLeague() !== league) onTaken(true)
    },
  },
}
