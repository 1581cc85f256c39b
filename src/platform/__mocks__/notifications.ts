import type { OpenedNotification, PlannedNotification } from '../notifications'

let plan: PlannedNotification[] = []
let pushToken = 'token'

export const canNotifyWhenClosed = true
export const getPushToken = jest.fn(async (): Promise<string | null> => pushToken)
export const dropPushToken = async () => {
  pushToken = 'new token'
}
export const onPushToken = jest.fn((_listener: (token: string) => void) => () => {})
export const hasPermission = jest.fn(async (): Promise<boolean | undefined> => true)
export const requestPermission = jest.fn(async () => true)
export const createChannel = jest.fn(async (_id: string, _name: string) => {})
export const schedule = jest.fn(async (planned: PlannedNotification) => {
  plan = [...plan.filter(({ id }) => id !== planned.id), planned]
})
export const cancel = jest.fn(async (cancelled: string) => {
  plan = plan.filter(({ id }) => id !== cancelled)
})
export const getScheduled = async () => plan
export const getInitialNotification = jest.fn(async (): Promise<OpenedNotification | null> => null)
export const onNotificationTap = jest.fn(() => () => {})
export const dismiss = jest.fn(async (_id: string) => {})
