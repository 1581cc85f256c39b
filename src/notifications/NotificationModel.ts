import { defineFields, field } from '#/core/record'
import { type Localized, localized } from '#/texts/localized'

/** Where the rules are checked. */
export type NotificationPlace = 'afterTraining' | 'afterMatch' | 'ticker'

export interface NumberCriterion {
  operator: string
  value: number | string
}

export const numberCriteria = ['countTrainings', 'countMatches', 'pointsTotal', 'timeOfUsage', 'streaks'] as const
export type NumberCriterionName = (typeof numberCriteria)[number]

export interface FireCriteria extends Partial<Record<NumberCriterionName, NumberCriterion>> {
  community?: { value: number | string }
  content?: { language: string; title: string }
  whereToCheck?: { location: string }
  ABTestingParam?: { key: string; value: unknown }
  /** A step of a story, from 1 on. It holds when all before it have been opened. */
  story?: { name: string; number: number }
}

/** What a tap does. */
export interface NotificationTrigger {
  type?: string
  language?: string
  title?: string
  friendType?: string
}

/** A rule as the cloud describes it. */
export interface NotificationRule {
  notificationId: number
  fireDate: number
  title: Localized
  text: Localized
  imageUrl: string
  logValue: string
  fireCriteria?: FireCriteria
  notificationTrigger?: NotificationTrigger
}

/** A rule has no defaults: missing fields stay unset. */
const unset = <Value>() => undefined as Value

const Fields = defineFields(
  '',
  field('notificationId', '_notificationId', unset<number>),
  field('fireDate', '_fireDate', unset<number>),
  field('title', '_title', unset<Localized>),
  field('text', '_text', unset<Localized>),
  field('imageUrl', '_imageUrl', unset<string>),
  field('logValue', '_logValue', unset<string>),
  field('fireCriteria', '_fireCriteria', unset<FireCriteria | undefined>),
  field('notificationTrigger', '_notificationTrigger', unset<NotificationTrigger | undefined>),
)

/** When a local notification is planned, and what it says. `fireDate` is in hours from then on. */
export class NotificationModel extends Fields {
  getLocaledTitle() {
    return localized(this.getTitle())
  }

  getLocaledText() {
    return localized(this.getText())
  }

  static _createFromParams(...values: Parameters<typeof Fields.createFromParams>) {
    return NotificationModel.createFromParams(...values)
  }

  static createFromObject(rule: NotificationRule) {
    return NotificationModel.createFromParams(
      rule.notificationId,
      rule.fireDate,
      rule.title,
      rule.text,
      rule.imageUrl,
      rule.logValue,
      rule.fireCriteria,
      rule.notificationTrigger,
    )
  }

  static createFromObjectMultiple(rules?: readonly NotificationRule[] | null) {
    return rules?.length ? rules.map(NotificationModel.createFromObject) : []
  }

  /** From the stored form of what was planned. */
  static createFromNotificationObject(row: object) {
    return NotificationModel._createFromRow(row)
  }

  static createFromNotificationObjectMultiple(rows?: readonly object[] | null) {
    return rows?.length ? rows.map(NotificationModel.createFromNotificationObject) : []
  }

  static serializeMultiple(notifications: readonly NotificationModel[]) {
    return notifications.map((notification) => NotificationModel._createRow(notification))
  }
}
