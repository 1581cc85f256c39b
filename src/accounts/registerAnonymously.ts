import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import type { Logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import { AuthService } from './AuthService'

/** Signs in to a new account with a generated address and password. */
export async function registerAnonymously(logger: Logger) {
  const key = new FirebaseDatabaseService(new UserModel(), logger).getUserKey()
  const mail = `${key}@${AppConfig.GENERATED_MAIL_DOMAIN}`.toLowerCase()
  const password = AuthService.createPassword()
  const { uid } = await new AuthService(logger).registerWithMail(mail, password)
  return { uid, mail, password }
}
