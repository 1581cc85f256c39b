import type { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { bestEffort } from '#/core/bestEffort'
import type { EventModel } from '#/core/records/EventModel'

/** Notifies all devices of a user whose feed shows the event as well. Runs in the background. */
export function pushNews(cloud: FirebaseDatabaseService, id: string, event: EventModel, knownTokens?: string[]): void {
  void bestEffort(cloud.logger, async () => {
    const { tokens, locale } = await cloud.getNotificationTokens(id)
    await cloud.pushEvent(id, event, knownTokens ?? tokens ?? [], locale ?? undefined)
  })
}
