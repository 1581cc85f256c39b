import type { EventModel } from '#/core/records/EventModel'

export function TickerEventButtons(_: { event: EventModel; insideCount: number }) {
  return null
}
