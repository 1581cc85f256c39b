import {
  AndroidImportance,
  addNotificationResponseReceivedListener,
  addPushTokenListener,
  cancelScheduledNotificationAsync,
  clearLastNotificationResponse,
  dismissNotificationAsync,
  getAllScheduledNotificationsAsync,
  getDevicePushTokenAsync,
  getLastNotificationResponse,
  getPermissionsAsync,
  IosAuthorizationStatus,
  type NotificationPermissionsStatus,
  type NotificationResponse,
  PermissionStatus,
  requestPermissionsAsync,
  SchedulableTriggerInputTypes,
  scheduleNotificationAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
  unregisterForNotificationsAsync,
} from 'expo-notifications'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { getItem, setItem } from './keyValueStore'

const MINUTE = 60_000

export interface PlannedNotification {
  id: string
  title: string
  body: string
  /** When it is shown first, in milliseconds. */
  at: number
  /** Shown again every week. */
  weekly?: boolean
  data?: Record<string, unknown>
  /** The address of a picture. */
  image?: string
  /** A channel made by `createChannel`. */
  channel?: string
}

/** One that the user has tapped. */
export interface OpenedNotification {
  id: string
  title: string
  body: string
  data: Record<string, unknown> | null
  /** Tells it from the same one of another week. Browsers don't have it. */
  shownAt?: number
}

// In the foreground, the system shows planned notifications; the app shows pushed ones itself.
setNotificationHandler({
  async handleNotification({ request }) {
    const isPlanned = (request.trigger as { type?: string } | null)?.type !== 'push'
    return { shouldShowBanner: isPlanned, shouldShowList: isPlanned, shouldPlaySound: false, shouldSetBadge: false }
  },
})

/** Whether notifications come while the app is closed. Otherwise learners are offered none. */
export const canNotifyWhenClosed: boolean = true

/** The address of this device for pushes, within 3.5 seconds or not at all. */
export async function getPushToken(): Promise<string | null> {
  const token = await PromiseHelper.withTimeout(getDevicePushTokenAsync(), 3500).catch(() => undefined)
  return token ? String(token.data) : null
}

/** Makes the device's address for pushes invalid. After that, `getPushToken` returns a new one. */
export const dropPushToken = (): Promise<void> => unregisterForNotificationsAsync()

/** Hears of the address whenever the system tells it: after each `getPushToken`, also a late one, and when it changes. */
export function onPushToken(listener: (token: string) => void): () => void {
  const subscription = addPushTokenListener(({ data }) => listener(String(data)))
  return () => subscription.remove()
}

const isAllowed = ({ granted, ios }: NotificationPermissionsStatus) =>
  granted || ios?.status === IosAuthorizationStatus.PROVISIONAL

const ASKED = 'notifications.asked'

/** False once the user has refused; undefined before they were asked. */
export async function hasPermission(): Promise<boolean | undefined> {
  const permission = await getPermissionsAsync()
  if (isAllowed(permission)) return true
  if (permission.status === PermissionStatus.UNDETERMINED) return undefined
  // Android also says "denied" before the user was asked, exactly as after one refusal.
  return permission.canAskAgain && !(await getItem(ASKED)) ? undefined : false
}

/** Asks the user when first called. */
export async function requestPermission(): Promise<boolean> {
  await setItem(ASKED, 'true')
  return isAllowed(await requestPermissionsAsync())
}

/** Making a channel again is harmless. */
export async function createChannel(id: string, name: string): Promise<void> {
  await setNotificationChannelAsync(id, { name, importance: AndroidImportance.DEFAULT })
}

// The system repeats weekly from the next such weekday on. One that begins later is planned a few times by itself.
const LATER_WEEKS = 4
/** At the same time of day: a week in which the clocks change is an hour longer or shorter. */
const addWeeks = (time: number, weeks: number) => {
  const date = new Date(time)
  return date.setDate(date.getDate() + 7 * weeks)
}
const weekId = (id: string, week: number) => (week === 0 ? id : `${id}#${week}`)

/** Replaces what was planned under the same id. */
export async function schedule(planned: PlannedNotification): Promise<void> {
  const { id, title, body, at, weekly = false, data = {}, image, channel: channelId } = planned
  await cancel(id)
  const attachments = image ? [{ identifier: 'image', url: image, type: null }] : undefined
  const content = { title, body, data: { ...data, _at: at, _weekly: weekly }, attachments }

  if (weekly && addWeeks(at, -1) <= Date.now()) {
    // Only full minutes can be planned, and the present one has begun.
    const date = new Date(at < Date.now() + MINUTE ? at + MINUTE - 1 : at)
    const time = { weekday: date.getDay() + 1, hour: date.getHours(), minute: date.getMinutes() }
    const trigger = { type: SchedulableTriggerInputTypes.WEEKLY, ...time, channelId } as const
    await scheduleNotificationAsync({ identifier: id, content, trigger })
  } else {
    for (let week = 0; week < (weekly ? LATER_WEEKS : 1); week++) {
      const trigger = { type: SchedulableTriggerInputTypes.DATE, date: addWeeks(at, week), channelId } as const
      await scheduleNotificationAsync({ identifier: weekId(id, week), content, trigger })
    }
  }
}

export async function cancel(id: string): Promise<void> {
  for (let week = 0; week < LATER_WEEKS; week++) await cancelScheduledNotificationAsync(weekId(id, week))
}

export async function getScheduled(): Promise<PlannedNotification[]> {
  const requests = await getAllScheduledNotificationsAsync()
  return requests
    .filter(({ identifier }) => !/#\d$/.test(identifier))
    .map(({ identifier, content }) => {
      const { _at, _weekly, ...data } = content.data ?? {}
      const { title, body } = content
      return { id: identifier, title: title ?? '', body: body ?? '', at: Number(_at), weekly: _weekly === true, data }
    })
}

function read({ notification }: NotificationResponse): OpenedNotification {
  const { identifier, content } = notification.request
  const { _at, _weekly, ...data } = content.data ?? {}
  return {
    id: identifier,
    title: content.title ?? '',
    body: content.body ?? '',
    data: Object.keys(data).length > 0 ? data : null,
    shownAt: notification.date,
  }
}

/** The notification whose tap started the app. It is given once. */
export async function getInitialNotification(): Promise<OpenedNotification | null> {
  const response = getLastNotificationResponse()
  clearLastNotificationResponse()
  return response && read(response)
}

export function onNotificationTap(listener: (notification: OpenedNotification) => void): () => void {
  const subscription = addNotificationResponseReceivedListener((response) => {
    // The next learner's start would find it again.
    clearLastNotificationResponse()
    listener(read(response))
  })
  return () => subscription.remove()
}

/** Takes a shown notification from the system's list. */
export const dismiss = (id: string): Promise<void> => dismissNotificationAsync(id)
