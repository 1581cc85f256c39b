import { countEvent, getUsageAnalytics, type UsageAnalytics } from '#/platform/analytics'
import { leaveBreadcrumb, reportError, setUser } from '#/platform/crashReports'
import { getItem, setItem } from '#/platform/keyValueStore'
import { AppConfig } from './AppConfig'
import { ERROR_IDS } from './errorIds'
import { EVENT_NAMES } from './eventNames'
import type { EventModel } from './records/EventModel'
import type { SponsorModel } from './records/SponsorModel'
import type { UserModel } from './records/UserModel'

const LOG_LEVEL = { DEBUG: 0, INFO: 1, WARNING: 2, ERROR: 3, NONE: 4 } as const

type Parameters = Record<string, unknown>

const readEntry = async (key: string): Promise<unknown> => JSON.parse((await getItem(key)) ?? 'null')

/** Whether a marker is set; one that can't be read counts as not set. */
const isMarked = (key: string) => readEntry(key).then(Boolean, () => false)

/**
 * The app's one way to report failures and usage. No caller waits for it: everything is sent from a timer.
 * Failures are reported from the stored level on, once that is loaded: use the app's one `logger`.
 */
export class Logger {
  readonly LOG_LEVEL = LOG_LEVEL
  readonly EVENT_NAMES = EVENT_NAMES
  readonly ERROR_IDS = ERROR_IDS

  activeLogLevel: number = LOG_LEVEL.NONE
  sponsor: SponsorModel | null = null
  amplitude?: UsageAnalytics
  /** Empty while usage analytics are off. */
  amplitudeProjectCode = ''

  constructor() {
    const analytics = AppConfig.ENABLE_AMPLITUDE_LOGGING ? getUsageAnalytics() : undefined
    if (!analytics || !AppConfig.AMPLITUDE_KEY) return
    this.amplitude = analytics
    this.amplitudeProjectCode = AppConfig.AMPLITUDE_KEY
    analytics.init(this.amplitudeProjectCode)
  }

  getAmplitudeDeviceId(): Promise<string> | undefined {
    return this.amplitude?.getDeviceId()
  }

  logInitVersionEvent(): void {
    setTimeout(() => {
      countEvent(`INIT_VERSION_${AppConfig.VERSION_NUMBER}`)
      countEvent('INIT_VERSION_GLOBAL')
    })
  }

  /** A place for reporting shown notifications; the value isn't used, and the notification stays as it is. */
  addNotificationLoggingRequest<Notification>(notification: Notification, _value: string): Notification {
    return notification
  }

  setSponsor(sponsor: SponsorModel | null): void {
    if (!this.amplitude) return
    this.sponsor = sponsor
    if (sponsor) this.setUserProperties({ userSponsor: sponsor.getName(), userSponsorId: sponsor.getSponsorID() })
  }

  setUserProperties(properties: Parameters): void {
    this.amplitude?.setUserProperties(properties)
  }

  setBugsnagUser(user: UserModel): void {
    setUser(user.getFirebaseId(), '', '')
  }

  async loadActiveLogLevel(): Promise<void> {
    const level = await readEntry('debug.logLevel')
    if (typeof level === 'number') this.activeLogLevel = level
  }

  /** For the next start: this run keeps its level. */
  saveLogLevel(level: number | null): Promise<void> {
    return setItem('debug.logLevel', JSON.stringify(level ?? null))
  }

  logInfo(error: unknown, id?: string): void {
    this.report(LOG_LEVEL.INFO, error, id)
  }

  logWarning(error: unknown, id?: string): void {
    this.report(LOG_LEVEL.WARNING, error, id)
  }

  logError(error: unknown, id?: string): void {
    this.report(LOG_LEVEL.ERROR, error, id)
  }

  private report(level: number, error: unknown, id?: string) {
    if (process.env.NODE_ENV === 'development') console.info(id ?? '', error)
    if (this.activeLogLevel > level) return
    if (id) this.logBreadcrump(id)
    this.logBugsnag(error)
  }

  /** Reports an error whatever the level is. */
  logBugsnag(error: unknown): void {
    setTimeout(() => reportError(error))
  }

  async logTrainingEvent(name: string, parameters: Parameters = {}): Promise<void> {
    if (!(await isMarked('report.notFirstTraining'))) this.logEvent(`first_${name}`, parameters)
    else if (!(await isMarked('report.notSecondTraining'))) this.logEvent(`second_${name}`, parameters)
    this.logEvent(name, parameters)
  }

  async logDuzuDuverEvent(matchType: string, name: string, parameters: Parameters = {}): Promise<void> {
    if (!(await isMarked(`report.notFirstDuzuDuver_${matchType}`))) this.logEvent(`first_${name}`, parameters)
    this.logEvent(name, parameters)
  }

  logAddTickerEvent(event: EventModel): void {
    try {
      const triggerNames = [...event.getInsideTriggerNames(), ...event.getOutsideTriggerNames()]
      this.logEvent('added_event', { eventId: event.getEventId(), eventName: event.getEventName(), triggerNames })
    } catch (error) {
      this.logError(error)
    }
  }

  logEvent(name: string, parameters: Parameters = {}): void {
    if (this.sponsor) {
      parameters.SPONSOR_ID ??= this.sponsor.getSponsorID()
      parameters.SPONSOR_NAME ??= this.sponsor.getName()
    }
    setTimeout(() => {
      this.amplitude?.logEvent(name, parameters)
      if (!name) return
      this.logBreadcrump(name, parameters)
      countEvent(name.replace(AppConfig.TOPIC_IMAGES_REGEX, '').slice(0, 30))
    })
  }

  logBreadcrump(name: string, metadata: Parameters = {}): void {
    leaveBreadcrumb(name.slice(0, 25), metadata)
  }
}

/** The start loads its level; a logger of one's own would never report a failure. */
export const logger = new Logger()
