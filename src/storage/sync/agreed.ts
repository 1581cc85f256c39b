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
  /** By course, up to which of its changes the cloud has the words. */
  Words: Readonly<Record<string, number>>
}

/** An upload that was begun. The cloud keeps its key once it has arrived. */
export interface Attempt extends State {
  Key: string
  Profile: Fields
}

export interface Agreement extends State {
  ID: 1
  /** The user's id on the back end. */
  Account: string
  /** The name of this device among the user's, and the id of the phone that took it. */
  Device: string
  Phone?: string
  /** The number of the cloud's latest upload then. */
  Mark: number | null
  Attempts: readonly Attempt[]
  /** What the cloud had then. */
  Landed: Keys
  /** The number in this device's latest key. */
  Count: number
  /** The cloud was set back to an older copy: what it has, until an upload brings all back that it has lost. */
  SetBack?: { Mark: number | null; Keys: Keys; Data: UserData; Profile: Fields }
  /**
   * The first, whole upload isn't confirmed, and nobody knows which totals both sides have. Then the lower ones count as
   * agreed.
   */
  Beginning?: true
  /** How device and cloud came to what they have in common. */
  Steps?: readonly Step[]
  /** What others were last told of the user. */
  Told?: Fields
}

export const newAgreement = (Account: string, fields: Partial<Agreement> = {}): Agreement => ({
  ID: 1,
  Account,
  Device: makeKey(),
  Mark: null,
  Data: {},
  Words: {},
  Attempts: [],
  Landed: {},
  Count: 0,
  ...fields,
})

export const readAgreement = (store: TableStore): Agreement | undefined =>
  store.tableExists(TABLE) ? (store.look(TABLE)[0] as unknown as Agreement | undefined) : undefined

export const writeAgreement = (store: TableStore, agreement: Agreement): void =>
  replaceRows(store, TABLE, [], [agreement])
