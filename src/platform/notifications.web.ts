import type { OpenedNotification, PlannedNotification } from './notifications'
import { registerServiceWorker } from './serviceWorker'

/** On an iPhone, only a page on the home screen has notifications. Some browsers have no worker in a private window. */
const canNotify = 'Notification' in globalThis && 'serviceWorker' in navigator
export const canNotifyWhenClosed: boolean = false

/** Later than that, a notification isn't shown: the app was closed. A tab in the background is woken once a minute. */
const LATEST_MS = 2 * 60_000
const isTooLate = ({ at }: PlannedNotification) => Date.now() - at >= LATEST_MS
/** Long enough to sign in. */
const LATEST_TAP_MS = 10 * 60_000

/** A browser shows notifications only while the app is open, so the plan is a list of our own. */
const readPlan = (): PlannedNotification[] => JSON.parse(localStorage.getItem('notifications') ?? '[]')

let isWatching = false

const writePlan = (plan: PlannedNotification[]) => localStorage.setItem('notifications', JSON.stringify(plan))

function watch() {
  if (!isWatching) setInterval(showDue, 15_000)
  isWatching = true
}

/** At the same time of day, also after the clocks were changed. */
function nextWeek(at: number, now: number): number {
  const next = new Date(at)
  while (next.getTime() <= now) next.setDate(next.getDate() + 7)
  return next.getTime()
}

function showDue() {
  const now = Date.now()
  const plan = readPlan()
  if (plan.every(({ at }) => at > now)) return
  // Other windows of the app show their own: the plan moves on before anything is shown.
  writePlan(
    plan.flatMap((planned) => {
      if (planned.at > now) return planned
      return planned.weekly ? { ...planned, at: nextWeek(planned.at, now) } : []
    }),
  )
  for (const planned of plan)
    if (planned.at <= now && !isTooLate(planned))
      show(planned).catch((error) => {
        console.warn('A notification could not be shown', error)
        // Retry at the next look, in any window. The plan has next week's already.
        writePlan([...readPlan(), { ...planned, weekly: false }])
      })
}

/** By public/sw.js, as Android's browsers let no page do it. The worker also tells of taps. */
async function show(planned: PlannedNotification) {
  if (!canNotify || Notification.permission !== 'granted') return
  const worker = await registerServiceWorker()
  const { id, title, body, data, image } = planned
  if (!isTooLate(planned)) await worker.showNotification(title, { body, tag: id, icon: image, data })
}

export const getPushToken = async (): Promise<string | null> => null
export const dropPushToken = async (): Promise<void> => {}
export const onPushToken = (_listener: (token: string) => void) => () => {}
export const hasPermission = async (): Promise<boolean | undefined> =>
  canNotify && Notification.permission !== 'default' ? Notification.permission === 'granted' : undefined
export const requestPermission = async (): Promise<boolean> =>
  canNotify && (await Notification.requestPermission()) === 'granted'

export const createChannel = async (_id: string, _name: string): Promise<void> => {}

export async function schedule(planned: PlannedNotification): Promise<void> {
  writePlan([...readPlan().filter(({ id }) => id !== planned.id), planned])
  watch()
}

export async function cancel(cancelled: string): Promise<void> {
  const plan = readPlan()
  const left = plan.filter(({ id }) => id !== cancelled)
  // A browser that stores nothing has nothing to cancel, either.
  if (left.length < plan.length) writePlan(left)
}

export const getScheduled = async (): Promise<PlannedNotification[]> => readPlan()

/**
 * Returns the tap that opened the app. The worker has left it in the app's cache, where it waits for a sign-in, but not
 * for long.
 */
export async function getInitialNotification(): Promise<OpenedNotification | null> {
  if (!canNotify) return null
  // In private windows, some browsers have no cache.
  const cache = await caches.open('app').catch(() => undefined)
  const tapped = await cache?.match('/tapped')
  if (!tapped) return null
  await cache?.delete('/tapped')
  const { tappedAt, ...notification } = await tapped.json()
  return Date.now() - tappedAt < LATEST_TAP_MS ? notification : null
}

export function onNotificationTap(listener: (notification: OpenedNotification) => void): () => void {
  const hear = ({ data }: MessageEvent<OpenedNotification>) => listener(data)
  navigator.serviceWorker?.addEventListener('message', hear)
  watch()
  return () => navigator.serviceWorker?.removeEventListener('message', hear)
}

export const dismiss = async (_id: string): Promise<void> => {}
