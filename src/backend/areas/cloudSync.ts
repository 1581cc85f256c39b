import { runExclusive } from '#/basics/runExclusive'
import { bestEffort } from '#/core/bestEffort'
import { isOffline } from '#/core/ErrorModel'
import type { UserModel } from '#/core/records/UserModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import type { Upload } from '#/storage/deviceSync'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { type UserRecord, uploadNumber } from '#/storage/sync/cloudRecord'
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

/** A sync begins again if another device or window uploads something meanwhile. */
const MOST_TRIES = 10

/** The branches of the record. `large` ones are read only after a change in the record, or if the device needs them. */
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

/** Whether the record has changed since the last sync. */
function hasChanged({ lastUpload, uploads, statistics }: UserRecord, base: SyncBase): boolean {
  if (lastUpload !== base.Mark) return true
  // A restored cloud gives the same upload number to another upload. Its key differs.
  if (!isSame(uploads, base.Keys)) return true
  // A company's servers write without an upload number. If the totals have changed, words and days may have, too.
  const { ID: _id, ...totals }: Fields = statistics ?? {}
  return Object.entries(totals).some(([name, total]) => total !== base.Data.statistics?.[name])
}

/** Reads the small branches of the record, and the large ones if the record has changed or the device `needsAll`. */
async function readRecord(firebaseId: string, base: SyncBase, needsAll: boolean): Promise<UserRecord> {
  const readBranch = <Value>(name: string) => read<Value>(path('users', firebaseId, name))
  let readsAll = needsAll || base.Beginning === true
  // Assume that there was no upload since the last sync. That saves reading `lastUpload` first.
  let lastUploadBefore = base.Mark
  for (;;) {
    const names = Object.entries(BRANCHES).flatMap(([name, size]) => (readsAll || size === 'small' ? name : []))
    const [uploads, ...branches] = await Promise.all([
      readBranch<Keys>('uploads'),
      ...names.map((name) => readBranch(name)),
    ])
    const lastUpload = uploadNumber(await readBranch('lastUpload'))
    const record = {
      ...(Object.fromEntries(names.map((name, index) => [name, branches[index]])) as unknown as UserRecord),
      lastUpload,
      uploads,
    }
    // After an upload in the middle of the reading, the branches may not belong together. So read them again.
    const isConsistent = lastUpload === lastUploadBefore
    const isComplete = readsAll || !hasChanged(record, base)
    if (isConsistent && isComplete) return record
    lastUploadBefore = lastUpload
    readsAll ||= !isComplete
  }
}

/** Returns the results of lessons that are better than the cloud's. */
async function findUnsentLessons(
  local: LocalDatabaseService,
  user: UserModel,
  cloud: Readonly<Record<string, number | null>>,
): Promise<Record<string, number>> {
  const userId = user.getId()
  // After a loss, the cloud may also lack results of other devices.
  const { SetBack } = await local.getSyncBase(user)
  const results = await (SetBack ? local.getLessonResults(userId) : local.getOwnLessonResults(userId))
  return Object.fromEntries([...results].filter(([lesson, result]) => result > (cloud[lesson] ?? 0)))
}

/**
 * Uploads new events of the feed, and downloads those of other devices if `mayHaveNewEvents`. Returns whether any were
 * uploaded. Never rejects: the rest of the sync must not fail with the feed.
 */
async function syncFeed(
  service: FirebaseDatabaseService,
  user: UserModel,
  mayHaveNewEvents: boolean,
): Promise<boolean> {
  try {
    // Rejects if the user was deleted from the device.
    await new LocalDatabaseService(service.logger).getUserRow(user.getId())
    const hasSentEvents = await service.saveEvents(user)
    if (mayHaveNewEvents) await service.downSyncEvents(user)
    return hasSentEvents
  } catch (error) {
    service.logger.logWarning(error)
    return false
  }
}

/** Sends an upload. Returns false if another device or window was faster: then sync again. */
async function send(firebaseId: string, upload: Upload, otherChanges: Record<string, unknown>): Promise<boolean> {
  try {
    const words = await Promise.all(upload.words.map((course) => changedWords(firebaseId, course)))
    await update(path('users', firebaseId), {
      ...changesOf(upload),
      ...Object.assign({}, ...words),
      ...otherChanges,
      ...uploadOf(upload, upload.lastUpload),
    })
    return true
  } catch (error) {
    if (!isRefusal(error)) throw error
    const lastUpload = uploadNumber(await read(path('users', firebaseId, 'lastUpload')))
    const isOutdated = lastUpload !== upload.lastUpload
    if (!isOutdated) throw error
    return false
  }
}

/** For an account whose record is missing: sends all that the device has. Returns 'outdated' if another device was faster. */
async function sendMissingRecord(
  service: FirebaseDatabaseService,
  user: UserModel,
  base: SyncBase,
  record: UserRecord,
): Promise<'sent' | 'outdated' | 'account deleted'> {
  // Before the first sync, it is normal that there is no record yet.
  if (!base.Beginning) {
    const isDeleted = await service.firebaseConnector.isDeleted(user.getFirebaseId())
    // `undefined` means that the sign-in has ended: the account may be deleted.
    if (isDeleted !== false) return 'account deleted'
    // The cloud has lost the record. `mergeRecord` knows that by the empty `FirebaseId`.
    const lostRecord = { ...record, user: { ...record.user, FirebaseId: '' } }
    const local = new LocalDatabaseService(service.logger)
    if ((await local.mergeRecord(user, lostRecord, base.Mark)) === 'outdated') return 'outdated'
  }
  const isSent = await service.sendWholeUser(user.getId(), { expectedLastUpload: record.lastUpload })
  return isSent ? 'sent' : 'outdated'
}

/** Downloads what other devices have changed, then uploads what the cloud lacks. Returns false if the account was deleted. */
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

    // Devices may still write some values after a deletion. So a record without this field counts as missing.
    if (!record.user?.FirebaseId) {
      const outcome = await sendMissingRecord(service, user, base, record)
      if (outcome === 'outdated') continue
      return outcome === 'sent'
    }

    // The record comes with its words if anything may have changed in the cloud.
    const mayHaveNewEvents = record.wordsProgress !== undefined
    // Before the record's upload, as that makes other devices download the feed.
    if (await syncFeed(service, user, mayHaveNewEvents)) hasSentEvents = true
    const hasRemoteChanges = await local.mergeRecord(user, record, base.Mark)
    if (hasRemoteChanges === 'outdated') {
      // Another window has synced meanwhile, and this older record may have replaced its words. So read the words again.
      needsAll = true
      continue
    }
    const hasNewUpload = record.lastUpload !== base.Mark
    onDownloaded(hasRemoteChanges || hasNewUpload)
    // The upload may come from a new device: fetch its address for pushes.
    if (hasNewUpload) void bestEffort(service.logger, () => service.syncDevices(user))

    const lessonsInCloud = { ...record.subtopicProgress } as Record<string, number | null>
    await new AsyncStorageService().mergeSubtopicProgress(userId, lessonsInCloud)
    const unsentLessons = await findUnsentLessons(local, user, lessonsInCloud)
    // Clears the company's flag: the device now has the courses that the company has chosen.
    const clearedFlag = record.user.UpdateBusinessUserLanguages ? { 'user/UpdateBusinessUserLanguages': false } : {}
    // Other devices download the feed only after an upload. So new events need one, too.
    const needsUpload = hasSentEvents || Object.keys({ ...unsentLessons, ...clearedFlag }).length > 0
    let upload: Upload | null
    try {
      upload = await local.beginUpload(user, needsUpload)
    } catch (error) {
      if (needsAll || !isDamage(error)) throw error
      // Words on the device are damaged. Read all, so that the next merge replaces them with the cloud's.
      needsAll = true
      continue
    }
    if (!upload) return true
    const otherChanges = { ...values(['subtopicProgress'], {}, unsentLessons), ...clearedFlag }
    if (!(await send(firebaseId, upload, otherChanges))) continue
    await local.endUpload(user, upload, (upload.lastUpload ?? 0) + 1)
    return true
  }
  throw new Error('Other devices were always faster')
}

/**
 * The cloud's side of the sync, which makes the user's data the same on all devices. The device's side is in
 * `#/storage/deviceSync`.
 */
export const cloudSync = {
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
      // If the cloud refuses the sync, sign in again and repeat it.
      const work = () => this.firebaseConnector.attempt('syncUser', () => sync(this, user, onDownloaded))
      const hasAccount = await runExclusive(`syncUser ${id}`, () => whileConnected(work()))
      if (!hasAccount) return
      // Updates what other users see. If this fails, the league can still be checked, unless the device is offline.
      await whileConnected(this.updateProfileCopies(id)).catch((error) => {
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
