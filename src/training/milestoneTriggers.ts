import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { EVENT_NAMES } from '#/core/eventNames'
import type { Navigation } from '#/core/navigationRef'
import type { MilestoneModel, MilestoneTrigger } from '#/core/records/MilestoneModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { encryptAes } from '#/platform/crypto'
import { openLink } from '#/platform/links'
import { isIos } from '#/platform/system'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { localized } from '#/texts/localized'
import { TrainingOrigins } from './TrainingSessionParams'

const { MILESTONE_POPUP, MILESTONE_TICKER } = TrainingOrigins

/** Where the button stands, which analytics tell apart. */
const places = {
  popup: { event: EVENT_NAMES.MILESTONE_POPUP_TRIGGER_PRESSED, parent: MILESTONE_POPUP },
  ticker: { event: EVENT_NAMES.MILESTONE_TICKER_TRIGGER_PRESSED, parent: MILESTONE_TICKER },
}

export const triggerLabel = ({ text }: MilestoneTrigger, locale?: string): string => localized(text, locale)

/** The milestone's own course, if the user takes it. Without one, the training is in the active course. */
async function courseOfMilestone(
  { user, logger }: ApplicationStore,
  milestone: Pick<MilestoneModel, 'getCourseLanguage' | 'getCourseTitle'>,
): Promise<UserLanguageModel | undefined> {
  const [language, title] = [milestone.getCourseLanguage(), milestone.getCourseTitle()]
  if (!language || !title) return undefined
  return new LocalDatabaseService(logger).getUserLanguageByLanguageAndTitle(user, language, title)
}

/** The user's id travels encrypted, with a new salt each time. */
const withUser = (address: string, { user }: ApplicationStore) =>
  `${address}?user=${encodeURIComponent(encryptAes(user.getFirebaseId(), AppConfig.USER_ENCRYPTION_STRING))}`

/** What a milestone's button does, on a popup, on its screen and in the feed. */
export async function pullMilestoneTrigger(
  store: ApplicationStore,
  navigation: Navigation,
  trigger: MilestoneTrigger,
  milestone: MilestoneModel,
  place: keyof typeof places = 'popup',
): Promise<void> {
  const { logger } = store
  const { event, parent } = places[place]
  const { type, value = '' } = trigger
  const details = { type, milestoneId: milestone.getMilestoneId(), triggerLabel: triggerLabel(trigger, 'default') }

  if (type !== 'url' && type !== 'urlWithUserInfo') {
    if (!['duzuduver', 'training', 'sequence', 'ticker'].includes(type)) return
    logger.logEvent(event, details)
    if (type === 'duzuduver') navigation.navigate('DuzuDuverOverview')
    if (type === 'ticker') navigation.navigate('TickerStack')
    if (type === 'training')
      navigation.navigate('TrainingSessionManager', { language: await courseOfMilestone(store, milestone), parent })
    return
  }
  const link = type === 'url' ? value : withUser(value, store)
  logger.logEvent(event, { ...details, link })
  logger.logEvent(EVENT_NAMES.SPONSOR_LINK_OPENED, { url: link })
  if (isIos()) await openLink(link)
  else navigation.navigate('Webview', { href: link })
}
