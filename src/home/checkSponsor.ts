import { logOut } from '#/accounts/logOut'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import { SponsorModel, type SponsorRecord } from '#/core/records/SponsorModel'
import { loadChallengesData } from '#/core/state/actions'
import { popUp } from '#/core/waitingPopups'
import { ReminderService } from '#/notifications/ReminderService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale, t } from '#/texts/texts'
import type { HomeStart } from './useHomeStart'

const hasEnded = ({ ExpirationDate }: SponsorRecord) =>
  Number(ExpirationDate) > 0 && Number(ExpirationDate) < Date.now()

/** Jerseys of old accounts have no community. */
async function checkAndSetSponsorCharacter({ store }: HomeStart, sponsorId: number) {
  const { user, logger } = store
  if (String(user.getCharacter()).includes('-')) return
  const changed = await new LocalDatabaseService(logger).setSponsorCharacter(user, sponsorId)
  if (store.wantedUser.getId() !== user.getId()) return
  store.setUser(changed)
  await new FirebaseDatabaseService(changed, logger).setUserCharacter(changed)
}

/** Puts the learner's community in its place, or says that it has ended. */
export async function checkSponsor(start: HomeStart): Promise<void> {
  const { store, entries } = start
  const { user, logger } = store
  const sponsors = await entries.getSponsors()
  // A download that failed is no community that ended.
  if (!sponsors || Object.keys(sponsors).length === 0) return
  const database = new LocalDatabaseService(logger)
  const [personal] = await database.checkPersonalSponsor(user.getId())
  const record = personal?.SponsorID ? sponsors[Number(personal.SponsorID)] : undefined
  const sponsor = record && SponsorModel.createFromObject(record, getCurrentLocale())
  if (sponsor) await new ReminderService().scheduleSponsorReminders(sponsor.getReminder(), logger)
  await checkAndSetSponsorCharacter(start, record ? Number(record.SponsorID) : 1)
  // Somebody else may have signed in meanwhile.
  if (store.wantedUser.getId() !== user.getId()) return
  if (!sponsor || hasEnded(record)) return showSponsorExpired(start)
  store.setSponsor(sponsor)
  if (sponsor.hasNewChallenge()) store.stateContainer.dispatch(loadChallengesData(user, true))
  await followOtherDevice(start, Number(record.SponsorID), sponsors)
}

/** The community may have been changed on another device. */
async function followOtherDevice(
  { store }: HomeStart,
  ownId: number,
  sponsors: Readonly<Record<string, SponsorRecord>>,
) {
  const { user, logger } = store
  const firebaseId = user.getFirebaseId()
  if (!firebaseId) return
  const cloud = new FirebaseDatabaseService(user, logger)
  const chosen = Object.values((await cloud.firebaseConnector.getPersonalSponsor(firebaseId)) ?? {}).at(-1)
  const record = chosen && sponsors[Number(chosen.SponsorID)]
  if (!record || Number(record.SponsorID) === ownId) return
  if (hasEnded(record)) {
    await cloud.firebaseConnector.setPersonalSponsor(firebaseId, { SponsorID: ownId })
    return cloud.updateCharacter(user)
  }
  const details = await cloud.firebaseConnector.getUserDetails(firebaseId)
  if (store.wantedUser.getId() !== user.getId()) return
  if (details?.Character) user.setCharacter(String(details.Character))
  store.setSponsor(SponsorModel.createFromObject(record, getCurrentLocale()))
  const database = new LocalDatabaseService(logger)
  await database.setPersonalSponsor(user.getId(), Number(record.SponsorID))
  await database.updateUser(user)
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
          primaryButtonAfterClose: () => logOut(store, navigation),
        }
  popUp({
    kind: 'mustAnswer',
    key: 'community',
    route: 'NavigateablePopupCenter',
    parameters: { ...texts, primaryColoredButton: 1, cancelable: false },
  })
}
