import { DeletionNote } from '#/accounts/DeletionNote'
import { RegistrationModel } from '#/core/records/RegistrationModel'
import { cancelNotifications } from '#/notifications/cancelNotifications'
import { forgetLink } from '#/platform/links'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { setCurrentLocale } from '#/texts/texts'
import { turnLayout } from '#/ui/layout/turnLayout'
import type { Flow } from './flow'
import { loginWithMail } from './login'
import { checkRegistration } from './registration'
import { continueWithUser, findWayBack } from './users'

/** A link's values are texts. */
const isSet = (value: string | number | null) => !['', '0', 'false', 'null', 'undefined'].includes(`${value ?? ''}`)

/** The account of the link that the store has, if it is a company's. */
export function readLink({ store }: Flow) {
  const { mail, password, locale, userId, sponsorId, directLogin, validated } = store.branchParameters
  if (!mail || !password || !locale || !userId) return null
  return { mail, password, locale, userId, sponsorId, directLogin, validated }
}

/** Takes the account out of the store's link, so that no return to the screen begins with it again. */
function takeLink(flow: Flow) {
  const link = readLink(flow)
  const { store } = flow
  if (!link) return null
  store.branchParameters = {
    ...store.branchParameters,
    mail: null,
    password: null,
    locale: null,
    userId: null,
    sponsorId: null,
    directLogin: null,
    validated: null,
  }
  return link
}

/** Follows a link that a company has sent. Returns whether it has led anywhere. */
export async function checkBranchParams(flow: Flow): Promise<boolean> {
  const link = takeLink(flow)
  if (!link) return false
  const { store, change } = flow
  const { mail, password, userId, sponsorId, validated } = link
  change({ loadingText: 'MESSAGE_ONBOARDING__CHECKING_DEEPLINK' })
  await setCurrentLocale(link.locale)
  // A restart comes back to the link.
  await turnLayout(link.locale)
  forgetLink()
  const users = await new LocalDatabaseService(store.logger).getUsers()
  const activeUser = users.find((user) => user.getActive())
  const linkedUser = users.find((user) => user.getMail()?.toLowerCase() === mail.toLowerCase())
  if (activeUser && activeUser !== linkedUser)
    await cancelNotifications(store, activeUser.getId()).catch((error) => store.logger.logWarning(error))
  const signIn = async () => {
    change({ ...(await findWayBack(flow)), loginMail: mail, loginPassword: password })
    await loginWithMail(flow)
  }
  if (linkedUser && !(await DeletionNote.exists(linkedUser))) {
    // The company may have given the account a new password.
    await continueWithUser(flow, linkedUser, signIn)
    return true
  }
  if (isSet(link.directLogin)) {
    await signIn()
    return true
  }
  if (!isSet(sponsorId)) return false
  const registration = RegistrationModel.createFromParams(
    userId,
    mail,
    password,
    Number(sponsorId),
    Number(validated ?? 0),
  )
  return checkRegistration(flow, registration, signIn)
}
