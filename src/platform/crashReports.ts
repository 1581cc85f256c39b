import { getItem, removeItem, setItem } from './keyValueStore'

const address = process.env.EXPO_PUBLIC_CRASH_REPORTS_URL
const pendingKey = 'crashReports.pending'

interface Breadcrumb {
  name: string
  metadata: object
  time: number
}

let breadcrumbs: Breadcrumb[] = []
let user: object = {}

export function leaveBreadcrumb(name: string, metadata: object): void {
  if (address) breadcrumbs = [...breadcrumbs.slice(-49), { name, metadata, time: Date.now() }]
}

export function setUser(id: string, mail: string, name: string): void {
  user = { id, mail, name }
}

function describe(error: unknown) {
  if (error instanceof Error) return { name: error.name, message: error.message, stack: error.stack }
  return { message: typeof error === 'string' ? error : JSON.stringify(error) }
}

const makeReport = (error: unknown) => JSON.stringify({ ...describe(error), time: Date.now(), user, breadcrumbs })

const send = (body: string) =>
  fetch(address as string, { method: 'POST', headers: { 'content-type': 'application/json' }, body })

export function reportError(error: unknown): void {
  if (address) send(makeReport(error)).catch(() => {})
}

interface ErrorHandlers {
  getGlobalHandler(): (error: unknown, isFatal?: boolean) => void
  setGlobalHandler(handler: (error: unknown, isFatal?: boolean) => void): void
}

interface RejectionTracker {
  enablePromiseRejectionTracker?(options: {
    allRejections: boolean
    onUnhandled(id: number, reason: unknown): void
    onHandled(id: number): void
  }): void
}

/** Reports uncaught errors and rejections; fatal errors, which may end the app, at the next start. */
export async function startCrashReports(): Promise<void> {
  if (!address) return
  const { ErrorUtils, HermesInternal } = globalThis as { ErrorUtils?: ErrorHandlers; HermesInternal?: RejectionTracker }
  if (ErrorUtils) {
    const handle = ErrorUtils.getGlobalHandler()
    ErrorUtils.setGlobalHandler((error, isFatal) => {
      if (!isFatal) reportError(error)
      const stored = isFatal ? setItem(pendingKey, makeReport(error)) : Promise.resolve()
      stored.catch(() => {}).then(() => handle(error, isFatal))
    })
    // In development, React Native shows them by the same means.
    if (!__DEV__)
      HermesInternal?.enablePromiseRejectionTracker?.({
        allRejections: true,
        onUnhandled: (_, reason) => reportError(reason),
        onHandled() {},
      })
  } else {
    addEventListener('error', ({ error }) => reportError(error))
    addEventListener('unhandledrejection', ({ reason }) => reportError(reason))
  }

  const pending = await getItem(pendingKey)
  if (pending === null) return
  await send(pending)
  await removeItem(pendingKey)
}
