import { alert } from '#/platform/alerts'
import { md5 } from '#/platform/crypto'
import { dismiss, getInitialNotification, type OpenedNotification, onNotificationTap } from '#/platform/notifications'
import { t } from '#/texts/texts'
import { AppConfig } from '../AppConfig'
import type { ApplicationStore } from '../ApplicationStore'
import { findCurrentCourse } from '../activeCourse'
import { isBusy } from '../busy'
import { isOffline } from '../ErrorModel'
import { EVENT_NAMES } from '../eventNames'
import { isCurrentUser } from '../isCurrentUser'
import { notePlace } from '../navigationRef'
import { EventModel } from '../records/EventModel'
import type { UserLanguageModel } from '../records/UserLanguageModel'
import { showMessage } from '../showMessage'

interface Trigger {
  type?: string
  language?: string
  title?: string
  friendType?: string
}

/** What the app's notifications carry. Which of it there is depends on the kind. */
interface NotificationData {
  type?: string
  trigger?: Trigger
  logValue?: string
  story?: { name: string; number: number }
  botData?: object
  event?: string | object
  /** A push that another user's app has sent: a text that holds the event. */
  notificationData?: string
  source?: string
  title?: string
  body?: string
  loggingParam?: string
}

interface Tap {
  data: NotificationData
  courses: UserLanguageModel[]
  /** Reports the tap, with the notification's own texts. */
  report(eventType: string): void
  title: string
  body: string
}

/** By the type of the notification. */
const handlers: Record<string, (store: ApplicationStore, tap: Tap) => Promise<void> | void> = {
  async reminder(store, { courses, report }) {
    startTraining(store, await findCurrentCourse(store.services, courses))
    store.logger.logEvent(EVENT_NAMES.APP_OPENED_BY_REMINDER)
    report('reminder')
  },

  async managedNotification(store, { data, courses, title, body }) {
    const { trigger, logValue, story } = data
    if (trigger?.type) {
      await runTrigger(store, trigger, courses)
      if (story) await continueStory(store, story)
    }
    store.logger.logEvent('notification_opened', {
      notificationType: 'managedNotification',
      logValue,
      title,
      body,
    })
  },

  sponsorReminder(store, { report }) {
    store.logger.logEvent('app_opened_via_sponsor_reminder')
    report('sponsorReminder')
  },

  async pushInvite(store, { data, courses, report }) {
    await store.matchService.offerBotMatch(courses, data.botData)
    store.logger.logEvent(EVENT_NAMES.APP_OPENED_BY_BOT_MATCH_IVITE)
    report('botMatchInvite')
  },
}

function startTraining({ navigation, _runningMatchId }: ApplicationStore, language: UserLanguageModel | undefined) {
  if (!language || isBusy()) return
  // Left open behind the training, a match that is over would keep invitations away.
  if (_runningMatchId) navigation?.navigate('DuzuDuverOverview')
  navigation?.navigate('TrainingSessionManager', { language, parent: 'Push Notification' })
}

async function runTrigger(store: ApplicationStore, trigger: Trigger, courses: UserLanguageModel[]) {
  const { user, navigation } = store
  const { language, title } = trigger
  const named = courses.find((each) => each.getLanguage() === language && each.getTitle() === title)
  const course = named ?? (await findCurrentCourse(store.services, courses))
  if (!course || isBusy()) return
  if (trigger.type === 'startTraining') startTraining(store, course)
  if (trigger.type === 'startMatch') navigation?.navigate('DuzuDuverOverview')
  if (trigger.type !== 'inviteFriendToMatch') return

  const isStillThere = notePlace()
  const friendId = await store.getFriendIdForFriendInvite(trigger.friendType)
  if (!isCurrentUser(store, user)) return
  if (friendId === 0) return isStillThere() ? navigation?.navigate('DuzuDuverOverview') : undefined
  const name = store.friends[friendId]?.name ?? store.streaks[friendId]?.opponentName ?? ''
  try {
    if (!(await store.matchService.createMatchAndInviteUser(user, course, name, friendId))) return
  } catch (error) {
    if (isOffline(error)) showMessage('ALERT__NEED_CONNECTION_TITLE', 'ALERT__NO_CONNECTION_MESSAGE')
    throw error
  }
  showMessage('ALERT_TRIGGER__SENT_INVITE_TITLE', 'ALERT_TRIGGER__SENT_INVITE_MESSAGE', { name })
}

/** A story goes on with its next notification once this one has been opened. */
async function continueStory(store: ApplicationStore, { name, number }: { name: string; number: number }) {
  const entries = store.services.createAsyncStorageService()
  const stories = (await entries.getNotificationStories()) ?? {}
  if (Object.hasOwn(stories, name) && stories[name] === number)
    await entries.setNotificationStories({ ...stories, [name]: number + 1 })
}

function readPushedEvent({ event, notificationData }: NotificationData): string | object | undefined {
  if (event || !notificationData) return event
  try {
    return JSON.parse(notificationData)?.event
  } catch {
    return undefined
  }
}

/** Reports a tap on a push about an event; the feed shows it. Alerts users who have sent themselves a friend request. */
function reportEvent({ user, logger }: ApplicationStore, { data, report }: Tap) {
  try {
    const event = EventModel.createFromObject(typeof data.event === 'string' ? JSON.parse(data.event) : data.event)
    const { FRIEND_REQUEST_RECEIVED, LIVE_MATCH } = EventModel.EVENT_IDS
    if (event.getEventId() === FRIEND_REQUEST_RECEIVED) {
      report('friend_request_received')
      const friendId = event.getOutsideTriggerValues()[0]?.value?.friendId
      if (event.getMode() === EventModel.MODES.FRIEND_REQUEST.OPEN && friendId === user.getFirebaseId())
        alert(t('ALERT_TICKER__FRIEND_REQUEST_SELF_ERROR_TITLE'), t('ALERT_TICKER__FRIEND_REQUEST_SELF_ERROR_DESC'))
    } else if (event.getEventId() !== LIVE_MATCH) report('general')
    else report(event.getMode() === EventModel.MODES.MATCH.CALLED_OFF ? 'matchInvitationDeclined' : 'duzuDuver')
  } catch (error) {
    logger.logError(error, 'notification_data_event')
  }
}

/** Reports a tap on a message that was sent to many users by hand. */
function reportMessage({ logger }: ApplicationStore, { data, report }: Tap) {
  const parameters: Record<string, unknown> = { source: data.source }
  for (const name of ['title', 'body', 'loggingParam'] as const)
    if (data[name]) parameters[name] = data[name].replace(AppConfig.TOPIC_IMAGES_REGEX, '')
  logger.logEvent('app_opened_via_remote_ticker_message', parameters)
  report('remoteTickerMessage')
}

/** What a tap on a notification opens. */
export const notificationOperations = {
  async checkAppOpenedByNotification(this: ApplicationStore): Promise<void> {
    this.notificationUnsubscribe ??= onNotificationTap((notification) => {
      this.handleNotification(notification).catch((error) => this.logger.logWarning(error))
    })
    const notification = await getInitialNotification()
    if (notification) await this.handleNotification(notification)
  },

  async handleNotification(this: ApplicationStore, notification: OpenedNotification): Promise<void> {
    const { user, logger, services } = this
    const { id, title, body, shownAt } = notification
    const report = (eventType: string) =>
      logger.logEvent('notification_opened', { eventType, notificationType: 'remote_message', title, body })
    const firebaseId = user.getFirebaseId()
    if (!notification.data || !firebaseId) return report('unknown')

    const entries = services.createAsyncStorageService()
    const key = md5(JSON.stringify([notification.data, shownAt]))
    if (key === (await entries.getLastNotificationKey(firebaseId))) return
    await entries.setLastNotificationKey(firebaseId, key)
    await dismiss(id)

    const sent = notification.data as NotificationData
    const data = { ...sent, event: readPushedEvent(sent) }
    const courses = await services.createLocalDatabaseService(logger).getUserLanguages(user)
    const tap = { data, courses, report, title, body }
    if (data.type && Object.hasOwn(handlers, data.type)) await handlers[data.type](this, tap)
    else if (data.event) reportEvent(this, tap)
    else if (data.source) reportMessage(this, tap)
    else {
      logger.logEvent('app_opened_via_unknown_notification')
      report('unknown')
    }
  },
}
