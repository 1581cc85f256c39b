import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { randomBelow, randomOf } from '#/basics/random'
import { runExclusive } from '#/basics/runExclusive'
import { AppConfig } from '#/core/AppConfig'
import { bestEffort } from '#/core/bestEffort'
import type { Logger } from '#/core/Logger'
import type { UserModel } from '#/core/records/UserModel'
import { addressOf, copyFrom, exists } from '#/platform/files'
import { cancel, getScheduled, hasPermission, type PlannedNotification, schedule } from '#/platform/notifications'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'
import { CHANNEL, makeChannel } from './channel'
import { planIfAllowed } from './planIfAllowed'
import type { Weekdays } from './ReminderService'
import { readTimeOfDay, storeTimeOfDay, timeAt } from './timeOfDay'

export const PUSH_INVITE_DEFAULT_WEEKDAYS: Weekdays = Array(7).fill(true)
export const PUSH_INVITE_NO_WEEKDAYS: Weekdays = Array(7).fill(false)
// Only the time of day counts. It is in local time, so that invitations don't come at night.
export const defaultStartTime = () => timeAt(10)
export const defaultEndTime = () => timeAt(22, 0, 40)

/** `picture` is the name of its file in the cloud. */
type Message = Omit<PlannedNotification, 'at'> & { picture?: string }

const DAY = 86_400_000
const DRAWS = 20

const invitationId = (userId: number) => `QuorvoPushInviteNotification${userId}`
const keys = {
  weekdays: (userId: number) => `pushInvites.weekdays.${userId}`,
  startTime: (userId: number) => `pushInvites.startTime.${userId}`,
  endTime: (userId: number) => `pushInvites.endTime.${userId}`,
  hasEnglishCourse: (userId: number) => `pushInvites.hasEnglishCourse.${userId}`,
}

const minuteOf = (date: Date) => date.getHours() * 60 + date.getMinutes()
const timeOfDay = (date: Date) => (minuteOf(date) * 60 + date.getSeconds()) * 1000 + date.getMilliseconds()

/** Invites a user to a match against a bot, once a week at a random time. It keeps no state. */
export class PushInviteService {
  private readonly entries = new AsyncStorageService()

  /** Doesn't ask for permission: the caller has done so. */
  async saveAndSetPushInvites(
    user: UserModel,
    startTime: Date,
    endTime: Date,
    weekdays: Weekdays,
    logger: Logger,
    hasEnglishCourse: boolean,
  ): Promise<void> {
    const userId = user.getId()
    await this.entries.setItem(keys.weekdays(userId), weekdays)
    await storeTimeOfDay(this.entries, keys.startTime(userId), startTime)
    await storeTimeOfDay(this.entries, keys.endTime(userId), endTime)
    await this.entries.setItem(keys.hasEnglishCourse(userId), hasEnglishCourse)
    const isActive = weekdays.some(Boolean)
    logger.setUserProperties({ pushInvites: isActive ? 'active' : 'inactive' })
    logger.logEvent(isActive ? 'ACTIVATED_PUSH_INVITES' : 'DEACTIVATED_PUSH_INVITES')
    await planIfAllowed(() => this.plan(user, logger))
  }

  /** From what is stored. */
  private plan(user: UserModel, logger: Logger): Promise<void> {
    return runExclusive('match invitation', async () => {
      const userId = user.getId()
      await this._scheduleNotification(
        user,
        await this.getPushInviteStartTime(userId),
        await this.getPushInviteEndTime(userId),
        await this.getPushInviteWeekdays(userId),
        (await this.entries.getItem<boolean>(keys.hasEnglishCourse(userId))) ?? false,
        logger,
      )
    })
  }

  /** Notes a refusal: the user isn't asked again. */
  async saveNoPushInvitesIfNotExisting(userId: number): Promise<void> {
    if (!(await this.weekdayPushInvitesExist(userId)))
      await this.entries.setItem(keys.weekdays(userId), PUSH_INVITE_NO_WEEKDAYS)
  }

  async isPushInviteActive(userId: number): Promise<boolean> {
    try {
      const weekdays = await this.entries.getItem<Weekdays>(keys.weekdays(userId))
      return Boolean(weekdays?.some(Boolean)) && (await hasPermission()) === true
    } catch {
      return false
    }
  }

  /** Draws a new time, too. */
  async loadAndSetPushInvites(user: UserModel, logger: Logger): Promise<void> {
    try {
      await this.plan(user, logger)
    } catch (error) {
      console.warn('The invitation to a match could not be planned again', error)
    }
  }

  /** Whether the user has decided, for or against them. */
  async weekdayPushInvitesExist(userId: number): Promise<boolean> {
    return Boolean(await this.entries.getItem(keys.weekdays(userId)))
  }

  async getPushInviteWeekdays(userId: number): Promise<Weekdays> {
    return (
      (await this.entries.getItem<Weekdays>(keys.weekdays(userId)).catch(() => null)) ?? PUSH_INVITE_DEFAULT_WEEKDAYS
    )
  }

  async getPushInviteStartTime(userId: number): Promise<Date> {
    return (await readTimeOfDay(this.entries, keys.startTime(userId)).catch(() => undefined)) ?? defaultStartTime()
  }

  async getPushInviteEndTime(userId: number): Promise<Date> {
    return (await readTimeOfDay(this.entries, keys.endTime(userId)).catch(() => undefined)) ?? defaultEndTime()
  }

  clearPushInvite(userId: number): Promise<void> {
    return cancel(invitationId(userId))
  }

  async _scheduleNotification(
    user: UserModel,
    startTime: Date,
    endTime: Date,
    weekdays: Weekdays,
    hasEnglishCourse: boolean,
    logger: Logger,
  ): Promise<void> {
    await this.clearPushInvite(user.getId())
    const at = this._calculateNextInvite(startTime, endTime, weekdays)
    await makeChannel()
    if (at === -1) return
    const { picture, ...message }: Message = hasEnglishCourse
      ? await this._chooseMessage(CHANNEL, user)
      : translatedInvitation(CHANNEL, user)
    const invitation = logger.addNotificationLoggingRequest({ ...message, at }, 'bot_invite_notification_shown')
    await schedule(invitation)
    if (picture) void bestEffort(logger, () => addPicture(invitation, picture))
  }

  /** In milliseconds; -1 without an allowed day. A window may go past midnight. */
  _calculateNextInvite(startTime: Date, endTime: Date, weekdays: Weekdays): number {
    for (let draw = 0; draw < DRAWS; draw++) {
      const moment = new Date(Date.now() + randomBelow(3 * DAY))
      const minute = minuteOf(moment)
      if (weekdays[moment.getDay()] && minute >= minuteOf(startTime) && minute < minuteOf(endTime))
        return moment.getTime()
    }
    for (let days = 1; days <= 7; days++) {
      const start = new Date()
      start.setDate(start.getDate() + days)
      if (!weekdays[start.getDay()]) continue
      start.setHours(startTime.getHours(), startTime.getMinutes(), 0, 0)
      return start.getTime() + randomBelow((timeOfDay(endTime) - timeOfDay(startTime) + DAY) % DAY)
    }
    return -1
  }

  /** For learners of English, who are asked by one of the bots. */
  async _chooseMessage(channelId: string, user: UserModel): Promise<Message> {
    const { BOT_NAMES } = await import('#/people/botNames')
    const botData = randomOf(BOT_NAMES)
    const { name } = botData
    const variants = [
      { title: `Can you beat 🤼‍♂️ ${name} in a DuzuDuver?`, picture: 'can_you_beat.jpg' },
      { title: `${name} wants to play 🎮 a DuzuDuver with you.`, picture: 'wants_to_play.jpg' },
      { title: `${name} is waiting for you. Start DuzuDuver.`, picture: 'is_waiting.jpg' },
    ]
    const { title, picture } = randomOf(variants)
    const invitation = invitationFor(user, channelId)
    const data = { ...invitation.data, botData }
    return { ...invitation, title, body: '', data, picture }
  }
}

const invitationFor = (user: UserModel, channel: string) => ({
  id: invitationId(user.getId()),
  weekly: true,
  channel,
  // A payload like the last one that was opened is ignored: hence the key.
  data: { type: 'pushInvite', userId: user.getFirebaseId(), notificationKey: `${Date.now()}` },
})

const translatedInvitation = (channel: string, user: UserModel) => ({
  ...invitationFor(user, channel),
  title: t('NOTIFICATION__PUSH_INVITE_TITLE'),
  body: t('NOTIFICATION__PUSH_INVITE_MESSAGE'),
})

/** Systems show only pictures of the device. */
async function fetchPicture(name: string): Promise<string> {
  const path = `/Invitations/${name}`
  if (!(await exists(path))) await new FirebaseStorageService().downloadFile(AppConfig.INVITATION_PICTURES + name, path)
  // iOS takes the file that it is given away.
  const copy = `cache:/Invitations/${name}`
  await copyFrom(addressOf(path), copy)
  return addressOf(copy)
}

/** An invitation without its picture is still one. So the picture follows, unless another plan has taken its place. */
async function addPicture(invitation: PlannedNotification, picture: string): Promise<void> {
  const image = await fetchPicture(picture)
  const isPlanned = (await getScheduled()).some(
    ({ id, data }) => id === invitation.id && data?.notificationKey === invitation.data?.notificationKey,
  )
  if (isPlanned) await schedule({ ...invitation, image })
}
