import fs from 'node:fs'
import path from 'node:path'

export interface JournalKeeper<Entry> {
  /** Restores the state that `snapshot` has returned. */
  load(snapshot: unknown): void
  /** Applies an entry to the state: when it is recorded, and again after a restart. */
  replay(entry: Entry): void
  snapshot(): unknown
}

const MIN_LOG_BYTES = 4 * 1024 * 1024

/**
 * Keeps a state through a kill at any moment: a snapshot and a log of what came after it. Change the state by `record`,
 * and answer last; an entry that can't be written throws and changes nothing.
 */
export class Journal<Entry> {
  private generation = 0
  private log = -1
  private logBytes = 0
  private compactAt = MIN_LOG_BYTES

  constructor(
    private readonly folder: string,
    private readonly name: string,
    private readonly keeper: JournalKeeper<Entry>,
  ) {
    fs.mkdirSync(folder, { recursive: true })
    const generations = fs.readdirSync(folder).flatMap((file) => {
      const match = file.match(/^(.+)\.(\d+)\.json$/)
      return match?.[1] === name ? [Number(match[2])] : []
    })
    this.generation = Math.max(0, ...generations)
    if (generations.length > 0) {
      const snapshot = fs.readFileSync(this.file('json'), 'utf8')
      keeper.load(JSON.parse(snapshot))
      this.compactAt = Math.max(MIN_LOG_BYTES, snapshot.length * 2)
    }
    this.log = fs.openSync(this.file('log'), 'a')
    this.replayLog()
    this.removeOthers()
  }

  /** True when nothing was ever written here. */
  isNew(): boolean {
    return this.generation === 0 && this.logBytes === 0
  }

  /** Appends an entry, then has the keeper change the state by it. */
  record(entry: Entry): void {
    this.append(entry)
    this.keeper.replay(entry)
    this.settle()
  }

  /** Appends an entry without changing the state: do that next, and then call `settle`. */
  append(entry: Entry): void {
    const line = Buffer.from(`${JSON.stringify(entry)}\n`)
    try {
      fs.appendFileSync(this.log, line)
    } catch (error) {
      // Half a line would spoil the next one.
      fs.truncateSync(this.file('log'), this.logBytes)
      throw error
    }
    this.logBytes += line.length
  }

  /** Writes a new snapshot once the log has grown long. The appended entries must have reached the state. */
  settle(): void {
    if (this.logBytes < this.compactAt) return
    try {
      this.compact()
    } catch (error) {
      this.compactAt = this.logBytes * 2
      console.warn(`The log of "${this.name}" could not be shortened:`, error)
    }
  }

  compact(): void {
    const text = JSON.stringify(this.keeper.snapshot())
    const next = this.generation + 1
    const log = fs.openSync(this.file('log', next), 'a')
    try {
      fs.writeFileSync(this.file('json.part', next), text, { flush: true })
      // From the renaming on, a restart begins with the new snapshot and the empty log.
      fs.renameSync(this.file('json.part', next), this.file('json', next))
    } catch (error) {
      fs.closeSync(log)
      throw error
    }
    fs.closeSync(this.log)
    this.log = log
    this.logBytes = 0
    this.generation = next
    this.compactAt = Math.max(MIN_LOG_BYTES, text.length * 2)
    this.removeOthers()
  }

  close(): void {
    if (this.log >= 0) fs.closeSync(this.log)
    this.log = -1
  }

  private file(ending: string, generation = this.generation): string {
    return path.join(this.folder, `${this.name}.${generation}.${ending}`)
  }

  private replayLog(): void {
    const bytes = fs.readFileSync(this.file('log'))
    const end = bytes.lastIndexOf('\n') + 1
    // An entry without a line end was never answered: the process ended while writing it. Truncated by its path, as
    // Windows can't truncate a file that is open for appending.
    if (end < bytes.length) fs.truncateSync(this.file('log'), end)
    this.logBytes = end
    for (const line of bytes.toString('utf8', 0, end).split('\n')) {
      if (line === '') continue
      try {
        this.keeper.replay(JSON.parse(line))
      } catch (error) {
        console.warn(`An entry of "${this.name}" is damaged and stays out:`, error)
      }
    }
  }

  private removeOthers(): void {
    for (const file of fs.readdirSync(this.folder)) {
      const match = file.match(/^(.+)\.(\d+)\.(json|log|json\.part)$/)
      if (match?.[1] === this.name && Number(match[2]) !== this.generation) fs.rmSync(path.join(this.folder, file))
    }
  }
}
