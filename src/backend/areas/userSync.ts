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

/** Large branches are read only when another device has uploaded anything, or when this one needs them. */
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

/** Reads the record as it was at one moment: after an upload meanwhile, once more. */
async function readRecord(id: string, base: SyncBase, needsAll: boolean): Promise<UserRecord> {
  const branch = <Value>(...names: string[]) => read<Value>(path('users', id, ...names))
  // Usually, nothing was uploaded since the last sync. Assuming so saves reading the mark before the record, too.
  let markBefore = base.Mark
  let isWhole = needsAll || base.Beginning === true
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
    // The mark alone doesn't tell: some changes leave none, and a cloud restored from a backup repeats the numbers.
    const isNew =
      lastUpload !== base.Mark ||
      !isSame(uploads, base.Keys) ||
      Object.entries(totals).some(([name, total]) => total !== base.Data.statistics?.[name])
    if (lastUpload === markBefore && (isWhole || !isNew)) return record
    markBefore = lastUpload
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
 * Returns whether the feed had anything to send. Call it before the record's upload, whose mark makes other devices fetch
 * the feed. A failure here doesn't hold up the points.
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

/** Downloads what other devices have changed, then uploads what the cloud lacks. False when the account is gone. */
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
    const hasNewUpload = record.lastUpload !== base.Mark
    // The record comes with words when another device has uploaded anything.
    if (await syncFeed(service, user, record.wordsProgress !== undefined)) hasSentEvents = true
    const hasRemoteChanges = await local.takeRecord(user, record, base.Mark)
    if (hasRemoteChanges === null) {
      // Another window was faster. Read all again, as its words may have been replaced by older ones.
      needsAll = true
      continue
    }
    onTaken(hasRemoteChanges || hasNewUpload)
    if (hasNewUpload) void bestEffort(service.logger, () => service.syncDevices(user))

    const lessons = await mergeLessons(local, user, record)
    // Clears the company's flag: the device now has the courses that the company has chosen.
    const clearedFlag = record.user.UpdateBusinessUserLanguages ? { 'user/UpdateBusinessUserLanguages': false } : {}
    const isWanted = hasSentEvents || Object.keys({ ...lessons, ...clearedFlag }).length > 0
    const upload = await local.beginUpload(user, isWanted).catch((error) => {
      // Damaged words come back from the cloud with the next try.
      if (needsAll || !isDamage(error)) throw error
      needsAll = true
    })
    if (upload === undefined) continue
    if (upload) {
      const markPath = path('users', id, 'lastUpload')
      try {
        const words = await Promise.all(upload.words.map((course) => changedWords(id, course)))
        await update(path('users', id), {
          ...changesOf(upload),
          ...Object.assign({}, ...words),
          ...values(['subtopicProgress'], {}, lessons),
          ...clearedFlag,
          ...uploadOf(upload, upload.mark),
        })
      } catch (error) {
        // The cloud refuses uploads that were made from an old record.
        if (isRefusal(error) && markOf({ lastUpload: await read(markPath) }) !== upload.mark) continue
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
     * Brings device and cloud to the same state. Calls `onTaken` before the upload, as soon as the device has what the
     * cloud has. Gives up after a while without a connection; an upload that was on its way still counts only once.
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
      // Its failure doesn't hold up the league.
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
