import type { TableStore } from './TableStore'

export const commits = {
  /** Rejects with the commit's own result when it is not an object. */
  databaseCommit(store: Pick<TableStore, 'commit'>): Promise<void> {
    return new Promise((resolve, reject) => {
      store.commit((result) => (typeof result === 'object' ? resolve() : reject(result)))
    })
  },
}
