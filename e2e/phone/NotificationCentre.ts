import type { Members } from './Engine'
import type { System } from './nativeSources'

interface Request {
  identifier: string
  content: Members
  trigger: Members | null
}

/** Those that the app has planned itself are told by their id alone. */
export type Tapped = string | { title?: string; body?: string; data: object }

/** The system's part in notifications: what the phone's owner allows, what is planned, and what was tapped. */
export class NotificationCentre {
  isAllowed = true
  /** Whether the system would ask the owner once more. */
  canAsk = true
  pushToken = 'phone'
  /** How long the service for pushes takes to tell it. */
  pushTokenDelay = 0
  readonly planned = new Map<string, Request>()
  private opened: object | null = null

  tap(tapped: Tapped) {
    const request =
      typeof tapped === 'string'
        ? this.planned.get(tapped)
        : { identifier: 'push', content: { title: 'Title', body: 'Text', ...tapped }, trigger: { type: 'push' } }
    if (!request) throw new Error(`Planned are only ${[...this.planned.keys()].join(', ')}`)
    this.opened = {
      actionIdentifier: 'expo.modules.notifications.actions.DEFAULT',
      notification: { date: Date.now(), request },
    }
    return this.opened
  }

  constructor(
    private readonly system: System,
    private readonly tellPushToken: (token: string) => void,
  ) {}

  private async tellPermission() {
    const { isAllowed: granted, canAsk: canAskAgain } = this
    return { status: granted ? 'granted' : 'denied', granted, canAskAgain, expires: 'never' }
  }

  /** What the app has of it. */
  readonly modules: Record<string, Members> = {
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: () => this.tellPermission(),
      requestPermissionsAsync: () => this.tellPermission(),
    },
    ExpoPushTokenManager: {
      getDevicePushTokenAsync: async () => {
        await new Promise((resolve) => setTimeout(resolve, this.pushTokenDelay))
        this.tellPushToken(this.pushToken)
        return this.pushToken
      },
    },
    ExpoNotificationsEmitter: {
      getLastNotificationResponse: () => this.opened,
      clearLastNotificationResponse: () => {
        this.opened = null
      },
    },
    ExpoNotificationScheduler: {
      getAllScheduledNotificationsAsync: async () => [...this.planned.values()],
      scheduleNotificationAsync: async (identifier: string, content: Members, trigger: Members) => {
        // Android takes them, and shows none.
        if (!this.isAllowed && this.system === 'ios')
          throw new Error('Notifications are not allowed for this application')
        // The app may go on with its own objects.
        this.planned.set(identifier, JSON.parse(JSON.stringify({ identifier, content, trigger })))
        return identifier
      },
      cancelScheduledNotificationAsync: async (identifier: string) => void this.planned.delete(identifier),
    },
  }
}
