import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import { noConnection } from '#/core/ErrorModel'
import type { RegistrationModel } from '#/core/records/RegistrationModel'
import { UserModel } from '#/core/records/UserModel'
import { showMessage } from '#/core/showMessage'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { goOnWithCommunity, loadSponsors } from './community'
import type { Flow } from './flow'
import { showSignInFailure } from './showSignInFailure'
import { findWayBack } from './users'

/**
 * Begins the profile of a prepared account. Its company is the one that the cloud knows, whatever a link says.
 * The preparation ends with the profile: `whenFinished` goes on with an account that has one already.
 */
export async function checkRegistration(
  flow: Flow,
  registration: RegistrationModel,
  whenFinished?: () => Promise<void>,
): Promise<boolean> {
  const { store, change } = flow
  const { logger } = store
  const uid = registration.getUid()
  const account = new UserModel()
  account.setFirebaseId(uid)
  account.setMail(registration.getMail())
  account.setPassword(registration.getPassword())
  try {
    const prepared = await new FirebaseDatabaseService(account, logger).getRegistrationsObject(uid)
    if (!prepared && whenFinished) {
      await whenFinished()
      return true
    }
    const communityId = prepared?.companyId ?? registration.getCommunityId()
    const isCertain = await loadSponsors(flow, communityId)
    const sponsor = flow.state.sponsors[communityId]
    if (!sponsor && !isCertain) throw noConnection()
    if (!prepared || !sponsor) {
      logger.logError(new Error('ERROR_CHECKING_REGISTRATION_OBJECT_NOT_FOUND'))
      showMessage('ALERT__ERROR_TITLE', 'MESSAGE__ERROR_REGISTRATION_NOT_FOUND_VARIABLE', {
        publisherMailSupport: AppConfig.PUBLISHER_MAIL_SUPPORT,
      })
      return false
    }
    registration.setCommunityId(communityId)
    registration.setValidated(prepared.validated ?? registration.getValidated())
    new AsyncStorageService().setUserCreationDate(uid).catch((error) => logger.logWarning(error))
    store.setSponsor(sponsor)
    change({ ...(await findWayBack(flow)), registration, user: null })
    await goOnWithCommunity(flow)
    return true
  } catch (error) {
    logger.logWarning(error)
    showSignInFailure(error)
    change({ registration: null, sponsorID: null })
    return false
  }
}
