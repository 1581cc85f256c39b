import { BRIEFLY, whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { runExclusive } from '#/basics/runExclusive'
import { AppConfig } from '#/core/AppConfig'
import type { Streak } from '#/core/ApplicationServices'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { isCurrentUser } from '#/core/isCurrentUser'
import { isStreakAlive } from '#/people/streak'
import { cancel, schedule } from '#/platform/notifications'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { directed, isolated } from '#/texts/texts'
import { CHANNEL, makeChannel } from './channel'
import {
  type FireCriteria,
  NotificationModel,
  type NotificationPlace,
  type NotificationRule,
  type NumberCriterion,
  type NumberCriterionName,
  numberCriteria,
} from './NotificationModel'

const HOUR = 3_600_000
const LAST_LEAGUE = 6

const notificationId = (rule: NotificationModel) => `managedNotification_${rule.getNotificationId()}`

/** A text never equals a number, but it can be compared with one. */
function compares(number: number, { operator, value }: NumberCriterion): boolean {
  if (operator === '>') return number > Number(value)
  if (operator === '<') return number < Number(value)
  if (operator === '=') return number === value
  return operator === '!=' && number !== value
}

/** The longest of those that aren't broken yet. */
function longestStreak(streaks: Record<string, Streak> | null): number {
  const running = Object.values(streaks ?? {}).filter(isStreakAlive)
  return Math.max(0, ...running.map(({ daysPlayed }) => daysPlayed))
}

/** The key of a mutex: runs that overlap would leave notifications that are never cancelled. */
const TURN = 'managedNotifications'

/**
 * Plans the notifications whose rules come from the cloud. Each use of the app plans them anew, so they only reach
 * absent users.
 */
export class NotificationService {
  private readonly entries = new AsyncStorageService()
  private readonly database: LocalDatabaseService
  private readonly cloud: FirebaseDatabaseService

  constructor(private readonly store: ApplicationStore) {
    this.database = new LocalDatabaseService(store.logger)
    this.cloud = new FirebaseDatabaseService(store.user, store.logger)
  }

  /** Never rejects, so there is no need to await it. */
  async scheduleNotifications(location: NotificationPlace): Promise<void> {
    const { user, logger } = this.store
    try {
      await runExclusive(TURN, async () => {
        const rules = await this.filterNotifications(location)
        if (!isCurrentUser(this.store, user)) return
        await this.cancelNotifications()
        await this.scheduleNewNotifications(rules)
      })
    } catch (error) {
      logger.logInfo(error)
    }
  }

  /** After a logout. */
  cancelAll(): Promise<void> {
    return runExclusive(TURN, () => this.cancelNotifications())
  }

  /** The rules that hold for the user now. */
  async filterNotifications(location: NotificationPlace): Promise<NotificationModel[]> {
    const rules = NotificationModel.createFromObjectMultiple(
      (await this.entries.getNotifications()) as NotificationRule[] | null,
    )
    const stories = { ...(await this.entries.getNotificationStories()) }
    const numbers = await this.readNumbers()
    const eligible: NotificationModel[] = []
    for (const rule of rules) {
      const criteria = rule.getFireCriteria() ?? {}
      // The first step counts as due from now on, whatever else the rule asks.
      const isStoryDue = !criteria.story || isDue(stories, criteria.story)
      const areNumbersRight = numberCriteria.every((name) => !criteria[name] || compares(numbers[name], criteria[name]))
      if (isStoryDue && areNumbersRight && (await this.holds(criteria, location))) eligible.push(rule)
    }
    await this.entries.setNotificationStories(stories)
    return eligible
  }

  private async readNumbers(): Promise<Record<NumberCriterionName, number>> {
    const { user } = this.store
    const statistics = await this.database.getStatistics(user.getId())
    const firebaseId = user.getFirebaseId()
    const streaks = firebaseId ? await whileConnected(this.cloud.getAllStreaks(firebaseId), BRIEFLY) : null
    return {
      countTrainings: statistics.getSessionsCount(),
      countMatches: statistics.getMatchesPlayed(),
      pointsTotal: statistics.getScore(),
      timeOfUsage: statistics.getTimePlayed() / 60,
      streaks: longestStreak(streaks),
    }
  }

  private async holds(criteria: FireCriteria, location: NotificationPlace): Promise<boolean> {
    const { community, content, whereToCheck, ABTestingParam: test } = criteria
    const { user, sponsor, remoteConfigService } = this.store
    if (community && community.value !== sponsor.getSponsorID()) return false
    if (whereToCheck && whereToCheck.location !== location) return false
    if (content && !(await this.database.userLanguageExists(user, content.language, content.title))) return false
    return !test?.key || String(await remoteConfigService.getTestValue(test.key)) === String(test.value)
  }

  /** Fills the first occurrence of each placeholder. */
  async parseText(text: string): Promise<string> {
    let filled = text
    for (const placeholder of Object.keys(replacements)) {
      if (!filled.includes(placeholder)) continue
      const value = isolated(await this.getReplacementValue(placeholder))
      filled = filled.replace(placeholder, () => value)
    }
    return directed(filled)
  }

  async getReplacementValue(placeholder: string): Promise<string> {
    return replacements[placeholder](this.store, this.database)
  }

  /** Cancels all that were planned last. */
  async cancelNotifications(): Promise<void> {
    const planned = (await this.entries.getScheduledNotifications()) as object[] | null
    for (const rule of NotificationModel.createFromNotificationObjectMultiple(planned))
      await cancel(notificationId(rule))
    await this.entries.setScheduledNotifications([])
  }

  async scheduleNewNotifications(rules: readonly NotificationModel[]): Promise<void> {
    const { logger } = this.store
    await makeChannel()
    for (const rule of rules) {
      try {
        await this.plan(rule)
      } catch (error) {
        logger.logWarning(error, ERROR_IDS.SCHEDULE_MANAGED_NOTIFICATION_FAILED)
        logger.logEvent('schedule_managed_notification_failed')
      }
    }
    await this.entries.setScheduledNotifications(NotificationModel.serializeMultiple(rules))
  }

  private async plan(rule: NotificationModel): Promise<void> {
    const now = Date.now()
    const body = await this.parseText(rule.getLocaledText())
    const title = await this.parseText(rule.getLocaledTitle())
    if (!title) throw new Error(`The notification ${rule.getNotificationId()} says nothing in this language`)
    const notification = {
      id: notificationId(rule),
      title,
      body,
      at: now + rule.getFireDate() * HOUR,
      weekly: true,
      channel: CHANNEL,
      data: {
        type: 'managedNotification',
        // A payload like the last one that was opened is ignored: hence the key.
        notificationKey: `${now}`,
        trigger: rule.getNotificationTrigger() ?? '',
        story: rule.getFireCriteria()?.story ?? {},
        logValue: rule.getLogValue(),
      },
    }
    await schedule(this.store.logger.addNotificationLoggingRequest(notification, rule.getLogValue()))
  }
}

/** Whether a story's step is due. Begins a new story: it changes `stories`. */
function isDue(stories: Record<string, number>, { name, number }: { name: string; number: number }): boolean {
  const due = Object.hasOwn(stories, name) && stories[name]
  if (due) return Number(due) === Number(number)
  if (Number(number) !== 1) return false
  stories[name] = 1
  return true
}

type Replacement = (store: ApplicationStore, database: LocalDatabaseService) => string | Promise<string>

/** The number of the next league, unless there is none above the user's. */
function nextLeague({ user }: ApplicationStore): number | undefined {
  const league = Number(user.getQuorvoLeaguePoints())
  return league >= 1 && league <= LAST_LEAGUE ? league : undefined
}
const firstLetter = (text: string) => [...text][0] ?? ''
const dueWord: Replacement = ({ user }, database) => database.getRandomDueWord(user)
const newWord: Replacement = ({ user }, database) => database.getRandomWordNextPackage(user)

/** In the order in which they are filled. */
const replacements: Record<string, Replacement> = {
  '{randomDueWord}': dueWord,
  '{randomWordNextPackage}': newWord,
  '{firstLetterRandomDueWord}': async (...given) => firstLetter(await dueWord(...given)),
  '{firstLetterRandomWordNextPackage}': async (...given) => firstLetter(await newWord(...given)),
  // The cloud's rules may name them, but there is nothing to say yet.
  '{nextBadgeName}': () => '',
  '{pointsToNextBadge}': () => '',
  '{nextLeague}': (store) => String(nextLeague(store) ?? LAST_LEAGUE),
  async '{pointsToNextLeague}'(store, database) {
    const league = nextLeague(store)
    if (league === undefined) return '100'
    const statistics = await database.getStatistics(store.user.getId())
    return String(AppConfig.LEAGUE_POINTS[league] - statistics.getScore())
  },
}
