import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { noConnection } from '#/core/ErrorModel'
import { hasNetwork, isConnected } from '#/platform/connectivity'
import { isLineDead, noteLine, whenLineDies } from '#/platform/deadLine'
import { localCloud, project } from './cloudProject'
import { connection, hurry, read, reconnect } from './database'
import { path } from './path'

/** In ms: how long an answer may take before the line is looked at. */
const PATIENCE = 3000
/** In seconds: how long the line may then keep silent. A slow one needs several rounds for its first answer. */
const SILENCE = 12
/** In ms: how often a dead line is tried again. */
const PAUSE = 2000
/** How long the database may keep silent over a living line: in ms, and in times of what a tiny request takes. */
const DATABASE_SILENCE = 10_000
const DATABASE_SHARE = 20

let signs = 0
/** Something has come, be it a part of something long. */
export const noteSign = () => {
  signs++
}

const address = () =>
  project ? (project.databaseURL ?? `https://${project.projectId}-default-rtdb.firebaseio.com`) : localCloud().origin

/** Where something on the device refuses the request below alone. */
async function tryDatabase() {
  // The app has taken it off a dead line.
  if (isLineDead()) await hurry()
  await connection()
  noteSign()
}

/** Any answer will do, also a refusal. It comes by a connection of its own, past whatever large is on its way. */
const askForSign = () =>
  fetch(`${address()}/.json`, { method: 'HEAD', mode: 'no-cors', cache: 'no-store' })
    .then(noteSign, tryDatabase)
    .catch(() => {})

let isChecking = false

async function checkLine() {
  if (isChecking) return
  isChecking = true
  const before = signs
  const answer = askForSign()
  // Second by second: a device that has slept may have an answer in a moment.
  for (let second = 0; second < SILENCE && signs === before; second++)
    await Promise.race([answer, TimeoutHelper.timeout(1000)])
  // A device without any network knows that by itself.
  while (signs === before && (await hasNetwork())) {
    noteLine(true)
    void askForSign()
    await TimeoutHelper.timeout(PAUSE)
  }
  noteLine(false)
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
  const answer = read(path('SyncVersions', 'Urgent')).then(
    () => true,
    () => true,
  )
  const isSilentFor = async (ms: number) => !(await Promise.race([answer, TimeoutHelper.timeout(ms)]))
  for (let patience = 1; await isSilentFor(patience * DATABASE_SILENCE); patience *= 2) {
    const begin = Date.now()
    await Promise.race([askForSign(), TimeoutHelper.timeout(PATIENCE)])
    // The device may have slept meanwhile.
    const pace = Math.min(Date.now() - begin, PATIENCE)
    const isDead = await isSilentFor(patience * DATABASE_SHARE * pace)
    if (isDead && (await isConnected())) await reconnect()
  }
  isDatabaseAsked = false
}

/**
 * Looks at the line as long as the cloud owes an answer: nothing else notices one that is open but dead. Gives what to call
 * when the answer is there.
 */
export function awaitAnswer(): () => void {
  const timer = setInterval(() => {
    void checkLine()
    void checkDatabase()
  }, PATIENCE)
  return () => clearInterval(timer)
}

/** For whatever the cloud is asked. The work itself waits as long as it takes. */
export async function watched<Value>(work: Promise<Value>): Promise<Value> {
  const end = awaitAnswer()
  try {
    return await work
  } finally {
    end()
  }
}

/**
 * For a request past the cloud's database, which sends again what a dead line has lost. This one fails then, as it does
 * without a connection; the signal tells `send` to give up.
 */
export async function request<Value>(send: (signal: AbortSignal) => Promise<Value>): Promise<Value> {
  if (isLineDead()) throw noConnection()
  const end = new AbortController()
  let forget = () => {}
  const lost = new Promise<never>((_, reject) => {
    forget = whenLineDies(() => {
      reject(noConnection())
      end.abort()
    })
  })
  try {
    return await watched(Promise.race([lost, send(end.signal)]))
  } finally {
    forget()
  }
}
