import type { UserModel } from '#/core/records/UserModel'
import { withConnectionCheck } from './connectionCheck'
import { BRIEFLY, read, waitForConnection, whileConnected } from './database'
import { path } from './path'

/** How long a retry still gets the answer to the write before, if that got through after all. */
const MEMORY_MS = 60_000

interface PendingWrite {
  answer: Promise<unknown>
  forget: () => unknown
  /** The number of callers who still wait for the answer. */
  waiting: number
  /** When it got through. */
  end?: number
}

const underWay = new Map<string, PendingWrite>()

function begin(key: string, send: (goOn: () => void) => Promise<unknown>): PendingWrite {
  const goOn = () => {
    if (pending.waiting === 0) throw new Error('Nobody waits for it any more')
  }
  const pending: PendingWrite = {
    answer: Promise.resolve().then(() => send(goOn)),
    forget: () => underWay.get(key) === pending && underWay.delete(key),
    waiting: 0,
  }
  pending.answer.then(() => {
    pending.end = Date.now()
  }, pending.forget)
  underWay.set(key, pending)
  return pending
}

/** Reads something tiny over the connection that the write will take: a line that is open may be dead. */
async function reachCloud() {
  await waitForConnection()
  await whileConnected(withConnectionCheck(read(path('SyncVersions', 'Urgent'))), BRIEFLY)
}

/**
 * For what reaches another user: an invitation, a request, an answer. Sends nothing while the app is offline: the cloud's
 * library would send the write later, although the user was told that it had failed. `send` calls `goOn` between two writes,
 * which throws once no caller waits any more. A retry meanwhile gets the answer to the write that is still under way.
 */
export async function sendOnlineOnly<Value>(user: UserModel, what: string, send: (goOn: () => void) => Promise<Value>) {
  await reachCloud()
  const key = `${user.getFirebaseId()} ${what}`
  const former = underWay.get(key)
  const pending = former && Date.now() < (former.end ?? Infinity) + MEMORY_MS ? former : begin(key, send)
  pending.waiting++
  try {
    const answer = await whileConnected(pending.answer as Promise<Value>, BRIEFLY)
    pending.forget()
    return answer
  } finally {
    pending.waiting--
  }
}
