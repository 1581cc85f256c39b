import { SendinBlueService } from '#/backend/SendinBlueService'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { isCurrentUser } from '#/core/isCurrentUser'
import { AsyncStorageService } from '#/storage/AsyncStorageService'

/** Stores the answer to the newsletter offer, which isn't made again. Logs failures, and never rejects. */
export async function answerNewsletter(
  store: ApplicationStore,
  accepted: boolean,
  provider: string,
  campaignMail: string,
): Promise<void> {
  const { user, logger } = store
  try {
    const isConsumer = AppConfig.FORK === AppConfig.FORKS.QUORVO
    if (isConsumer) logger.setUserProperties({ ACCEPTED_MAIL_INFO: accepted })
    await new AsyncStorageService().setOptinPopupShown(Date.now(), user.getFirebaseId())
    if (!accepted) return
    if (isConsumer) await store.changeUser(user.getId(), (record) => record.setAcceptedOptInInfo(true))
  } catch (error) {
    return logger.logWarning(error, ERROR_IDS.UPDATING_ACCEPTEDOPTININFO)
  }
  // Another user may have signed in meanwhile.
  if (!isCurrentUser(store, user)) return
  try {
    const mailList = new SendinBlueService(store)
    await mailList.createContact(provider, campaignMail)
    await mailList.createOptInEvent(campaignMail)
  } catch (error) {
    logger.logWarning(error, ERROR_IDS.REGISTRATION_ADDING_SENDINBLUE_CONTACT)
  }
}
