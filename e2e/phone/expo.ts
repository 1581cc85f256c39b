import { randomBytes, randomUUID } from 'node:crypto'
import fs from 'node:fs'
import { fileURLToPath, pathToFileURL } from 'node:url'
import appConfig from '../../app.config.js'
import type { Members } from './Engine'
import { SQLITE_ROW, type SqlValue } from './openSqlite'
import type { Phone } from './Phone'

export interface Emitter {
  emit(event: string, ...values: unknown[]): void
}

/** What Expo's own native code puts into the engine before the app starts. */
export const expoCore = `
  class EventEmitter {
    #listeners = []
    addListener(event, listener) {
      const entry = { event, listener }
      this.#listeners.push(entry)
      return { remove: () => { this.#listeners = this.#listeners.filter((other) => other !== entry) } }
    }
    removeListener(event, listener) {
      this.#listeners = this.#listeners.filter((entry) => entry.event !== event || entry.listener !== listener)
    }
    removeAllListeners(event) { this.#listeners = this.#listeners.filter((entry) => entry.event !== event) }
    listenerCount(event) { return this.#listeners.filter((entry) => entry.event === event).length }
    startObserving() {}
    stopObserving() {}
    emit(event, ...values) { for (const entry of this.#listeners) if (entry.event === event) entry.listener(...values) }
  }
  class NativeModule extends EventEmitter {}
  class SharedObject extends EventEmitter { release() {} }
  class SharedRef extends SharedObject {}
  const getViewConfig = () => ({ validAttributes: {}, directEventTypes: {} })
  globalThis.expo = { EventEmitter, NativeModule, SharedObject, SharedRef, getViewConfig }
`

const pathOf = (entry: { uri: string }) => fileURLToPath(entry.uri)

/** Expo's modules, as far as the app waits for an answer of theirs. */
export function expoModules(phone: Phone): Record<string, Members> {
  const { engine, sqlite, notifications } = phone
  const { SharedObject } = engine.global.expo as { SharedObject: new () => Emitter }

  class NativeDatabase extends SharedObject {
    id = 0
    constructor(readonly databasePath: string) {
      super()
    }
    async initAsync() {
      this.id = await sqlite.open_v2(this.databasePath)
    }
    execAsync(source: string) {
      return sqlite.exec(this.id, source)
    }
    closeAsync() {
      return sqlite.close(this.id)
    }
    async prepareAsync(statement: NativeStatement, source: string) {
      const { value } = await sqlite.statements(this.id, source, { unscoped: true })[Symbol.asyncIterator]().next()
      statement.id = value
    }
  }

  class NativeStatement extends SharedObject {
    id = 0
    async runAsync({ id }: NativeDatabase, values: Record<string, SqlValue>) {
      await sqlite.reset(this.id)
      for (const [place, value] of Object.entries(values)) sqlite.bind(this.id, Number(place) + 1, value)
      const firstRowValues = (await this.stepAsync()) ?? []
      return { lastInsertRowId: 0, changes: sqlite.changes(id), firstRowValues }
    }
    async stepAsync() {
      return (await sqlite.step(this.id)) === SQLITE_ROW ? sqlite.row(this.id) : null
    }
    async getAllAsync() {
      const rows = []
      for (let row = await this.stepAsync(); row; row = await this.stepAsync()) rows.push(row)
      return rows
    }
    async getColumnNamesAsync() {
      return sqlite.column_names(this.id)
    }
    resetAsync() {
      return sqlite.reset(this.id)
    }
    finalizeAsync() {
      return sqlite.finalize(this.id)
    }
  }

  class Entry extends SharedObject {
    constructor(public uri: string) {
      super()
    }
    get exists() {
      return fs.existsSync(pathOf(this))
    }
    delete() {
      fs.rmSync(pathOf(this), { recursive: true })
    }
    async move(target: Entry, { overwrite = false } = {}) {
      if (target.exists && !overwrite) throw new Error('Destination already exists')
      fs.renameSync(pathOf(this), pathOf(target))
      this.uri = target.uri
    }
    async copy(target: Entry, { overwrite = false } = {}) {
      await fs.promises.cp(pathOf(this), pathOf(target), { recursive: true, force: overwrite, errorOnExist: true })
    }
  }
  class FileSystemFile extends Entry {
    get size() {
      return fs.statSync(pathOf(this)).size
    }
    write(content: string | Uint8Array) {
      fs.writeFileSync(pathOf(this), content)
    }
    async text() {
      return fs.readFileSync(pathOf(this), 'utf8')
    }
    async bytes() {
      return fs.readFileSync(pathOf(this))
    }
    open() {
      const content = fs.readFileSync(pathOf(this))
      return engine.give({ readBytes: (length: number) => content.subarray(0, length), close() {} })
    }
  }
  class FileSystemDirectory extends Entry {
    create({ intermediates = false, idempotent = false } = {}) {
      if (!(idempotent && this.exists)) fs.mkdirSync(pathOf(this), { recursive: intermediates })
    }
    listAsRecords() {
      const entries = fs.readdirSync(pathOf(this), { withFileTypes: true })
      return entries.map((entry) => ({
        isDirectory: entry.isDirectory(),
        uri: `${this.uri.replace(/\/*$/, '/')}${encodeURIComponent(entry.name)}`,
      }))
    }
  }
  async function downloadFileAsync(url: string, target: Entry, options: { headers?: Record<string, string> } = {}) {
    const answer = await phone.fetch(url, { headers: { ...options.headers } })
    if (!answer.ok) throw new Error(`Unable to download a file: response has status: ${answer.status}`)
    fs.writeFileSync(pathOf(target), Buffer.from(await answer.arrayBuffer()))
    return target.uri
  }

  /** Plays nothing, and is soon at its end. */
  class AudioPlayer extends SharedObject {
    isLoaded = true
    duration = 0.2
    play() {
      const end = { didJustFinish: true, isLoaded: true }
      setTimeout(() => engine.run(() => this.emit('playbackStatusUpdate', engine.give(end))), this.duration * 1000)
    }
    async seekTo() {}
  }

  const folder = (name: string) => `${pathToFileURL(phone.folder)}/${name}/`
  return {
    // There are no modules of the old kind.
    NativeModulesProxy: { exportedMethods: {}, modulesConstants: {} },
    ExponentConstants: { executionEnvironment: 'bare', manifest: JSON.stringify(appConfig) },
    ExpoSQLite: { defaultDatabaseDirectory: '/', bundledExtensions: {}, NativeDatabase, NativeStatement },
    FileSystem: {
      ...{ FileSystemFile, FileSystemDirectory, downloadFileAsync },
      ...{ documentDirectory: folder('documents'), cacheDirectory: folder('cache'), bundleDirectory: folder('bundle') },
      ...{ availableDiskSpace: 1e10, totalDiskSpace: 1e11, appleSharedContainers: {} },
      info(uri: string) {
        const found = fs.statSync(pathOf({ uri }), { throwIfNoEntry: false })
        return { exists: !!found, isDirectory: found?.isDirectory() ?? null }
      },
    },
    ExpoAudio: { AudioPlayer },
    ExpoCrypto: {
      getRandomValues: (values: Uint8Array) => void values.set(randomBytes(values.length)),
      randomUUID,
    },
    // The settings of a phone in Britain.
    ExpoLocalization: {
      getLocales: () => [{ languageTag: 'en-GB', languageCode: 'en', regionCode: 'GB', textDirection: 'ltr' }],
      getCalendars: () => [{ timeZone: 'Europe/London' }],
    },
    ExpoApplication: {
      androidId: 'phone',
      getInstallReferrerAsync: async () => '',
      getIosIdForVendorAsync: async () => 'phone',
    },
    ...notifications.modules,
    ExpoFontLoader: { getLoadedFonts: () => [] },
    ExpoAsset: { downloadAsync: async (address: string) => address },
  }
}
