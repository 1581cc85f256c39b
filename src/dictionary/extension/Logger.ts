import { AppConfig } from '#/core/AppConfig'
import { getUsageAnalytics, type UsageAnalytics } from '#/platform/analytics'

/** Reports usage, and nothing else. No caller waits for it. */
export class Logger {
  private readonly analyticsClient?: UsageAnalytics
  /** Missing while usage analytics are off. */
  private readonly analyticsProjectCode?: string

  constructor() {
    const client = AppConfig.ENABLE_AMPLITUDE_LOGGING ? getUsageAnalytics() : undefined
    if (!client || !AppConfig.AMPLITUDE_KEY) return
    this.analyticsClient = client
    this.analyticsProjectCode = AppConfig.AMPLITUDE_KEY
    client.init(AppConfig.AMPLITUDE_KEY)
  }

  logEvent(name: string, parameters: object = {}): void {
    if (this.analyticsProjectCode) setTimeout(() => this.analyticsClient?.logEvent(name, parameters))
  }
}
