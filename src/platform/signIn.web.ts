import type { AppleAccount, GoogleAccount } from './signIn'

const refuse = async (): Promise<never> => {
  throw new Error('Not available in the browser')
}

export const google = {
  isAvailable: (): boolean => false,
  signIn: refuse as (webClientId: string) => Promise<GoogleAccount>,
  signInSilently: refuse as (webClientId: string) => Promise<GoogleAccount | null>,
}

export const apple = {
  isAvailable: (): boolean => false,
  signIn: refuse as () => Promise<AppleAccount>,
}
