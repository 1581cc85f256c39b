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
import type { Upload } from '#/storage/userSync'
import { isRefusal } from '../attempts'
import { read, update, whileConnected } from '../database'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { path } from '../path'
import { changesOf, uploadOf, values } from './recordChanges'
import { changedWords } from './wordChanges'

/** A sync begins again if another device or window uploads something meanwhile. */
const MOST_TRIES = 10

/** Large branches are read only if the cloud's record has changed since the last sync, or if the device needs them. */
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
 * Reads the branches of the record. If there was an upload meanwhile, reads them again, as they may not belong together.
 */
async function readRecord(firebaseId: string, base: SyncBase, needsAll: boolean): Promise<UserRecord> {
  const branch = <Value>(...names: string[]) => read<Value>(path('users', firebaseId, ...names))
  // Usually, there was no upload since the last sync. So assume that, which saves reading `lastUpload` first.
  let markBefore = base.Mark
  let isWhole = needsAll || base.Beginning === true
  for (;;) {
    const names = Object.entries(BRANCHES).flatMap(([name, size]) => (isWhole || size === 'small' ? name : []))
    const [uploads, ...branches] = await Promise.all([branch<Keys>('uploads'), ...names.map((name) => branch(name))])
    const lastUpload = markOf({ lastUpload: await branch<number>('lastUpload') })
    const record = {
      ...(Object.fromEntries(names.map((name, index) => [name, branches[index]])) as unknown as UserRecord),
      lastUpload,
      uploads,
    }
    const { ID: _id, ...totals }: Fields = record.statistics ?? {}
    // `lastUpload` alone doesn't tell: a company's servers don't count it up, and in a restored cloud, its numbers repeat.
    const isNew =
      lastUpload !== base.Mark ||
      !isSame(uploads, base.Keys) ||
      Object.entries(totals).some(([name, total]) => total !== base.Data.statistics?.[name])
    if (lastUpload === markBefore && (isWhole || !isNew)) return record
    // Read again: there was an upload meanwhile, or the large branches are needed, too.
    markBefore = lastUpload
    isWhole ||= isNew
  }
}

/** Stores the cloud's results of lessons, unless the user's are better. Returns those that the cloud lacks. */
async function mergeLessons(
  local: LocalDatabaseService,
  user: UserModel,
  { subtopicProgress }: UserRecord,
): Promise<Record<string, number>> {
  const userId = user.getId()
  const cloud = { ...subtopicProgress } as Record<string, number | null>
  await new AsyncStorageService().takeSubtopicProgress(userId, cloud)
  // After a loss, the cloud may also lack results of other devices.
  const { SetBack } = await local.getSyncBase(user)
  const results = await (SetBack ? local.getLessonResults(userId) : local.getOwnLessonResults(userId))
  return Object.fromEntries([...results].filter(([lesson, progress]) => progress > (cloud[lesson] ?? 0)))
}

/**
 * Uploads new events of the feed, and returns whether there were any. Then downloads those of other devices, if these
 * `mayHaveNewEvents`. Call it before the record's upload, which makes other devices download the feed. Never rejects, as
 * the points must not wait for the feed.
 */
async function syncFeed(
  service: FirebaseDatabaseService,
  user: UserModel,
  mayHaveNewEvents: boolean,
): Promise<boolean> {
  try {
    // Rejects if the user was deleted from the device.
    await new LocalDatabaseService(service.logger).getUserRow(user.getId())
    const isSent = await service.saveEvents(user)
    if (mayHaveNewEvents) await service.downSyncEvents(user)
    return isSent
  } catch (error) {
    service.logger.logWarning(error)
    return false
  }
}

/** Sends an upload. Returns false if it is outdated: another device or window has uploaded something since it was made. */
async function send(firebaseId: string, upload: Upload, otherChanges: Record<string, unknown>): Promise<boolean> {
  try {
    const words = await Promise.all(upload.words.map((course) => changedWords(firebaseId, course)))
    await update(path('users', firebaseId), {
      ...changesOf(upload),
      ...Object.assign({}, ...words),
      ...otherChanges,
      ...uploadOf(upload, upload.mark),
    })
    return true
  } catch (error) {
    if (!isRefusal(error)) throw error
    // The cloud refuses outdated uploads, but there are other reasons for a refusal.
    const lastUpload = await read<number>(path('users', firebaseId, 'lastUpload'))
    if (markOf({ lastUpload }) === upload.mark) throw error
    return false
  }
}

/** Downloads what other devices have changed, then uploads what the cloud lacks. Returns false if the account is gone. */
async function sync(
  service: FirebaseDatabaseService,
  user: UserModel,
  onDownloaded: (hasRemoteChanges: boolean) => void,
): Promise<boolean> {
  const local = new LocalDatabaseService(service.logger)
  const [userId, firebaseId] = [user.getId(), user.getFirebaseId()]
  let needsAll = false
  let hasSentEvents = false
  for (let tries = 0; tries < MOST_TRIES; tries++) {
    const base = await local.getSyncBase(user)
    const record = await readRecord(firebaseId, base, needsAll)

    // Check this field, not the whole record: after a deletion, a device that is still in use may have written some values.
    if (!record.user?.FirebaseId) {
      // With `Beginning`, the record may never have been sent. Otherwise, it was deleted or lost.
      if (!base.Beginning) {
        if ((await service.firebaseConnector.isDeleted(firebaseId)) !== false) return false
        // The account wasn't deleted: the cloud has lost its record.
        const emptyRecord = { ...record, user: { ...record.user, FirebaseId: '' } }
        if ((await local.takeRecord(user, emptyRecord, base.Mark)) === null) continue
      }
      if (await service.sendWholeUser(userId, { since: record.lastUpload })) return true
      continue
    }

    // After any change in the cloud, the record comes with words.
    const mayHaveNewEvents = record.wordsProgress !== undefined
    if (await syncFeed(service, user, mayHaveNewEvents)) hasSentEvents = true
    const hasRemoteChanges = await local.takeRecord(user, record, base.Mark)
    if (hasRemoteChanges === null) {
      // Another window has synced meanwhile. Read all again, as this record's older words may have replaced newer ones.
      needsAll = true
      continue
    }
    const hasNewUpload = record.lastUpload !== base.Mark
    onDownloaded(hasRemoteChanges || hasNewUpload)
    // The upload may come from a new device: fetch its address for pushes.
    if (hasNewUpload) void bestEffort(service.logger, () => service.syncDevices(user))

    const lessons = await mergeLessons(local, user, record)
    // Clears the company's flag: the device now has the courses that the company has chosen.
    const clearedFlag = record.user.UpdateBusinessUserLanguages ? { 'user/UpdateBusinessUserLanguages': false } : {}
    const isWanted = hasSentEvents || Object.keys({ ...lessons, ...clearedFlag }).length > 0
    let upload: Upload | null
    try {
      upload = await local.beginUpload(user, isWanted)
    } catch (error) {
      if (needsAll || !isDamage(error)) throw error
      // The next try replaces damaged words by those of the cloud.
      needsAll = true
      continue
    }
    if (!upload) return true
    if (!(await send(firebaseId, upload, { ...values(['subtopicProgress'], {}, lessons), ...clearedFlag }))) continue
    await local.endUpload(user, upload, (upload.mark ?? 0) + 1)
    return true
  }
  throw new Error('Other devices were always faster')
}

/**
 * The cloud's side of the sync, which makes the user's data the same on all devices. `#/storage/userSync` has the device's.
 */
export const userSync = {
  service: {
    /**
     * Makes device and cloud the same. Calls `onDownloaded` after the download, before the upload, and again if the user's
     * league has changed. Rejects after a while without a connection. An upload that was on its way may still arrive: the
     * next sync notices that.
     */
    async syncUser(
      this: FirebaseDatabaseService,
      user: UserModel,
      onDownloaded: (hasRemoteChanges: boolean) => void = () => {},
    ): Promise<void> {
      if (!user.getFirebaseId()) return
      const id = user.getId()
      const work = () => this.firebaseConnector.attempt('syncUser', () => sync(this, user, onDownloaded))
      if (!(await runExclusive(`syncUser ${id}`, () => whileConnected(work())))) return
      // Except when offline, go on with the league if this fails.
      await whileConnected(this.tellOthers(id)).catch((error) => {
        if (isOffline(error)) throw error
        this.logger.logWarning(error)
      })
      // More points may lead into another league.
      const newest = await new LocalDatabaseService(this.logger).getUser(id)
      const league = newest.getQuorvoLeague()
      await whileConnected(this.checkQuorvoLeagueStatus(newest))
      if (newest.getQuorvoLeague() !== league) onDownloaded(true)
    },
  },
}
