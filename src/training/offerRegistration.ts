import { canLogIn } from '#/accounts/canLogIn'
import type { Navigation } from '#/core/navigationRef'
import type { UserModel } from '#/core/records/UserModel'
import { alert } from '#/platform/alerts'
import { mayLoseStorage } from '#/platform/persistentStorage'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'

/** Offers a registration, once, to users without a login, where the device may lose its data. */
export async function offerRegistration(user: UserModel, navigation: Navigation): Promise<void> {
  const [entries, id] = [new AsyncStorageService(), user.getId()]
  if (canLogIn(user) || !(await mayLoseStorage()) || (await entries.getRegistrationOffered(id))) return
  await entries.setRegistrationOffered(id, true)
  alert(t('DESCRIPTION_SETTINGS__REGISTER'), t('EVENTTEXT__REGISTER'), [
    { text: t('ALERT_BUTTON__REGISTER_LATER') },
    { text: t('ALERT_BUTTON__REGISTER_NOW'), onPress: () => navigation.navigate('Registration') },
  ])
}
