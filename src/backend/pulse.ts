import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { isLineDead, noteLine } from '#/platform/deadLine'
import { localCloud, project } from './cloudProject'
import { connection } from './database'

/** In ms: how long an answer may take before the line is looked at, and how long the line may then keep silent. */
const PATIENCE = 5000
const SILENCE = 8000
const PAUSE = 2000

let lastSign = 0
/** Part of something long has come. */
export const noteSign = () => {
  lastSign = Date.now()
}

const address = () =>
  project ? (project.databaseURL ?? `https://${project.projectId}-default-rtdb.firebaseio.com`) : localCloud().origin

/** Any answer will do, also a refusal. It comes by a connection of its own, past whatever large is on its way. */
async function comesAnything(): Promise<boolean> {
  const begin = Date.now()
  const request = fetch(`${address()}/.json`, { method: 'HEAD', mode: 'no-cors', cache: 'no-store' }).then(
    () => true,
    // Something on the device may refuse this request alone.
    () =>
      !isLineDead() &&
      connection().then(
        () => true,
        () => false,
      ),
  )
  return Promise.race([request, TimeoutHelper.timeout(SILENCE).then(() => lastSign > begin)])
}

let isChecking = false

async function checkLine() {
  if (isChecking || Date.now() < lastSign + PATIENCE) return
  isChecking = true
  while (!(await comesAnything())) {
    noteLine(true)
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
