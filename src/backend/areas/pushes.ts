import { AppConfig } from '#/core/AppConfig'
import { EventModel } from '#/core/records/EventModel'
import { functionsAddress } from '../cloudProject'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'

interface Push {
  title: string
  body: string
  token: string
  /** Texts for the app that receives it. */
  data: Record<string, string>
}

/** Never rejects: a push that can't be sent is lost. */
async function send({ title, body, token, data }: Push): Promise<void> {
  const { FIREBASE_FCM_ENDPOINT_KEY, VARIANT } = AppConfig
  const base = functionsAddress(VARIANT.FIREBASE_FUNCTIONS_URL_EUROPE)
  if (!base) return
  const message = { token, data, apns: { payload: { aps: { alert: { title, body } } } }, android: { priority: 'high' } }
  try {
    await fetch(`${base}/sendFcm?token=${FIREBASE_FCM_ENDPOINT_KEY}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ message }),
    })
  } catch (error) {
    // Its message alone: the rest can hold the address, and with it the key.
    console.warn(`A push could not be sent: ${(error as Error).message}`)
  }
}

/** Pushes to other users' devices. */
export const pushes = {
  service: {
    /** `firebaseId` is the receiver's. */
    async sendNotification(
      this: FirebaseDatabaseService,
      title: string,
      body: string,
      token: string,
      event: EventModel,
      firebaseId: string,
    ): Promise<void> {
      const data = {
        notification: JSON.stringify({ title, body }),
        notificationData: JSON.stringify({ userId: firebaseId, event: EventModel.serialize(event) }),
        remoteEventId: `remote_event_notification_${event.getEventName()}`,
      }
      await send({ title, body, token, data })
    },

    async sendNotificationNoEvent(
      this: FirebaseDatabaseService,
      title: string,
      body: string,
      token: string,
    ): Promise<void> {
      const data = {
        notification: JSON.stringify({ title, body, sound: 'default' }),
        remoteEventId: 'remote_match_status_notification',
      }
      await send({ title, body, token, data })
    },
  },
}
