import { beginSignIn } from '#/accounts/enterAccount'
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
import { linkedSponsorId } from '../linkedSponsor'

export interface Profile {
  name: string
  sponsor: SponsorModel
  chosenTrikot: number
  /** The first language of the learner's dictionary. */
  courseLanguage: string
}

type SignIn = ReturnType<typeof beginSignIn>

/** Caches the promise of `make`. After a failure, the next call retries. */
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
 * Makes the user of one onboarding, on this device and in the cloud. After a timeout, it may be called again while an
 * earlier call still runs: the same profile waits for that one, and with another name only the latest one goes on
 * writing. All calls share one account and one local user. A user who has given up, or whom another one has replaced,
 * isn't signed in later.
 */
export function learnerMaker(store: ApplicationStore) {
  const { logger } = store
  const database = new LocalDatabaseService(logger)
  const getAccount = once(() => registerAnonymously(logger))
  const storeLocally = once((user: UserModel) => database.createNewUser(user))
  let latest: { profileKey: string; signIn: SignIn; finished: Promise<void> } | undefined

  async function make({ name, sponsor, chosenTrikot, courseLanguage }: Profile, signIn: SignIn): Promise<void> {
    const step = async <Value>(run: () => Promise<Value>): Promise<Value> => {
      if (!signIn.mayGoOn()) throw new Error('The newcomer has given up, or tries it differently')
      return run()
    }
    const { uid, mail, password } = await getAccount()

    const jerseys = sponsor.getTrikots().w
    const user = UserModel.createDummyUser()
    // The list of jerseys may not be loaded yet.
    user.setCharacter((jerseys[chosenTrikot] ?? jerseys[0])?.key ?? `${sponsor.getSponsorID()}-w-0`)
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
    user.setIsDeepLinkSponsor(linkedSponsorId(store) !== undefined)

    user.setId((await step(() => storeLocally(user))).getId())
    await step(() => database.activateUser(user))
    new AsyncStorageService().setUserCreationDate(uid).catch((error) => logger.logWarning(error))
    await step(() => database.setPersonalSponsor(user.getId(), sponsor.getSponsorID()))
    await step(() => database.createUserTablesWithoutUserLanguage(user))
    // This also shares the user with the dictionary, which has its languages by user.
    await step(() => signIn.setUser(user))
    await step(() => new FirebaseDatabaseService(user, logger).saveUserInitial(user))
    await step(() => new SharedStorageService().setDictionaryLanguages([LanguageTables.LLONGTOL[courseLanguage]]))
  }

  return function makeLearner(profile: Profile): Promise<void> {
    const { name, sponsor, chosenTrikot, courseLanguage } = profile
    const profileKey = [name, sponsor.getSponsorID(), chosenTrikot, courseLanguage, getCurrentLocale()].join()
    if (latest?.profileKey === profileKey && latest.signIn.mayGoOn()) return latest.finished
    const signIn = beginSignIn(store)
    const attempt = { profileKey, signIn, finished: make(profile, signIn) }
    latest = attempt
    attempt.finished.catch(() => {
      if (latest === attempt) latest = undefined
    })
    return attempt.finished
  }
}
