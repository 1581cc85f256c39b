/** The words of a course: which of them the cloud lacks, and how the cloud's are merged into them. */
import { AppConfig } from '#/core/AppConfig'
import { WordProgressModel } from '#/core/records/WordProgressModel'
import { isImpossible } from '../dueDates'
import { COLUMNS, type ProgressRow } from '../schema'
import type { TableStore } from '../TableStore'
import type { SentChanges } from './syncBase'

const { TABLE_NAME_USER_PROGRESS } = AppConfig

type Row = Readonly<ProgressRow>

/** `Change`, `Switched`, `Begun` and `Moved` are change numbers (see `ProgressRow`), which the cloud doesn't get. */
const KNOWN_FIELDS = new Set<string>([...COLUMNS.USER_PROGRESS, 'ID', 'Change', 'Switched', 'Begun', 'Moved'])

/** Returns the fields that a newer version of the app has added to a word. */
const unknownFields = (row: Row) => Object.entries(row).filter(([name]) => !KNOWN_FIELDS.has(name))

/** Returns the device's row, but with the unknown fields as the cloud has them. */
const keepOwn = (own: Row, cloud: Row): Row => ({
  ...own,
  ...Object.fromEntries([...unknownFields(own).map(([name]) => [name, undefined]), ...unknownFields(cloud)]),
})

const rowsOf = (store: TableStore) =>
  store.tableExists(TABLE_NAME_USER_PROGRESS) ? store.look<ProgressRow>(TABLE_NAME_USER_PROGRESS) : []

/** Returns a course's words as the cloud stores them. There, `ID` is the place in the list, from 1. */
export const wordsToSend = (store: TableStore): ProgressRow[] =>
  rowsOf(store).map((row, place) => ({
    ...WordProgressModel.serialize(WordProgressModel.createFromObject(row)),
    ID: place + 1,
    ...Object.fromEntries(unknownFields(row)),
  }))

/** The table with the latest change number of a course. */
const CHANGES = 'Changes'

interface Counter {
  ID: number
  Count: number
}

export const latestChange = (store: TableStore): number =>
  store.tableExists(CHANGES) ? (store.look<Counter>(CHANGES)[0]?.Count ?? 0) : 0

function raiseLatestChange(store: TableStore, least: number): void {
  if (latestChange(store) >= least) return
  store.createTable(CHANGES, ['Count'])
  store.insertOrUpdate(CHANGES, { ID: 1 }, { ID: 1, Count: least })
}

/**
 * Calls `change` with the next change number. `change` has to store it in each row that it changes: the sync sends the rows
 * whose number is higher than the last one that the cloud has.
 */
export function changeWords(store: TableStore, change: (number: number) => void): void {
  const number = latestChange(store) + 1
  raiseLatestChange(store, number)
  change(number)
}

/**
 * Stored in place of a change number: the cloud has no change of the course, so all its words are unsent. This is below 0,
 * as words that came from the cloud have no change number and count as 0.
 */
export const NONE_SENT = -1

export const noneSent = (courses: readonly string[]): SentChanges =>
  Object.fromEntries(courses.map((course) => [course, NONE_SENT]))

/** Returns the indexes in `wordsToSend` of the words that were changed after change number `sent`. */
export const indexesOfChanges = (store: TableStore, sent: number): number[] =>
  rowsOf(store).flatMap(({ Change = 0, Moved = 0 }, index) => (Math.max(Change, Moved) > sent ? index : []))

/** The table of words that the user has removed. While a removal is unsent, no merge brings the word back. */
const REMOVED = 'Removed'

interface Removal {
  /** The word's id. */
  ID: number
  /** The change number of the removal. */
  Change: number
}

/**
 * Deletes the progress of `removed` words. The next upload deletes it in the cloud. Words that were `added` again may get
 * progress from the cloud: another device may have learnt them already.
 */
export function forgetWords(store: TableStore, removed: readonly number[], added: readonly number[]): void {
  store.createTable(REMOVED, ['Change'])
  if (added.length > 0) store.deleteRows(REMOVED, ({ ID }) => added.includes(ID))
  if (!store.tableExists(TABLE_NAME_USER_PROGRESS)) return
  const isRemoved = ({ WordID }: Row) => removed.includes(Number(WordID))
  const removedRows = store.look<ProgressRow>(TABLE_NAME_USER_PROGRESS).filter(isRemoved)
  if (removedRows.length === 0) return
  changeWords(store, (Change) => {
    store.deleteRows<ProgressRow>(TABLE_NAME_USER_PROGRESS, isRemoved)
    for (const { WordID } of removedRows) store.insertOrUpdate(REMOVED, { ID: WordID }, { ID: WordID, Change })
  })
}

/** Returns the cloud's words without those that were removed here after change number `sent`. */
function withoutRemoved(store: TableStore, cloud: readonly Row[], sent: number): Row[] {
  const removals = store.tableExists(REMOVED) ? store.look<Removal>(REMOVED) : []
  const unsent = new Set(removals.filter(({ Change }) => Change > sent).map(({ ID }) => ID))
  return cloud.filter(({ WordID }) => !unsent.has(Number(WordID)))
}

/** Whether the word was learnt further here than the cloud knows. */
function isFurther(own: Row, cloud: Row): boolean {
  if (own.Phase !== cloud.Phase) return own.Phase > cloud.Phase
  return own.DueDate > cloud.DueDate || isImpossible(cloud.DueDate, Date.now())
}

/** Merges a word with unsent changes. The parameters are those of `mergeWords`. */
function mergeWord(own: Row, cloud: Row, sent: number, isRestored: boolean): Row {
  const { Begun = 0, Change, Deactivated, Switched = 0 } = own
  const isAfterLoss = sent === NONE_SENT
  // A word that was begun anew replaces the cloud's, though that has a higher phase. Not after a loss: another device may
  // have learnt the word again since.
  const isBegunAnew = Begun > sent && !isRestored && !isAfterLoss
  if (isBegunAnew) return keepOwn(own, cloud)
  const merged = isFurther(own, cloud) ? keepOwn(own, cloud) : cloud
  const isSwitchUnsent = isAfterLoss || (Switched > sent && !isRestored)
  // `merged` may be the cloud's row. With the change numbers of `own`, it stays unsent.
  return isSwitchUnsent ? { ...merged, Deactivated, Change, Switched } : { ...merged, Deactivated: cloud.Deactivated }
}

/**
 * Merges the cloud's words with the unsent ones: those that were changed here after change number `sent`. Of each word, the
 * higher phase counts. But if the user has switched the word off or on here, or begun it anew, that counts. A device that
 * `isRestored` from a backup doesn't know whether it has sent that, and follows the cloud.
 */
export function mergeWords(own: readonly Row[], cloud: readonly Row[], sent: number, isRestored = false): Row[] {
  const unsent = new Map(own.filter(({ Change = 0 }) => Change > sent).map((row) => [Number(row.WordID), row]))
  const merged = cloud.map((cloudRow) => {
    const id = Number(cloudRow.WordID)
    const ownRow = unsent.get(id)
    unsent.delete(id)
    return ownRow ? mergeWord(ownRow, cloudRow, sent, isRestored) : cloudRow
  })
  const unsentPackages = new Map(
    own.flatMap(({ Moved = 0, Package, WordID }) => (Moved > sent ? [[Number(WordID), { Moved, Package }]] : [])),
  )
  const wordsOfCloud = merged.map((row) => ({ ...row, ...unsentPackages.get(Number(row.WordID)) }))
  const wordsOnlyHere = unsent.values()
  return [...wordsOfCloud, ...wordsOnlyHere]
}

const withoutId = ({ ID: _id, ...row }: Row) => row

/** Returns a text for comparing words by what the cloud stores of them. */
const textOf = (rows: readonly Row[]) =>
  JSON.stringify(
    rows.map((row) => {
      const { WordID, Phase, DueDate, Package, Deactivated } = row
      return [WordID, Phase, DueDate, Package, !!Deactivated, ...unknownFields(row)]
    }),
  )

/** Merges the cloud's words into a course's database by `mergeWords`. Returns whether anything is new there. */
export function takeWords(store: TableStore, cloud: readonly Row[], sent: number, isRestored = false): boolean {
  // A lost database would begin with change 1 again, which would count as sent.
  raiseLatestChange(store, sent)
  store.createTable(TABLE_NAME_USER_PROGRESS, COLUMNS.USER_PROGRESS)
  const own = store.look<ProgressRow>(TABLE_NAME_USER_PROGRESS)
  const merged = mergeWords(own, withoutRemoved(store, cloud, sent), sent, isRestored)
  if (textOf(own) === textOf(merged)) return false
  store.deleteRows(TABLE_NAME_USER_PROGRESS)
  for (const row of merged) store.insert(TABLE_NAME_USER_PROGRESS, withoutId(row))
  return true
}
