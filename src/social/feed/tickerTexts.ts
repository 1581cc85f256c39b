import type { EventTexts } from '#/core/ApplicationServices'
import { EventModel } from '#/core/records/EventModel'
import type { UserModel } from '#/core/records/UserModel'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import { type ByMode, getEventText, kindOf, optionOf, type PushTexts, type Telling, UNTOLD } from './eventKinds'
import type { Milestone } from './milestoneText'

const { GENERAL_EVENT_IDS, SPONSOR_EVENT_IDS, EVENT_IDS } = EventModel

export type EventCategory = 'GENERAL' | 'SPONSOR'

/** Whether an unseen event counts in this list of the feed. */
export const isImportant = (event: EventModel, category: EventCategory): boolean =>
  (category === 'GENERAL' ? GENERAL_EVENT_IDS : SPONSOR_EVENT_IDS).includes(event.getEventId())

/** What the event's card says in the language of the app, with the markers that the card knows; `UNTOLD` if nothing. */
export function resolveEvent(event: EventModel, user: UserModel): string {
  const text = kindOf(event)?.text
  if (!text) return UNTOLD
  const telling = typeof text === 'object' ? tellingOfMode(event, text) : text
  return typeof telling === 'string' ? getEventText(event, telling) : telling(event, user)
}

function tellingOfMode(event: EventModel, tellings: ByMode<Telling>): Telling {
  const option = optionOf(event)
  if (!option) return () => UNTOLD
  const { mode } = option
  return typeof mode === 'string' && Object.hasOwn(tellings, mode) ? tellings[mode] : 'DEFAULT'
}

function pushTextsOf(event: EventModel): PushTexts | undefined {
  const mode = event.getMode()
  return typeof mode === 'string' ? kindOf(event)?.push?.[mode] : undefined
}

/** Words the pushes that tell other users of an event. Those without words of their own come in the sender's language. */
export const eventTexts: EventTexts = {
  getEventNotificationTitle(event, locale) {
    const option = optionOf(event) as Milestone | undefined
    if (event.getEventId() === EVENT_IDS.MILESTONE_REACHED && option) return localized(option.DataText)
    const texts = pushTextsOf(event)
    return texts ? getEventText(event, texts[0], locale) : getEventText(event, 'EVENTTEXT__DEFAULT_NOTIFICATION_TITLE')
  },

  getEventNotificationText(event, locale) {
    const key = pushTextsOf(event)?.[1]
    if (key !== 'NOTIFICATION__LIVE_MATCH_COMPLETED_RESULT_MESSAGE')
      return key ? getEventText(event, key, locale) : getEventText(event, 'DEFAULT')
    const result = event.getInsideTriggerValues()[0]?.value ?? {}
    const names = ['homeUser', 'homeScore', 'guestScore', 'guestUser']
    return t(key, Object.fromEntries(names.map((name) => [name, String(result[name] ?? '')])), locale)
  },
}
