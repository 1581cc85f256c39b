/**
 * The sync base: what device and cloud had in common after the last sync. It is one row in the user's database. The README
 * of the storage explains the sync's terms.
 */
import { replaceRows } from '../replaceRows'
import type { TableStore } from '../TableStore'
import { addStep, type Step, type Transfer } from './cloudLoss'
import { type Keys, randomId } from './keys'
import type { Fields } from './merge'
import type { UserData } from './userData'

const TABLE = 'Agreed'

/** By course, the number of the latest change to its words that the cloud has. Later changes are unsent. */
export type SentChanges = Readonly<Record<string, number>>

/** An upload that got no answer yet. If it has arrived, the cloud has this `Data`, `Words` and `Profile`. */
export interface Attempt {
  Key: string
  Data: UserData
  Words: SentChanges
  Profile: Fields
}

/**
 * An upload that has arrived, but whose answer got lost. `attempt` is missing if the device was restored from a backup that
 * is older than the upload.
 */
export interface ArrivedUpload {
  key: string
  attempt?: Attempt
}

export interface SyncBase {
  ID: 1
  /** The user's id on the back end. */
  Account: string
  Data: UserData
  Words: SentChanges
  /** The record's upload number, `lastUpload`. */
  Mark: number | null
  Keys: Keys
  /** The device's id in `Keys`, made up by the sync. */
  Device: string
  /** The phone's own id, from `getDeviceId`. If it is another phone's, a backup has brought the sync base here. */
  Phone?: string
  Attempts: readonly Attempt[]
  /** How many uploads this device has begun: the number in its latest key. */
  Count: number
  /** What the record has after a loss, until an upload has brought back what was lost. See `cloudLoss.ts`. */
  SetBack?: { Mark: number | null; Keys: Keys; Data: UserData; Profile: Fields }
  /**
   * Whether the device has data, but no sync has ended since the sync base was made. The cloud may have no record then.
   * For a new user or account, `Data` is empty, as nothing is agreed yet. If `getSyncBase` had to make the sync base, `Data`
   * is all that the device had: the cloud may have it already.
   */
  Beginning?: true
  /** The history of `Data`, `Words` and the profile, the oldest step first. After a loss, it tells what was lost. */
  Steps: readonly Step[]
  /** The name, points and so on that other users see, as last written for them: values by their paths in the cloud. */
  Told?: Fields
}

export const newSyncBase = (account: string, fields: Partial<SyncBase> = {}): SyncBase => ({
  ID: 1,
  Account: account,
  Device: randomId(),
  Mark: null,
  Keys: {},
  Data: {},
  Words: {},
  Attempts: [],
  Count: 0,
  Steps: [],
  ...fields,
})

/** Returns the sync base after a download or an upload. `agreed` is what device and cloud now have in common. */
export function agreeOn(
  old: SyncBase,
  agreed: Pick<SyncBase, 'Data' | 'Words' | 'Mark' | 'Keys' | 'Attempts'> & Partial<SyncBase>,
  transfer: Transfer,
): SyncBase {
  const { Beginning: _beginning, SetBack: _setBack, ...next } = { ...old, ...agreed }
  return { ...next, Steps: addStep(old, next, transfer) }
}

export const findAttempt = ({ Attempts }: SyncBase, key: string) => Attempts.find((attempt) => attempt.Key === key)

/** Returns what the device last saw in the record. After a loss, that is less than the sync base has. */
export const lastSeenRecord = (base: SyncBase): Pick<SyncBase, 'Mark' | 'Keys' | 'Data'> => base.SetBack ?? base

export const readSyncBase = (store: TableStore): SyncBase | undefined =>
  store.tableExists(TABLE) ? (store.look(TABLE)[0] as unknown as SyncBase | undefined) : undefined

export const writeSyncBase = (store: TableStore, base: SyncBase): void => replaceRows(store, TABLE, [], [base])
