/** How a sync merges the cloud's record into the device's data: there is a usual way, and one after a loss. */
import type { ProgressRow } from '../schema'
import type { TableStore } from '../TableStore'
import { addStep, agreedAfterLoss, findLostChanges, type Transfer } from './cloudLoss'
import { toUserData, type UserRecord, uploadNumber } from './cloudRecord'
import { randomId } from './keys'
import { applyChanges, isSame } from './merge'
import { cloudProfile, mergeProfile, mergeProfileAfterLoss, type UserRow } from './profile'
import { type ArrivedUpload, agreeOn, findAttempt, lastSeenRecord, type SyncBase, writeSyncBase } from './syncBase'
import {
  type CourseKey,
  inBoth,
  lowerTotals,
  mergeUserData,
  readUserData,
  type UserData,
  withEntries,
} from './userData'
import { NONE_SENT, takeWords } from './words'

/** Merges one record, in this order. */
interface Merge {
  mergeProfile(row: UserRow): UserRow
  /** Merges the words of a course. Returns whether anything is new. */
  mergeWords(store: TableStore, course: CourseKey, words: readonly ProgressRow[]): boolean
  /** Merges the other data, and stores the new sync base. Returns whether any data is new. */
  mergeData(store: TableStore, transfer: Transfer): boolean
}

/** Returns the device's latest upload in the record, if the sync base doesn't know yet that it has arrived. */
function findArrived(base: SyncBase, { uploads }: UserRecord): ArrivedUpload | undefined {
  const key = uploads?.[base.Device]
  if (key === undefined || key === base.Keys[base.Device]) return undefined
  return { key, attempt: findAttempt(base, key) }
}

/** Whether the device was restored from a backup: then it doesn't know its own latest upload. */
const isDeviceRestored = (arrived: ArrivedUpload | undefined) => arrived !== undefined && !arrived.attempt

/** Returns the data that device and cloud both had after the last upload or sync. If that is unknown, guesses it. */
function findAgreedData(
  store: TableStore,
  base: SyncBase,
  record: UserRecord,
  arrived: ArrivedUpload | undefined,
): UserData {
  if (arrived?.attempt) return arrived.attempt.Data
  const isRestored = isDeviceRestored(arrived)
  if (!isRestored && !base.Beginning) return base.Data
  const cloud = toUserData(record, {})
  // Before the first sync, it isn't known whether `base.Data` was sent. What the cloud has of it counts as agreed.
  if (!isRestored) return lowerTotals(inBoth(base.Data, cloud), cloud)
  // A restored device had agreed on `base.Data`. It may have sent newer data, too: what the cloud has of that also counts.
  return lowerTotals(withEntries(base.Data, inBoth(readUserData(store), cloud)), cloud)
}

/**
 * Returns the ids for the new sync base. Two phones must not share a `Device`. So a phone that was restored from a backup gets
 * a new one: the phone that was backed up may still be in use.
 */
function identify(base: SyncBase, phoneId: string | undefined, isRestored = false): Pick<SyncBase, 'Device' | 'Phone'> {
  const isFromOtherPhone = base.Phone !== undefined && base.Phone !== phoneId
  // As long as there are attempts, keep both ids: the old `Device` is needed to find the attempts' keys in the record.
  const needsNewId = isRestored || (isFromOtherPhone && base.Attempts.length === 0)
  return needsNewId ? { Device: randomId(), Phone: phoneId } : { Device: base.Device, Phone: base.Phone ?? phoneId }
}

export function usualMerge(base: SyncBase, record: UserRecord, phoneId: string | undefined): Merge {
  const arrived = findArrived(base, record)
  const isRestored = isDeviceRestored(arrived)
  const sentChanges = arrived?.attempt?.Words ?? base.Words
  return {
    mergeProfile: (row) => mergeProfile(row, record, arrived),
    mergeWords: (store, course, words) => takeWords(store, words, sentChanges[course] ?? 0, isRestored),
    mergeData(store, transfer) {
      const agreed = findAgreedData(store, base, record, arrived)
      const cloud = toUserData(record, agreed)
      const isNew = mergeUserData(store, agreed, cloud)
      const keys = record.uploads ?? {}
      // After a newer upload, the cloud refuses the attempts, so forget them. Compare the keys, as upload numbers repeat after
      // a loss.
      const attempts = isSame(keys, base.Keys) ? base.Attempts : []
      const next = agreeOn(
        base,
        {
          ...identify({ ...base, Attempts: attempts }, phoneId, isRestored),
          Data: cloud,
          Words: sentChanges,
          Mark: uploadNumber(record.lastUpload),
          Keys: keys,
          Attempts: attempts,
        },
        transfer,
      )
      // For `isSame`, an empty `SetBack` is the same as none. But it has to be removed.
      if (base.SetBack || !isSame(base, next)) writeSyncBase(store, next)
      return isNew
    },
  }
}

/**
 * The merge after a loss. The sync base keeps the lost data, so that the next upload can bring it back. What the record has
 * now goes into `SetBack`.
 */
export function mergeAfterLoss(base: SyncBase, record: UserRecord, phoneId: string | undefined): Merge {
  const hasLostAll = !record.user.FirebaseId
  const lostChanges = hasLostAll ? undefined : findLostChanges(base, record)
  return {
    mergeProfile: (row) => mergeProfileAfterLoss(row, record, lostChanges),
    mergeWords(store, course, words) {
      const sent = hasLostAll ? NONE_SENT : (lostChanges?.Words[course] ?? base.Words[course] ?? 0)
      return takeWords(store, words, sent)
    },
    mergeData(store, transfer) {
      const dataBefore = readUserData(store)
      const agreed = agreedAfterLoss(base.Data, dataBefore, toUserData(record, {}), lostChanges)
      const cloud = toUserData(record, agreed)
      const isNew = mergeUserData(store, agreed, cloud)
      const dataAfter = readUserData(store)
      const keys = record.uploads ?? {}
      // Besides the lost data, the sync base gets what the merge has just taken from the cloud.
      const data = applyChanges(base.Data, dataBefore, dataAfter) as UserData
      // What was taken is a step of its own. Its keys are those that are new since the device last saw the record.
      const keysBefore = lastSeenRecord(base).Keys
      writeSyncBase(store, {
        ...base,
        ...identify(base, phoneId),
        Data: data,
        Steps: addStep({ ...base, Keys: keysBefore }, { ...base, Data: data, Keys: keys }, transfer),
        SetBack: { Data: cloud, Mark: uploadNumber(record.lastUpload), Keys: keys, Profile: cloudProfile(record) },
        // The cloud may also have lost what other users see. So write it again.
        Told: undefined,
      })
      return isNew
    },
  }
}
