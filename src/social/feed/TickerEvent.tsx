import type { EventModel } from '#/core/records/EventModel'

export interface TickerEventProps {
  event: EventModel
}

/** An event of the feed as a block of a list, for any screen: its words, its pictures and its buttons. */
export function TickerEvent(_: TickerEventProps) {
  return null
}
