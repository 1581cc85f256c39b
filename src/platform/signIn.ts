import { GoogleSignin } from '@react-native-google-signin/google-signin'
import { AppleAuthenticationScope, signInAsync } from 'expo-apple-authentication'
import { Platform } from 'react-native'

export interface GoogleAccount {
  idToken: string
  mail: string
}

export interface AppleAccount {
  user: string
  /** Apple tells it only the first time. */
  mail: string | null
}

const iosClientId = process.env.EXPO_PUBLIC_GOOGLE_IOS_CLIENT_ID || undefined

export const google = {
  isAvailable: (): boolean => Platform.OS === 'android' || iosClientId !== undefined,

  /** Asks which account to take. Rejects with the code "12501" when the user cancels. */
  async signIn(webClientId: string): Promise<GoogleAccount> {
    GoogleSignin.configure({ webClientId, iosClientId })
    await GoogleSignin.hasPlayServices()
    // Otherwise Android takes the last one without asking.
    await GoogleSignin.signOut()
    const { type, data } = await GoogleSignin.signIn()
    if (type !== 'success') throw Object.assign(new Error('Google sign-in was cancelled'), { code: '12501' })
    if (!data.idToken) throw new Error('Google gave no token')
    return { idToken: data.idToken, mail: data.user.email }
  },

  /** Signs the last user in without asking; null if there is none, no token if Google wants to ask again. */
  async signInSilently(webClientId: string): Promise<GoogleAccount | null> {
    GoogleSignin.configure({ webClientId, iosClientId })
    const { data } = await GoogleSignin.signInSilently()
    return data && { idToken: data.idToken ?? '', mail: data.user.email }
  },
}

export const apple = {
  isAvailable: (): boolean => Platform.OS === 'ios' && Number.parseInt(Platform.Version, 10) >= 13,

  /** Rejects when the user cancels. */
  async signIn(): Promise<AppleAccount> {
    const { user, email } = await signInAsync({ requestedScopes: [AppleAuthenticationScope.EMAIL] })
    return { user, mail: email }
  },
}
