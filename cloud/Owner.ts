import type { DocumentChange } from '../local-cloud/Documents'
import type { Fields } from '../local-cloud/documentValues'

/** What the owner of a cloud can do with it, past all rules. */
export interface Owner {
  /** With a range, only the entries from the first to the last of these names, in the database's own order. */
  readDatabase(path: string, range?: { first: string; last: string }): Promise<unknown>
  /** Values by their paths, of which none lies below another: all at once, or nothing. */
  writeDatabase(values: Record<string, unknown>): Promise<void>
  readDocuments(collection: string): Promise<Record<string, Fields>>
  /** In this order. */
  writeDocuments(changes: readonly DocumentChange[]): Promise<void>
  /**
   * Of files whose names begin with `start`, the MD5 sums (Base64) by name. They are those of the stored, maybe packed
   * form.
   */
  readChecksums(start: string): Promise<Record<string, string>>
  writeFile(path: string, content: Uint8Array): Promise<void>
  /** The ids of all accounts. */
  readAccounts(): Promise<ReadonlySet<string>>
}
