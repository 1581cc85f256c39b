import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { noConnection } from '#/core/ErrorModel'
import { hasNetwork, isConnected } from '#/platform/connectivity'
import { isLineDead, setLineDead, whenLineDies } from '#/platform/lineState'
import { localCloud, project } from './cloudProject'
import { connectNow, read, reconnect, waitForConnection } from './database'
import { path } from './path'

/** In ms: how long an answer may take before the line is looked at. */
const PATIENCE = 3000
/**
 * At most so many tiny requests run at once: browsers and Android allow five or six to the same host. On phones,
 * nothing else fetches from that of the real database.
 */
const MOST_REQUESTS = 4
/** After its timeout, the database gets this many times as long as a tiny request takes, before it counts as dead. */
const DATABASE_SHARE = 20

/** In ms: how long something may keep silent before it counts as dead. A slow line needs several rounds for an answer. */
const [SHORTEST, LONGEST] = [12_000, 60_000]

/** A slow answer makes the timeout longer, until three more were quick: the cause of the delay may just be pausing. */
function startPace() {
  let latest: number[] = []
  return {
    silence: () => Math.min(Math.max(SHORTEST, ...latest.map((ms) => 2 * ms)), LONGEST),
    note(ms: number) {
      // If it took longer, the connection was dead meanwhile, or the device has slept.
      if (ms < LONGEST) latest = [ms, ...latest].slice(0, 3)
    },
  }
}
const linePace = startPace()
/** For answers during a large upload, which delays all else on a weak connection. */
const uploadPace = startPace()
const databasePace = startPace()

/** In bytes. */
const LARGE = 16_000
let largeSince = 0
const isUploading = () => Date.now() - largeSince < LONGEST
export function noteSending(bytes: number) {
  if (bytes >= LARGE) largeSince = Date.now()
}
const lineSilence = () => Math.max(linePace.silence(), isUploading() ? uploadPace.silence() : 0)

let received = 0
/** Call it when anything has come from the cloud, even a part of a long answer. */
export const noteReceiving = () => {
  received++
}

const address = () =>
  project ? (project.databaseURL ?? `https://${project.projectId}-default-rtdb.firebaseio.com`) : localCloud().origin

/** Those that still wait for their answer, the oldest first. */
let requests: AbortController[] = []

/**
 * Sends a tiny request. Any answer will do, also a refusal. It has a connection of its own, past large transfers; where
 * these fill the line, the answer comes late.
 */
async function sendProbe(): Promise<void> {
  // The oldest stays: its answer tells whether the line is dead or slow.
  if (requests.length === MOST_REQUESTS) requests.splice(1, 1)[0].abort()
  const own = new AbortController()
  requests.push(own)
  const begin = Date.now()
  try {
    await fetch(`${address()}/.json`, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal: own.signal })
  } catch (error) {
    if (own.signal.aborted) return
    requests = requests.filter((each) => each !== own)
    throw error
  }
  linePace.note(Date.now() - begin)
  if (isUploading()) uploadPace.note(Date.now() - begin)
  largeSince = 0
  noteReceiving()
  for (const each of requests.splice(0)) each.abort()
  // Measure on until it is quick again: then its death is noticed sooner.
  if (linePace.silence() > SHORTEST) setTimeout(() => requests.length > 0 || sendProbe().catch(() => {}), PATIENCE)
}

/** The fallback where something on the device blocks the tiny request alone. */
async function tryDatabase() {
  // The database was set offline when the line died.
  if (isLineDead()) await connectNow()
  await waitForConnection()
  noteReceiving()
}

/** Rejects when nothing gets through. */
const probeCloud = () => sendProbe().catch(tryDatabase)

let isChecking = false

async function checkLine() {
  if (isChecking) return
  isChecking = true
  const before = received
  let isRefused = false
  probeCloud().catch(() => {
    isRefused = true
  })
  // Second by second: a device that has slept may have an answer in a moment.
  for (let ms = 0; ms < lineSilence() && received === before && !isRefused; ms += 1000)
    await TimeoutHelper.timeout(1000)
  // A device without any network knows that by itself.
  while (received === before && (await hasNetwork())) {
    setLineDead(true)
    probeCloud().catch(() => {})
    // So each but the oldest has as much time as the slowest of the latest answers took.
    await TimeoutHelper.timeout(lineSilence() / 2 / (MOST_REQUESTS - 1))
  }
  setLineDead(false)
  isChecking = false
}

let isDatabaseAsked = false

/**
 * The database's connection can die alone, for one while the phone sleeps, and its library notices that only after many
 * minutes. Something large on a slow line looks the same: so that it arrives in the end, each new connection has more time.
 */
async function checkDatabase() {
  if (isDatabaseAsked) return
  isDatabaseAsked = true
  let begin = Date.now()
  const answer = read(path('SyncVersions', 'Urgent')).then(
    () => true,
    () => true,
  )
  const isSilentFor = async (ms: number) => !(await Promise.race([answer, TimeoutHelper.timeout(ms)]))
  for (let patience = 1; await isSilentFor(patience * databasePace.silence()); patience *= 2) {
    const start = Date.now()
    await Promise.race([sendProbe(), TimeoutHelper.timeout(PATIENCE)]).catch(() => {})
    // The device may have slept meanwhile.
    const needed = Math.min(Date.now() - start, PATIENCE)
    const isDead = await isSilentFor(patience * DATABASE_SHARE * needed)
    if (!isDead || !(await isConnected())) continue
    await reconnect()
    begin = Date.now()
  }
  databasePace.note(Date.now() - begin)
  isDatabaseAsked = false
  // Measure on, as for the line: perhaps only that was dead, and the database quick.
  if (databasePace.silence() > SHORTEST) setTimeout(checkDatabase, PATIENCE)
}

/**
 * Checks the connection as long as the cloud owes an answer: nothing else notices one that is open but dead. Returns what to
 * call when the answer is there.
 */
export function awaitAnswer(): () => void {
  const timer = setInterval(() => {
    void checkLine()
    void checkDatabase()
  }, PATIENCE)
  return () => clearInterval(timer)
}

/** Wraps a request to the cloud. The work itself has no timeout. */
export async function withConnectionCheck<Value>(work: Promise<Value>): Promise<Value> {
  const end = awaitAnswer()
  try {
    return await work
  } finally {
    end()
  }
}

/** In ms: the timeout for a large download that doesn't report its progress. */
export const LONGEST_DOWNLOAD = 120_000

/**
 * For requests outside the cloud's database. Its library retries what a dead connection has lost, but these fail then, as
 * they do offline, and the signal aborts `send`. `patience` is a timeout in ms: over a living connection, `fetch` waits
 * for ever.
 */
export async function request<Value>(send: (signal: AbortSignal) => Promise<Value>, patience = 0): Promise<Value> {
  if (isLineDead()) throw noConnection()
  const end = new AbortController()
  let forget = () => {}
  const lost = new Promise<never>((_, reject) => {
    const giveUp = (reason: Error) => {
      reject(reason)
      end.abort()
    }
    const timer = patience > 0 ? setTimeout(() => giveUp(new Error('No answer came in time')), patience) : undefined
    const forgetLine = whenLineDies(() => giveUp(noConnection()))
    forget = () => {
      forgetLine()
      clearTimeout(timer)
    }
  })
  try {
    return await withConnectionCheck(Promise.race([lost, send(end.signal)]))
  } finally {
    forget()
  }
}
