import { Paths } from 'expo-file-system'
import { openDatabaseAsync, type SQLiteDatabase } from 'expo-sqlite'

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
  const opened = open(group)
  opened.catch(() => groups.delete(group))
  groups.set(group, opened)
  return opened
}

export async function getItem(group: string, key: string): Promise<string | null> {
  const database = await getGroup(group)
  const row = await database.getFirstAsync<{ value: string }>('SELECT value FROM entries WHERE key = ?', key)
  return row?.value ?? null
}

export async function setItem(group: string, key: string, value: string): Promise<void> {
  const database = await getGroup(group)
  await database.runAsync('INSERT OR REPLACE INTO entries (key, value) VALUES (?, ?)', key, value)
}

export async function removeItem(group: string, key: string): Promise<void> {
  const database = await getGroup(group)
  await database.runAsync('DELETE FROM entries WHERE key = ?', key)
}
