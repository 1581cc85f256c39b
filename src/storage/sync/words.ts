/** The words of a course: which of them the cloud lacks, and how the cloud's are merged into them. */
import { AppConfig } from '#/core/AppConfig'
import { WordProgressModel } from '#/core/records/WordProgressModel'
import { isImpossible } from '../dueDates'
import { COLUMNS, type ProgressRow } from '../schema'
import type { TableStore } from '../TableStore'

const { TABLE_NAME_USER_PROGRESS } = AppConfig

type Row = Readonly<ProgressRow>

/** `Change` and the fields after it are numbers of changes, for the device only. */
const KNOWN_FIELDS = new Set<string>([...COLUMNS.USER_PROGRESS, 'ID', 'Change', 'Switched', 'Begun', 'Moved'])

/** Returns what a newer version of the app has stored of a word. It stays as the cloud has it. */
const unknownFields = (row: Row) => Object.entries(row).filter(([name]) => !KNOWN_FIELDS.has(name))

const withUnknownFieldsOf = (cloud: Row, own: Row): Row => ({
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

/** The table that counts the changes to a course's words. The sync base says up to which one the cloud has them. */
const CHANGES = 'Changes'

interface Counter {
  ID: number
  Count: number
}

export const countChanges = (store: TableStore): number =>
  store.tableExists(CHANGES) ? (store.look<Counter>(CHANGES)[0]?.Count ?? 0) : 0

function raiseCount(store: TableStore, least: number): void {
  if (countChanges(store) >= least) return
  store.createTable(CHANGES, ['Count'])
  store.insertOrUpdate(CHANGES, { ID: 1 }, { ID: 1, Count: least })
}

/**
 * Numbers a change to a course's words, and makes it. `change` has to store the number in the rows: change 8 counts as
 * unsent while the sync base says that the cloud has them up to 7.
 */
export function changeWords(store: TableStore, change: (number: number) => void): void {
  const number = countChanges(store) + 1
  raiseCount(store, number)
  change(number)
}

/**
 * Stands for the number of the latest change that the cloud has, when it may have lost any word. It is below 0, so that
 * words without a number, which came from the cloud, count as unsent, too.
 */
export const NONE_SENT = -1

/** `NONE_SENT` for each of the courses. */
export const noneSent = (courses: readonly string[]): Record<string, number> =>
  Object.fromEntries(courses.map((course) => [course, NONE_SENT]))

/** Returns the indexes in `wordsToSend` of the words that were changed after change number `sent`. */
export const indexesOfChanges = (store: TableStore, sent: number): number[] =>
  rowsOf(store).flatMap(({ Change = 0, Moved = 0 }, index) => (Math.max(Change, Moved) > sent ? index : []))

/** The table of words that the user has removed, each with the number of that change. */
const REMOVED = 'Removed'

interface Removal {
  ID: number
  Change: number
}

/**
 * Deletes the progress of `removed` words, in the cloud, too. `added` words take the cloud's progress, even if they were
 * removed before: another device may have learnt them already.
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

/** Merges one word that was changed here, with the parameters of `mergeWords`. */
function mergeWord(own: Row, cloud: Row, sent: number, sentSwitches: number): Row {
  const { Begun = 0, Change, Deactivated, Switched = 0 } = own
  const isAfterLoss = sent === NONE_SENT
  // The user has begun the word anew here: back in phase 1, it replaces the cloud's further one. Not after a loss, as the
  // user may have learnt the word again since.
  if (Begun > sentSwitches && !isAfterLoss) return withUnknownFieldsOf(cloud, own)
  const further = isFurther(own, cloud) ? withUnknownFieldsOf(cloud, own) : cloud
  const isSwitchUnsent = Switched > sentSwitches || isAfterLoss
  // Keep `Change` and `Switched`: the switch is still unsent, even if the phase is the cloud's.
  return isSwitchUnsent ? { ...further, Deactivated, Change, Switched } : { ...further, Deactivated: cloud.Deactivated }
}

/**
 * Merges the cloud's words with those that were changed here after change number `sent`, the latest one that the cloud has.
 * Of each word, the further phase counts. But if it was switched off or on here, or begun anew, after change number
 * `sentSwitches`, then that counts. The two numbers differ only after the device was restored from a backup.
 */
export function mergeWords(own: readonly Row[], cloud: readonly Row[], sent: number, sentSwitches = sent): Row[] {
  const unsent = new Map(own.filter(({ Change = 0 }) => Change > sent).map((row) => [Number(row.WordID), row]))
  const merged = cloud.map((cloudRow) => {
    const id = Number(cloudRow.WordID)
    const ownRow = unsent.get(id)
    unsent.delete(id)
    return ownRow ? mergeWord(ownRow, cloudRow, sent, sentSwitches) : cloudRow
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

/** Merges the cloud's words into a course's database, as `mergeWords` does. Returns whether anything is new there. */
export function takeWords(store: TableStore, cloud: readonly Row[], sent: number, sentSwitches?: number): boolean {
  // A database that was lost counts from 0 again. Its next change must not count as sent.
  raiseCount(store, sent)
  store.createTable(TABLE_NAME_USER_PROGRESS, COLUMNS.USER_PROGRESS)
  const own = store.look<ProgressRow>(TABLE_NAME_USER_PROGRESS)
  const merged = mergeWords(own, withoutRemoved(store, cloud, sent), sent, sentSwitches)
  if (textOf(own) === textOf(merged)) return false
  store.deleteRows(TABLE_NAME_USER_PROGRESS)
  for (const row of merged) store.insert(TABLE_NAME_USER_PROGRESS, withoutId(row))
  return true
}
