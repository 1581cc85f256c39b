import { Paths } from 'expo-file-system'
import { openDatabaseAsync, type SQLiteDatabase } from 'expo-sqlite'
import { retryReleasedCall } from './retryReleasedCall'

const groups = new Map<string, Promise<SQLiteDatabase>>()

/** On iOS, a group's entries lie in the folder that its apps share; on Android all our processes share one folder. */
async function open(group: string) {
  const database = await openDatabaseAsync(`${group}.db`, {}, Paths.appleSharedContainers[group]?.uri)
  // The dictionary extension may be writing at this moment.
  await database.execAsync(`
    PRAGMA busy_timeout = 3000;
    CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY NOT NULL, value TEXT NOT NULL);
  `)
  return database
}

function getGroup(group: string) {
  const known = groups.get(group)
  if (known) return known
  const opened = retryReleasedCall(() => open(group))
  opened.catch(() => groups.delete(group))
  groups.set(group, opened)
  return opened
}

export async function getItem(group: string, key: string): Promise<string | null> {
  const database = await getGroup(group)
  const select = 'SELECT value FROM entries WHERE key = ?'
  const row = await retryReleasedCall(() => database.getFirstAsync<{ value: string }>(select, key))
  return row?.value ?? null
}

export async function setItem(group: string, key: string, value: string): Promise<void> {
  const database = await getGroup(group)
  await retryReleasedCall(() =>
    database.runAsync('INSERT OR REPLACE INTO entries (key, value) VALUES (?, ?)', key, value),
  )
}

/** Another process may be changing the entry, too: neither change is lost. `change` may be applied to its own result. */
export async function changeItem(group: string, key: string, change: (value: string | null) => string): Promise<void> {
  const database = await getGroup(group)
  for (;;) {
    const before = await getItem(group, key)
    const after = change(before)
    const { changes } = await retryReleasedCall(() =>
      before === null
        ? database.runAsync('INSERT OR IGNORE INTO entries (key, value) VALUES (?, ?)', key, after)
        : database.runAsync('UPDATE entries SET value = ? WHERE key = ? AND value = ?', after, key, before),
    )
    if (changes > 0) return
  }
}

export async function listKeys(group: string): Promise<string[]> {
  const database = await getGroup(group)
  const rows = await retryReleasedCall(() => database.getAllAsync<{ key: string }>('SELECT key FROM entries'))
  return rows.map(({ key }) => key)
}

export async function removeItem(group: string, key: string): Promise<void> {
  const database = await getGroup(group)
  await retryReleasedCall(() => database.runAsync('DELETE FROM entries WHERE key = ?', key))
}
