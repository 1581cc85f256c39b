import { EventModel } from '#/core/records/EventModel'

export const matchIdOf = ([first]: readonly { value?: Record<string, unknown> }[]) => first?.value?.matchID

/** What an event is about. Each device tells of a match or a goal in its own event, and once for a group of goals. */
function subjectsOf(event: EventModel): unknown[] {
  const [goal] = event.getEventOptions()
  return [
    event.getPairKey(),
    matchIdOf(event.getInsideTriggerValues()),
    event.getEventId() === EventModel.EVENT_IDS.MILESTONE_REACHED &&
      goal &&
      (goal.GroupId ? `group ${goal.GroupId}` : goal.MilestoneId && `goal ${goal.MilestoneId}`),
  ].filter(Boolean)
}

/** Of events that share one of these, only one is kept. */
const marksOf = (event: EventModel) => new Set([`at ${event.getTimestamp()}`, ...subjectsOf(event)])

/**
 * Keeps one of the events with the same time, and the newest of one exchange, match or goal. `superseded` are those to
 * delete on the back end.
 */
export function mergeEvents(local: readonly EventModel[], downloaded: readonly EventModel[]) {
  const kept: EventModel[] = []
  const superseded: EventModel[] = []
  /** Where the events with a mark stand in `kept`: a feed may have thousands. */
  const places = new Map<unknown, Set<number>>()
  const placesOf = (mark: unknown) => places.get(mark) ?? new Set()
  const put = (event: EventModel, place: number) => {
    kept[place] = event
    for (const mark of marksOf(event)) places.set(mark, placesOf(mark).add(place))
  }
  const add = (event: EventModel, isLocal: boolean) => {
    const [place] = [...marksOf(event)].flatMap((mark) => [...placesOf(mark)]).sort((one, other) => one - other)
    const other = kept[place]
    if (!other) return put(event, kept.length)
    if (event.getTimestamp() > other.getTimestamp()) {
      superseded.push(other)
      for (const mark of marksOf(other)) placesOf(mark).delete(place)
      put(event, place)
    } else if (isLocal) superseded.push(event)
  }
  for (const event of local) add(event, true)
  for (const event of downloaded) add(event, false)
  return { kept, superseded }
}
