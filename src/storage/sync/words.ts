/** The words of a course: which of them the cloud lacks, and how the cloud's are merged into them. */
import { AppConfig } from '#/core/AppConfig'
import { WordProgressModel } from '#/core/records/WordProgressModel'
import { isImpossible } from '../dueDates'
import { COLUMNS, type ProgressRow } from '../schema'
import type { TableStore } from '../TableStore'

const { TABLE_NAME_USER_PROGRESS } = AppConfig

/** Newer versions of the app may note more of a word. This one keeps that as the cloud has it, and sends it back. */
const KNOWN = new Set<string>([...COLUMNS.USER_PROGRESS, 'ID', 'Change', 'Switched', 'Begun', 'Moved'])
const notesOf = (row: Readonly<ProgressRow>) => Object.entries(row).filter(([name]) => !KNOWN.has(name))
const withNotesOf = (cloud: Readonly<ProgressRow>, row: Readonly<ProgressRow>): Readonly<ProgressRow> => ({
  ...row,
  ...Object.fromEntries([...notesOf(row).map(([name]) => [name, undefined]), ...notesOf(cloud)]),
})

const rowsOf = (store: TableStore) =>
  store.tableExists(TABLE_NAME_USER_PROGRESS) ? store.look<ProgressRow>(TABLE_NAME_USER_PROGRESS) : []

/** A course's words as the cloud keeps them. Every device numbers them by their places there. */
export const wordsToSend = (store: TableStore): ProgressRow[] =>
  rowsOf(store).map((row, place) => ({
    ...WordProgressModel.serialize(WordProgressModel.createFromObject(row)),
    ID: place + 1,
    ...Object.fromEntries(notesOf(row)),
  }))

/** The places in `wordsToSend` of the words that were changed since the change `sent`. */
export const placesOfChanges = (store: TableStore, sent: number): number[] =>
  rowsOf(store).flatMap(({ Change = 0, Moved = 0 }, place) => (Math.max(Change, Moved) > sent ? place : []))

/** Counts the changes to a course's words. The sync base knows up to which one the cloud has them. */
const CHANGES = 'Changes'

interface Counter {
  ID: number
  Count: number
}

export const countChanges = (store: TableStore): number =>
  store.tableExists(CHANGES) ? (store.look<Counter>(CHANGES)[0]?.Count ?? 0) : 0

/** Raises the count to `least`: otherwise the next change would count as sent. */
function raiseCount(store: TableStore, least: number): void {
  if (countChanges(store) >= least) return
  store.createTable(CHANGES, ['Count'])
  store.insertOrUpdate(CHANGES, { ID: 1 }, { ID: 1, Count: least })
}

/** Changes words and marks them as unsent, in one edit. `change` gets the number that the rows have to carry. */
export function changeWords(store: TableStore, change: (number: number) => void): void {
  const number = countChanges(store) + 1
  raiseCount(store, number)
  change(number)
}

/** Words that the learner has removed, each with the change that did it. */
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
  const isForgotten = ({ WordID }: Readonly<ProgressRow>) => removed.includes(Number(WordID))
  const forgotten = store.look<ProgressRow>(TABLE_NAME_USER_PROGRESS).filter(isForgotten)
  if (forgotten.length === 0) return
  changeWords(store, (Change) => {
    store.deleteRows<ProgressRow>(TABLE_NAME_USER_PROGRESS, isForgotten)
    for (const { WordID } of forgotten) store.insertOrUpdate(REMOVED, { ID: WordID }, { ID: WordID, Change })
  })
}

/** The cloud's words, but for those that were removed here since the change `sent`. */
function withoutRemoved(store: TableStore, cloud: readonly Readonly<ProgressRow>[], sent: number) {
  const removals = store.tableExists(REMOVED) ? store.look<Removal>(REMOVED) : []
  const unsent = new Set(removals.filter(({ Change }) => Change > sent).map(({ ID }) => ID))
  return cloud.filter(({ WordID }) => !unsent.has(Number(WordID)))
}

/** As `sent`, when the cloud was set back: it may lack any word, also those that once came from there. */
export const NONE_SENT = -1

/**
 * Merges the cloud's words with those that were changed here since the change `sent`: the further phase counts. Words that
 * were switched off or on, or begun anew, since the change `switched` stay so, and moved ones stay in their package.
 */
export function mergeWords(
  own: readonly Readonly<ProgressRow>[],
  cloud: readonly Readonly<ProgressRow>[],
  sent: number,
  switched = sent,
): Readonly<ProgressRow>[] {
  const isSetBack = sent === NONE_SENT
  const unsent = new Map(own.filter(({ Change = 0 }) => Change > sent).map((row) => [Number(row.WordID), row]))
  const moved = new Map(
    own.flatMap(({ Moved = 0, Package, WordID }) => (Moved > sent ? [[Number(WordID), { Moved, Package }]] : [])),
  )
  const merged = cloud.map((cloudRow) => {
    const ownRow = unsent.get(Number(cloudRow.WordID))
    unsent.delete(Number(cloudRow.WordID))
    if (!ownRow) return cloudRow
    const { Begun = 0, Change, Deactivated, Switched = 0 } = ownRow
    // After a loss, nobody knows whether the cloud had heard of the new beginning.
    if (Begun > switched && !isSetBack) return withNotesOf(cloudRow, ownRow)
    const isLater = ownRow.DueDate > cloudRow.DueDate || isImpossible(cloudRow.DueDate, Date.now())
    const isFurther = ownRow.Phase > cloudRow.Phase || (ownRow.Phase === cloudRow.Phase && isLater)
    const further = { ...(isFurther ? withNotesOf(cloudRow, ownRow) : cloudRow), Deactivated: cloudRow.Deactivated }
    // With its number, as the switch is still to be sent.
    return isSetBack || Switched > switched ? { ...further, Deactivated, Change, Switched } : further
  })
  return [...merged.map((row) => ({ ...row, ...moved.get(Number(row.WordID)) })), ...unsent.values()]
}

const withoutId = ({ ID: _id, ...row }: Readonly<ProgressRow>) => row
const textOf = (rows: readonly Readonly<ProgressRow>[]) =>
  JSON.stringify(
    rows.map((row) => {
      const { WordID, Phase, DueDate, Package, Deactivated } = row
      return [WordID, Phase, DueDate, Package, !!Deactivated, ...notesOf(row)]
    }),
  )

/** Merges the cloud's words into a course's database. Returns whether anything is new there. */
export function takeWords(
  store: TableStore,
  cloud: readonly Readonly<ProgressRow>[],
  sent: number,
  switched?: number,
): boolean {
  raiseCount(store, sent)
  store.createTable(TABLE_NAME_USER_PROGRESS, COLUMNS.USER_PROGRESS)
  const own = store.look<ProgressRow>(TABLE_NAME_USER_PROGRESS)
  const merged = mergeWords(own, withoutRemoved(store, cloud, sent), sent, switched)
  if (textOf(own) === textOf(merged)) return false
  store.deleteRows(TABLE_NAME_USER_PROGRESS)
  for (const row of merged) store.insert(TABLE_NAME_USER_PROGRESS, withoutId(row))
  return true
}
