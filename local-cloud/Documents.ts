import type { Fields } from './documentValues'
import { Journal } from './Journal'

export interface DocumentChange {
  collection: string
  id: string
  fields: Fields
}

/** The document store: collections of documents, which only the cloud's owner changes. */
export class Documents {
  private readonly collections = new Map<string, Map<string, Fields>>()
  private readonly journal: Journal<readonly DocumentChange[]>

  constructor(dataFolder: string) {
    this.journal = new Journal(dataFolder, 'documents', {
      load: (snapshot) => this.apply(snapshot as DocumentChange[]),
      replay: (changes) => this.apply(changes),
      snapshot: () => this.all(),
    })
  }

  of(collection: string): Record<string, Fields> {
    return Object.fromEntries(this.collections.get(collection) ?? [])
  }

  /** Writes all changes, or none. */
  write(changes: readonly DocumentChange[]): void {
    this.journal.record(changes)
  }

  close(): void {
    this.journal.close()
  }

  private all(): DocumentChange[] {
    return [...this.collections].flatMap(([collection, documents]) =>
      [...documents].map(([id, fields]) => ({ collection, id, fields })),
    )
  }

  private apply(changes: readonly DocumentChange[]): void {
    for (const { collection, id, fields } of changes) {
      const documents = this.collections.get(collection) ?? new Map()
      this.collections.set(collection, documents.set(id, fields))
    }
  }
}
