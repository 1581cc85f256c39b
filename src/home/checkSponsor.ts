import { logOut } from '#/accounts/logOut'
import { randomBelow } from '#/basics/random'
import { AppConfig } from '#/core/AppConfig'
import { isHere } from '#/core/isHere'
import { SponsorModel, type SponsorRecord } from '#/core/records/SponsorModel'
import { loadChallengesData } from '#/core/state/actions'
import { popUp } from '#/core/waitingPopups'
import { ReminderService } from '#/notifications/ReminderService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale, t } from '#/texts/texts'
import type { HomeStart } from './useHomeStart'

const hasEnded = ({ ExpirationDate }: SponsorRecord) =>
  Number(ExpirationDate) > 0 && Number(ExpirationDate) < Date.now()

/** Old accounts wear an avatar that is gone. A jersey goes by its code, or by its file's name. */
async function checkAndSetSponsorCharacter({ store }: HomeStart, sponsorId: number) {
  const { user } = store
  if (/-|\.png$/.test(String(user.getCharacter()))) return
  const character = `${sponsorId}-${user.getGender()}-${randomBelow(3)}`
  await store.changeUser(user.getId(), (record) => record.setCharacter(character))
}

/** The learner's community, if it is known, with its reminders planned from now on. Nothing where none are known. */
export async function planSponsorReminders({ store, entries }: Pick<HomeStart, 'store' | 'entries'>) {
  const { user, logger } = store
  const sponsors = await entries.getSponsors()
  if (!sponsors || Object.keys(sponsors).length === 0) return undefined
  const [personal] = await new LocalDatabaseService(logger).checkPersonalSponsor(user.getId())
  const record = personal?.SponsorID ? sponsors[Number(personal.SponsorID)] : undefined
  if (!record) return {}
  const sponsor = SponsorModel.createFromObject(record, getCurrentLocale())
  await new ReminderService()
    .scheduleSponsorReminders(sponsor.getReminder(), logger)
    .catch((error) => logger.logWarning(error))
  return { record, sponsor }
}

/** Puts the learner's community in its place, or says that it has ended. */
export async function checkSponsor(start: HomeStart): Promise<void> {
  const { store } = start
  const { user } = store
  const known = await planSponsorReminders(start)
  // A download that failed is no community that ended.
  if (!known) return
  const { record, sponsor } = known
  await checkAndSetSponsorCharacter(start, record ? Number(record.SponsorID) : 1)
  // Somebody else may have signed in meanwhile.
  if (!isHere(store, user)) return
  if (!sponsor || hasEnded(record)) return showSponsorExpired(start)
  store.setSponsor(sponsor)
  if (sponsor.hasNewChallenge()) store.stateContainer.dispatch(loadChallengesData(user, true))
}

function showSponsorExpired({ store, navigation }: HomeStart) {
  const texts =
    AppConfig.FORK === AppConfig.FORKS.QUORVO
      ? {
          header: t('ALERT_TICKER__SPONSOR_EXPIRED_TITLE'),
          infoText: t('ALERT_TICKER__SPONSOR_EXPIRED_MESSAGE', { forkName: AppConfig.FORK_NAME }),
          primaryButtonText: t('ALERT_TICKER_BUTTON__SPONSOR_EXPIRED'),
          primaryButtonAfterClose: () => navigation.navigate('ChooseSponsor'),
        }
      : {
          header: t('POPUP_TITLE__COMMUNITY_DISSOLVED'),
          infoText: t('POPUP_TEXT__COMMUNITY_DISSOLVED'),
          primaryButtonText: t('BUTTON__LOGIN'),
          primaryButtonAfterClose: () => {
            store.logger.logEvent('button_in_popup_clicked', { buttonType: 'LogoutButton' })
            return logOut(store, navigation)
          },
        }
  popUp({
    kind: 'mustAnswer',
    key: 'community',
    route: 'NavigateablePopupCenter',
    parameters: { ...texts, primaryColoredButton: 1, cancelable: false },
  })
}
