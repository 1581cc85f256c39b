/**
 * The sync base: what device and cloud had in common when they last agreed. Whatever differs from it has changed since. It
 * is one row in the user's database.
 */
import { replaceRows } from '../replaceRows'
import type { TableStore } from '../TableStore'
import type { Step } from './cloudLoss'
import { type Keys, makeKey } from './keys'
import type { Fields } from './merge'
import type { UserData } from './userData'

const TABLE = 'Agreed'

interface State {
  Data: UserData
  /** By course, the number of the latest change to its words that the cloud has. `changeWords` counts these changes. */
  Words: Readonly<Record<string, number>>
}

/** An upload, and the state that the cloud has once it has arrived. The device stores it before sending it. */
export interface Attempt extends State {
  Key: string
  Profile: Fields
}

export interface SyncBase extends State {
  ID: 1
  /** The user's id on the back end. */
  Account: string
  /** This device's id in `Keys`. */
  Device: string
  /** The phone that made this id, by `getDeviceId`. On another phone, the sync base comes from a backup. */
  Phone?: string
  /** The number of the cloud's latest upload, `lastUpload` in its record. */
  Mark: number | null
  Keys: Keys
  /** Uploads that got no answer yet. */
  Attempts: readonly Attempt[]
  /** The number in this device's latest key. */
  Count: number
  /** What the cloud has after losing uploads, until this device has brought them back. See `cloudLoss.ts`. */
  SetBack?: { Mark: number | null; Keys: Keys; Data: UserData; Profile: Fields }
  /**
   * The device has data, but has never synced with this account, whose record may still be missing. `Data` is what the
   * device had before the sync base was made, or nothing for a new user or account.
   */
  Beginning?: true
  /** The changes that led to this state, the oldest first. They tell what the cloud has lost with an upload. */
  Steps: readonly Step[]
  /** What other users were last told of this one, by its place in the cloud. */
  Told?: Fields
}

export const newSyncBase = (account: string, fields: Partial<SyncBase> = {}): SyncBase => ({
  ID: 1,
  Account: account,
  Device: makeKey(),
  Mark: null,
  Keys: {},
  Data: {},
  Words: {},
  Attempts: [],
  Count: 0,
  Steps: [],
  ...fields,
})

/** Returns what the cloud had when the device saw it last: after a loss, less than the sync base says. */
export const lastSeenCloud = (base: SyncBase): Pick<SyncBase, 'Mark' | 'Keys' | 'Data'> => base.SetBack ?? base

export const readSyncBase = (store: TableStore): SyncBase | undefined =>
  store.tableExists(TABLE) ? (store.look(TABLE)[0] as unknown as SyncBase | undefined) : undefined

export const writeSyncBase = (store: TableStore, base: SyncBase): void => replaceRows(store, TABLE, [], [base])
