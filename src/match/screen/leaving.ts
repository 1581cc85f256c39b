import { CommonActions } from '@react-navigation/native'
import { AppConfig } from '#/core/AppConfig'
import { bestEffort } from '#/core/bestEffort'
import { navigate } from '#/core/navigationRef'
import type { ScreenProps } from '#/core/routes'
import { learnsEnglish } from '#/notifications/learnsEnglish'
import {
  defaultEndTime,
  defaultStartTime,
  PUSH_INVITE_DEFAULT_WEEKDAYS,
  PushInviteService,
} from '#/notifications/PushInviteService'
import { canNotifyWhenClosed, hasPermission, requestPermission } from '#/platform/notifications'
import { isIos } from '#/platform/system'
import { t } from '#/texts/texts'
import { offerRegistration } from '#/training/offerRegistration'
import type { LiveMatch } from './LiveMatch'

type Navigation = ScreenProps['navigation']

/** The one way out of a match. Nothing is asked on the way to a rematch: it would cover the invitation. */
export async function back(live: LiveMatch, navigation: Navigation, isForRematch = false): Promise<void> {
  if (live.isBotMatch) await live.bot.finishEarly()
  live.noMoreReady()
  live.callOff().catch((error) => live.store.logger.logWarning(error))
  const { setNewRankChallenge, shownIn } = live.params
  setNewRankChallenge?.()
  const isInMatchTab = !!shownIn && (AppConfig.MATCH_STACK_ROUTES as readonly string[]).includes(shownIn.name)
  if (!isInMatchTab) navigation.navigate('DuzuDuverOverview')
  if (shownIn) navigation.dispatch(CommonActions.navigate(shownIn.name, shownIn.params))
  const { user, logger } = live.store
  if (live.hasEnded && !isForRematch) void bestEffort(logger, () => offerRegistration(user, { navigate }))
}

/** Leaves the match. Asks the user once whether others may invite them by notifications. */
export async function backWithPushCheck(live: LiveMatch, navigation: Navigation): Promise<void> {
  const hasDecided = () => new PushInviteService().weekdayPushInvitesExist(live.user.getId()).catch(() => true)
  // The system's own question may still be open.
  if (!canNotifyWhenClosed || live.hasAskedForPush || (await hasDecided())) await back(live, navigation)
  else await showAskPushScreen(live, navigation)
}

async function activate({ store, user }: LiveMatch) {
  store.logger.setUserProperties({ duzuDuverInvites: 'enabled' })
  // Store the answer even if the system refuses.
  await requestPermission().catch((error) => store.logger.logWarning(error))
  await new PushInviteService().saveAndSetPushInvites(
    user,
    defaultStartTime(),
    defaultEndTime(),
    PUSH_INVITE_DEFAULT_WEEKDAYS,
    store.logger,
    await learnsEnglish(store),
  )
}

async function showAskPushScreen(live: LiveMatch, navigation: Navigation) {
  live.hasAskedForPush = true
  const { store, user } = live
  const warn = (error: unknown) => store.logger.logWarning(error)
  // The system's own question comes next, and says the rest.
  const isAskedNext = isIos() && !(await hasPermission().catch(() => true))
  const infoText = isAskedNext ? 'POPUP_DESC_MATCH__TOP_OF_LEAGUE' : 'POPUP_DESC_MATCH__TOP_OF_LEAGUE_SETTINGS'
  const decline = async () => {
    store.logger.setUserProperties({ duzuDuverInvites: 'disabled' })
    await new PushInviteService().saveNoPushInvitesIfNotExisting(user.getId()).catch(warn)
    await back(live, navigation)
  }
  navigation.navigate('NavigateablePopupBottom', {
    cancelable: false,
    header: t('MESSAGE_MATCH__ASK_PUSH_GRATULATION_TEXT'),
    infoText: t(infoText, { forkName: AppConfig.FORK_NAME }),
    picturePath: AppConfig.MASCOT_MAP.notificationBell,
    primaryButtonText: t('PUSH_NOTIFICATION_POPUP_ACTIVATE'),
    primaryButtonAfterClose: () => void activate(live).catch(warn),
    secondaryButtonText: t('BUTTON_REGISTRAION__NOT_NOW'),
    secondaryButtonStyle: 'flat',
    secondaryButtonAfterClose: () => void decline(),
  })
}
