import { codeOf } from '#/basics/codeOf'
import { ErrorConstants } from '#/core/ErrorConstants'
import { REFUSALS } from './signInAnyWay'
import { signIns } from './signOuts'

const NOT_RETRIED = [...REFUSALS, 'auth/too-many-requests', ErrorConstants.GOOGLE.LOGIN_CANCELLED_2023.Code]
const RETRY_AFTER_MS = 600_000

/** The latest sign-in, while it is under way, and after it was refused. */
let latest: { login: string; result: Promise<unknown>; refused?: { time: number; signIns: number } } | undefined

function begin(login: string, signIn: () => Promise<unknown>) {
  const own: NonNullable<typeof latest> = { login, result: signIn() }
  const end = (error?: unknown) => {
    if (NOT_RETRIED.includes(codeOf(error))) own.refused = { time: Date.now(), signIns: signIns.count }
    else if (latest === own) latest = undefined
  }
  own.result.then(() => end(), end)
  return own
}

/** After any later login, the refused password may be valid again. */
const hasRested = ({ refused }: NonNullable<typeof latest>) =>
  !!refused && (Math.abs(Date.now() - refused.time) > RETRY_AFTER_MS || refused.signIns !== signIns.count)

/**
 * Signs in without asking the user. Concurrent calls for the same login share one sign-in, and a refused one isn't retried
 * for ten minutes: the cloud locks an account after some wrong passwords, for its owner's other devices, too.
 */
export async function signInSilently(login: unknown, signIn: () => Promise<unknown>): Promise<void> {
  const key = JSON.stringify(login)
  if (latest?.login !== key || hasRested(latest)) latest = begin(key, signIn)
  await latest.result
}
