import { EventModel } from '#/core/records/EventModel'

/** A match's result with or without a button for a rematch. The lists are everybody's, so the mark goes onto a copy. */
export function withRematch(event: EventModel, showRematchTrigger: boolean): EventModel {
  const copy = EventModel.copyByValue(event)
  const [rematch] = copy.getOutsideTriggerValues()
  if (rematch) rematch.value = { ...rematch.value, showRematchTrigger }
  return copy
}
