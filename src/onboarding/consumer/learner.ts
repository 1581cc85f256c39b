import { registerAnonymously } from '#/accounts/registerAnonymously'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { LanguageTables } from '#/core/LanguageTables'
import type { SponsorModel } from '#/core/records/SponsorModel'
import { UserModel } from '#/core/records/UserModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale } from '#/texts/texts'

export interface Profile {
  name: string
  sponsor: SponsorModel
  chosenTrikot: number
  /** The first language of the learner's dictionary. */
  courseLanguage: string
}

/** Keeps what `make` gives, until it fails: then the next call tries again. */
function once<Values extends unknown[], Value>(make: (...values: Values) => Promise<Value>) {
  let made: Promise<Value> | undefined
  return (...values: Values): Promise<Value> => {
    made ??= make(...values).catch((error) => {
      made = undefined
      throw error
    })
    return made
  }
}

/**
 * Makes the learner of one onboarding, on this device and in the cloud. Nobody waits for a slow cloud for ever, so it may
 * be called again while an earlier call is still under way, also with another name: all calls share one account and one
 * local user, and only the latest one goes on writing.
 */
export function learnerMaker(store: ApplicationStore) {
  const { logger } = store
  const database = new LocalDatabaseService(logger)
  const getAccount = once(() => registerAnonymously(logger))
  const storeLocally = once((user: UserModel) => database.createNewUser(user))
  let latest = 0

  return async function makeLearner({ name, sponsor, chosenTrikot, courseLanguage }: Profile): Promise<void> {
    const own = ++latest
    const step = async <Value>(run: () => Promise<Value>): Promise<Value> => {
      if (own !== latest) throw new Error('A later try has taken over')
      return run()
    }
    const { uid, mail, password } = await getAccount()

    const jerseys = sponsor.getTrikots().w
    const user = UserModel.createDummyUser()
    user.setCharacter((jerseys[chosenTrikot] ?? jerseys[0])?.key ?? AppConfig.DEFAULT_AVATAR)
    user.setGender('w')
    user.setName(name)
    user.setLocale(getCurrentLocale())
    user.setOnboardingTimestamp(Date.now())
    user.setDeviceCountry(store.deviceCountry)
    user.setOnboardingCompleted(true)
    user.setFirebaseId(uid)
    user.setMail(mail)
    user.setPassword(password)
    user.setProvider(AppConfig.PROVIDER.ANONYMOUS)
    user.setIsDeepLinkSponsor(store.branchParameters.sponsorId !== null)

    user.setId((await step(() => storeLocally(user))).getId())
    await step(() => database.activateUser(user))
    new AsyncStorageService().setUserCreationDate(uid).catch((error) => logger.logWarning(error))
    await step(() => database.setPersonalSponsor(user.getId(), sponsor.getSponsorID()))
    await step(() => database.createUserTablesWithoutUserLanguage(user))
    // This also shares the learner with the dictionary, whose languages belong to somebody.
    await step(() => store.setUser(user))
    await step(() => new FirebaseDatabaseService(user, logger).saveUserInitial(user))
    await step(() => new SharedStorageService().setDictionaryLanguages([LanguageTables.LLONGTOL[courseLanguage]]))
  }
}
