import type { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { bestEffort } from '#/core/bestEffort'
import type { EventModel } from '#/core/records/EventModel'

/** To all devices of somebody who finds the event in the feed as well. Nobody waits for it. */
export function pushNews(cloud: FirebaseDatabaseService, id: string, event: EventModel, known?: string[]): void {
  void bestEffort(cloud.logger, async () => {
    const { tokens, locale } = await cloud.getNotificationTokens(id)
    await cloud.pushEvent(id, event, known ?? tokens ?? [], locale ?? undefined)
  })
}
