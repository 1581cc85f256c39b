import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { LanguageTables } from '#/core/LanguageTables'
import type { UserModel } from '#/core/records/UserModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { FIRST_COMPANY } from '#/core/sponsorIds'
import { convertUserMatchesToEvents } from '#/core/state/actions'
import { isSameUser } from '#/core/store/user'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { DeletionNote } from './DeletionNote'
import { checkIfOptInWasDoubleConfirmed, speakLanguageOf } from './startWithUser'

/** Whether an account, by its profile and its sponsors, belongs to the other edition of the app. */
export function isWrongAppVersion(
  details: Record<string, unknown>,
  sponsors: { SponsorID?: number }[] | null,
): boolean {
  const sponsor = sponsors?.[0]?.SponsorID ?? FIRST_COMPANY
  if (AppConfig.FORK !== AppConfig.FORKS.QUORVO) return sponsor < FIRST_COMPANY
  return details.CompanyID != null || sponsor > FIRST_COMPANY
}

let newest: object

/**
 * Call it when a sign-in begins. The sign-in runs on when its screen is left, and must not replace a user who was
 * chosen since, nor bring back one who has logged out. A newer copy of the same user is no other user: the app loads
 * one whenever it comes to the foreground, as with a link that signs in.
 */
export function beginSignIn(store: ApplicationStore) {
  let expected = store.wantedUser
  const signIn = {
    mayGoOn: () => newest === signIn && isSameUser(store.wantedUser, expected),
    async setUser(user: UserModel) {
      expected = user
      await store.setUser(user)
    },
  }
  newest = signIn
  return signIn
}

type SignIn = ReturnType<typeof beginSignIn>

/**
 * Brings an account onto this device and makes its owner the current user. `credentials` holds the id, mail address and
 * password that have just been used.
 */
export async function enterAccount(
  store: ApplicationStore,
  credentials: UserModel,
  signIn: SignIn,
): Promise<'entered' | 'other edition' | 'overtaken'> {
  const { contentLoader, logger, stateContainer } = store
  const log = (error: unknown) => logger.logWarning(error)
  const id = credentials.getFirebaseId()
  const cloud = new FirebaseDatabaseService(credentials, logger)
  const [details, sponsors] = await Promise.all([cloud.getUserDetails(id), cloud.getUserSponsors(id)])
  if (isWrongAppVersion(details, sponsors)) return 'other edition'

  const user = await cloud.getUserComplete(id)
  // What the device still had may be of a time before the last change of password.
  user.setMail(credentials.getMail())
  user.setPassword(credentials.getPassword())
  if (!user.getDeviceCountry()) {
    const setCountry = (record: UserModel) => record.setDeviceCountry(store.deviceCountry)
    setCountry(user)
    await new LocalDatabaseService(logger).changeUser(user.getId(), setCountry)
  }
  if (!signIn.mayGoOn()) return 'overtaken'
  // A new login cancels a deletion.
  await DeletionNote.forget(user)
  await signIn.setUser(user)
  if (!signIn.mayGoOn()) return 'overtaken'
  const database = new LocalDatabaseService(logger)
  await database.activateUser(user)

  const [sponsor] = await database.checkPersonalSponsor(user.getId())
  // The stage that follows waits for both.
  void contentLoader.loadCoursesAndWords(user, store.loadCatalogue())
  contentLoader.loadMilestones(sponsor?.SponsorID ?? 0).catch(log)
  if (!signIn.mayGoOn()) return 'overtaken'
  stateContainer.dispatch(convertUserMatchesToEvents(user))
  checkIfOptInWasDoubleConfirmed(store).catch(log)
  await store.loadPersonalSponsor(user)
  await store.loadCourseNames().catch(log)
  if (!signIn.mayGoOn()) return 'overtaken'
  logger.logEvent('app_started_with_mother_language', { lang: user.getLocale() })
  await speakLanguageOf(user, logger)
  await chooseDictionaryLanguages(user, database).catch(log)
  return 'entered'
}

/** The dictionary begins with the languages that its user learns. */
async function chooseDictionaryLanguages(user: UserModel, database: LocalDatabaseService) {
  const codes = (await database.getUserLanguages(user)).map((course) => LanguageTables.LLONGTOL[course.getLanguage()])
  await new SharedStorageService().setDictionaryLanguages(codes.filter((code) => code !== user.getLocale()))
}
