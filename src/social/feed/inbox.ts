import type { Snapshot } from '#/backend/database'
import type { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { EventModel } from '#/core/records/EventModel'
import { readName, readNames } from '#/core/untrusted'

/** The pause before the inbox is read again after a failure. */
const PAUSE_MS = 10_000

/** An event's entry in the inbox. It stays until the event is dealt with: one that failed is there at the next start. */
interface Entry {
  removeEntry: () => void
  /** Calls when it has left, perhaps by another device of the user. */
  whenGone: (callback: () => void) => void
}

/** All events but a sponsor's message begin with a user's name. */
function readEvent(stored: object): EventModel {
  const event = EventModel.createFromObject(readNames(stored))
  const [name] = event.getEventValues()
  if (typeof name === 'string' && event.getEventId() !== EventModel.EVENT_IDS.TICKER_MESSAGE)
    event.getEventValues()[0] = readName(name)
  return event
}

/**
 * Hands over the events that others send to a user: those that waited, then each that comes in, one after the other and
 * each once. Returns the unsubscribe function.
 */
export function followInbox(
  cloud: FirebaseDatabaseService,
  firebaseId: string,
  take: (event: EventModel, entry: Entry) => Promise<void>,
): () => void {
  let isOpen = true
  let retry: ReturnType<typeof setTimeout> | undefined
  let work = Promise.resolve()
  const seen = new Set<string>()
  const log = (error: unknown) => cloud.logger.logError(error)

  async function handle(entry: Snapshot) {
    if (!isOpen) return
    const event = entry.val()?.event
    const key = entry.key ?? ''
    // Without a connection this takes until there is one.
    const removeEntry = () => void cloud.removeForeignEvent(firebaseId, key).catch(log)
    const whenGone: Entry['whenGone'] = (callback) => {
      stops.push(cloud.whenForeignEventLeaves(firebaseId, key, callback))
    }
    if (event && typeof event === 'object') await take(readEvent(event), { removeEntry, whenGone })
    else removeEntry()
  }
  function receive(entry: Snapshot) {
    if (entry.key === null || seen.has(entry.key)) return
    seen.add(entry.key)
    work = work.then(() => handle(entry)).catch(log)
  }
  async function readWaiting() {
    try {
      const inbox = await cloud.getForeignEvents(firebaseId)
      inbox.forEach(receive)
    } catch (error) {
      log(error)
      if (isOpen) retry = setTimeout(readWaiting, PAUSE_MS)
    }
  }

  // First the listener: what comes in while the inbox is read must not fall between the two.
  const stops = [cloud.addForeignEventHandler(firebaseId, receive)]
  void readWaiting()
  return () => {
    isOpen = false
    clearTimeout(retry)
    for (const stop of stops) stop()
  }
}
