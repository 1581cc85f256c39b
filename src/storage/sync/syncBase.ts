/** What the device remembers of the last time when it and the cloud agreed: one row in the user's database. */
import { replaceRows } from '../replaceRows'
import type { TableStore } from '../TableStore'
import { type Keys, makeKey } from './keys'
import type { Fields } from './merge'
import type { Step } from './setBack'
import type { UserData } from './userData'

const TABLE = 'Agreed'

/** What the device and the cloud had in common at one moment. */
export interface State {
  Data: UserData
  /** By course, the number of the last change to its words that the cloud has. */
  Words: Readonly<Record<string, number>>
}

/** An upload that was begun. The cloud keeps its key once it has arrived. */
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
  /** The phone that has made this id: another one may have been restored from its backup. */
  Phone?: string
  /** The number of the cloud's latest upload then. */
  Mark: number | null
  /** The keys that the cloud had then. */
  Keys: Keys
  Attempts: readonly Attempt[]
  /** The number in this device's latest key. */
  Count: number
  /** The state of a cloud restored from an old backup, until an upload has brought back what it has lost. */
  SetBack?: { Mark: number | null; Keys: Keys; Data: UserData; Profile: Fields }
  /**
   * Device and cloud haven't agreed yet. Where the cloud has no record, it gets the whole one; else what both have counts as
   * agreed, with the lower totals.
   */
  Beginning?: true
  /** How device and cloud came to what they have in common. */
  Steps: readonly Step[]
  /** What others were last told of the user. */
  Told?: Fields
}

export const newSyncBase = (Account: string, fields: Partial<SyncBase> = {}): SyncBase => ({
  ID: 1,
  Account,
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

export const readSyncBase = (store: TableStore): SyncBase | undefined =>
  store.tableExists(TABLE) ? (store.look(TABLE)[0] as unknown as SyncBase | undefined) : undefined

export const writeSyncBase = (store: TableStore, base: SyncBase): void => replaceRows(store, TABLE, [], [base])
