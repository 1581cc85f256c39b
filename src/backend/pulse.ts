import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { noConnection } from '#/core/ErrorModel'
import { hasNetwork } from '#/platform/connectivity'
import { isLineDead, noteLine, whenLineDies } from '#/platform/deadLine'
import { localCloud, project } from './cloudProject'
import { connection, hurry } from './database'

/** In ms: how long an answer may take before the line is looked at, and how long the line may then keep silent. */
const PATIENCE = 3000
const SILENCE = 12_000
/** In ms: how often a dead line is tried again. */
const PAUSE = 2000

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
  await Promise.race([askForSign(), TimeoutHelper.timeout(SILENCE)])
  // A device without any network knows that by itself.
  while (signs === before && (await hasNetwork())) {
    noteLine(true)
    void askForSign()
    await TimeoutHelper.timeout(PAUSE)
  }
  noteLine(false)
  isChecking = false
}

/**
 * Looks at the line as long as the cloud owes an answer: nothing else notices one that is open but dead. Gives what to call
 * when the answer is there.
 */
export function awaitAnswer(): () => void {
  const timer = setInterval(() => void checkLine(), PATIENCE)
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
