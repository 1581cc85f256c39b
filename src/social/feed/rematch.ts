import { EventModel } from '#/core/records/EventModel'

/** Returns a copy of a match's result, with or without a button for a rematch: several lists share the event itself. */
export function withRematch(event: EventModel, showRematchTrigger: boolean): EventModel {
  const copy = EventModel.copyByValue(event)
  const [rematch] = copy.getOutsideTriggerValues()
  if (rematch) rematch.value = { ...rematch.value, showRematchTrigger }
  return copy
}
