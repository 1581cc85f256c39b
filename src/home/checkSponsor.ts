import { logOut } from '#/accounts/logOut'
import { serverTimeOffset } from '#/backend/database'
import { randomBelow } from '#/basics/random'
import { NO_SPONSOR, readSponsorChoice } from '#/content/sponsorOffer'
import { AppConfig } from '#/core/AppConfig'
import { isCurrentUser } from '#/core/isCurrentUser'
import { SponsorModel, type SponsorRecord } from '#/core/records/SponsorModel'
import type { ScreenParameters } from '#/core/routes'
import { FIRST_COMPANY, OPEN_COMMUNITY } from '#/core/sponsorIds'
import { loadChallengesData } from '#/core/state/actions'
import { popUp } from '#/core/waitingPopups'
import { ReminderService } from '#/notifications/ReminderService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale, t } from '#/texts/texts'
import type { HomeStart } from './useHomeStart'

const isForProfessions = () => AppConfig.FORK !== AppConfig.FORKS.QUORVO

const isRunning = ({ ExpirationDate }: SponsorRecord, now: number) =>
  !(Number(ExpirationDate) > 0 && Number(ExpirationDate) < now)

/** Replaces an avatar that is gone, as of old accounts, and the jersey of a company that the user has left. */
async function checkAndSetSponsorCharacter({ store, entries }: HomeStart, sponsorId: number) {
  const { user } = store
  const worn = String(user.getCharacter())
  const owner = Number(/^(\d+)-/.exec(worn)?.[1])
  const hasMoved = isForProfessions() && owner >= FIRST_COMPANY && owner !== sponsorId
  // A jersey goes by its code, or by its file's name.
  if (/-|\.png$/.test(worn) && !hasMoved) return
  const gender = user.getGender() === 'm' ? 'm' : 'w'
  const jerseys = (await entries.getSponsorTrikots())?.[sponsorId]?.[gender]
  const character = `${sponsorId}-${gender}-${randomBelow(Math.min(jerseys?.length || 3, 3))}`
  await store.changeUser(user.getId(), (record) => record.setCharacter(character))
}

/** Plans the community's reminders, and returns what the device knows of it; undefined if it knows none at all. */
export async function planSponsorReminders({ store, entries }: Pick<HomeStart, 'store' | 'entries'>) {
  const { user, logger } = store
  const sponsors = await entries.getSponsors()
  if (!sponsors || Object.keys(sponsors).length === 0) return undefined
  const [personal] = await new LocalDatabaseService(logger).checkPersonalSponsor(user.getId())
  const id = Number(personal?.SponsorID) || 0
  const record = id ? sponsors[id] : undefined
  if (!record) return { id }
  const sponsor = SponsorModel.createFromObject(record, getCurrentLocale())
  await new ReminderService()
    .scheduleSponsorReminders(sponsor.getReminder(), logger)
    .catch((error) => logger.logWarning(error))
  return { id, record, sponsor }
}

/** Makes the learner's community the sponsor, or says that it has ended. */
export async function checkSponsor(start: HomeStart): Promise<void> {
  const { store } = start
  const { user } = store
  let known = await planSponsorReminders(start)
  let now = Date.now()
  if (!known?.record || !isRunning(known.record, now)) {
    // It may be new, or go on for longer than the device knows. Without an answer of the cloud, all stays as it is.
    if (!(await store.commonsLoader.renew('syncSponsors')) || !isCurrentUser(store, user)) return
    known = await planSponsorReminders(start)
    // A phone's clock may be wrong.
    now += await serverTimeOffset()
  }
  if (!known) return
  const { id, record, sponsor } = known
  await checkAndSetSponsorCharacter(start, record ? id : 1)
  // Another user may have signed in meanwhile.
  if (!isCurrentUser(store, user)) return
  if (!sponsor || !isRunning(record, now)) return tellOfEnd(start, Number(record?.ExpirationDate) || id, now)
  store.setSponsor(sponsor)
  if (sponsor.hasNewChallenge()) store.stateContainer.dispatch(loadChallengesData(user, true))
}

const showEnd = (texts: ScreenParameters['NavigateablePopupCenter']) =>
  popUp({
    kind: 'mustAnswer',
    key: 'community',
    route: 'NavigateablePopupCenter',
    parameters: { ...texts, primaryColoredButton: 1, cancelable: false },
  })

/** Says that the community has ended. One that comes back may end again: `end` is the date, or the id of one that is gone. */
async function tellOfEnd({ store, navigation, entries }: HomeStart, end: number, now: number) {
  const { user, logger } = store
  if (!isForProfessions()) {
    const choice = await readSponsorChoice(store)
    if (choice.some((sponsor) => sponsor.getSponsorID() !== NO_SPONSOR))
      return showEnd({
        header: t('ALERT_TICKER__SPONSOR_EXPIRED_TITLE'),
        infoText: t('ALERT_TICKER__SPONSOR_EXPIRED_MESSAGE', { forkName: AppConfig.FORK_NAME }),
        primaryButtonText: t('ALERT_TICKER_BUTTON__SPONSOR_EXPIRED'),
        primaryButtonAfterClose: () => navigation.navigate('ChooseSponsor'),
      })
    // Without anything to choose, the user goes on without a sponsor.
    const none = (await entries.getSponsors())?.[NO_SPONSOR]
    if (none && isCurrentUser(store, user)) store.setSponsor(SponsorModel.createFromObject(none, getCurrentLocale()))
    return
  }

  const openCommunity = (await entries.getSponsors())?.[OPEN_COMMUNITY]
  const wasTold = (await entries.getToldCommunityEnd(user.getId())) === end
  // The login has led to the same company again: there is another way on.
  if (wasTold && openCommunity && isRunning(openCommunity, now)) return navigation.navigate('ChooseCompany')
  showEnd({
    header: t('POPUP_TITLE__COMMUNITY_DISSOLVED'),
    infoText: t('POPUP_TEXT__COMMUNITY_DISSOLVED'),
    primaryButtonText: t('BUTTON__LOGIN'),
    async primaryButtonAfterClose() {
      logger.logEvent('button_in_popup_clicked', { buttonType: 'LogoutButton' })
      await entries.setToldCommunityEnd(user.getId(), end).catch((error) => logger.logWarning(error))
      await logOut(store, navigation)
    },
  })
}
