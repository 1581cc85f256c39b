import type { AuthService } from './AuthService'
import { withoutBlanks } from './FormField'
import { isLoginRefused } from './findAccount'

/**
 * Returns the account, and the password that opened it. Registration takes the blanks out of a password; one that was
 * chosen on the reset page may have some.
 */
export async function signInAsTyped(auth: AuthService, mail: string, typedPassword: string) {
  const signIn = async (password: string) => ({ account: await auth.signInWithMail(mail, password), password })
  const cleanPassword = withoutBlanks(typedPassword)
  if (cleanPassword === typedPassword || !cleanPassword) return signIn(typedPassword)
  try {
    return await signIn(cleanPassword)
  } catch (error) {
    if (!isLoginRefused(error)) throw error
    return signIn(typedPassword)
  }
}
