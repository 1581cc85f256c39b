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
  /** By the names of the files that begin so, the MD5 sums of what is stored, which may be packed (Base64). */
  readChecksums(start: string): Promise<Record<string, string>>
  writeFile(path: string, content: Uint8Array): Promise<void>
  /** The ids of all accounts. */
  readAccounts(): Promise<ReadonlySet<string>>
}
