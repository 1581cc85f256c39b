import { reloadAppAsync } from 'expo'
import { getAndroidId, getInstallReferrerAsync, getIosIdForVendorAsync } from 'expo-application'
import { osVersion } from 'expo-device'
import { getLocales } from 'expo-localization'
import { lockAsync, OrientationLock } from 'expo-screen-orientation'
import { hasAction, requestReview } from 'expo-store-review'
import { AppState, BackHandler, I18nManager, Platform, Vibration } from 'react-native'
import { VolumeManager } from 'react-native-volume-manager'

export type DeviceState = 'active' | 'inactive' | 'background'
export type Orientation = 'portrait' | 'landscape' | 'all'

/** The first language that the user wants, as "de-AT". */
export const getLocaleTag = (): string => getLocales()[0].languageTag
/** The user's country as "AT", or null when the device doesn't tell. */
export const getCountry = (): string | null => getLocales()[0].regionCode

/** Tells when the user has chosen another language or country; on a phone that happens outside the app. */
export function onLocaleChange(listener: () => void): () => void {
  const read = () => `${getLocaleTag()} ${getCountry()}`
  let last = read()
  return onAppStateChange((state) => {
    if (state !== 'active' || read() === last) return
    last = read()
    listener()
  })
}

/** Stays the same as long as the app is installed. */
export async function getDeviceId(): Promise<string> {
  const id = Platform.OS === 'android' ? getAndroidId() : await getIosIdForVendorAsync()
  if (!id) throw new Error('The device has no id yet')
  return id
}

export const getSystemVersion = (): string => osVersion ?? ''

export function onAppStateChange(listener: (state: DeviceState) => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'active' || state === 'inactive' || state === 'background') listener(state)
  })
  return () => subscription.remove()
}

/** When the app comes to the foreground. In a browser, also when its visible window gets the focus. */
export const onComeToFront = (listener: () => void): (() => void) =>
  onAppStateChange((state) => void (state === 'active' && listener()))

/** When the app leaves the foreground. In a browser, a minute later: it may be for the other player's window. */
export const onLeave = (listener: () => void): (() => void) =>
  onAppStateChange((state) => void (state !== 'active' && listener()))

/** The latest handler is asked first; one that returns true has dealt with the press. */
export function onHardwareBack(handler: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler)
  return () => subscription.remove()
}

/** Calls when a computer's Escape key is pressed. On phones, that of a connected keyboard is the back key. */
export function onEscape(_leave: () => void): () => void {
  return () => {}
}

/** Does nothing where apps can't end themselves (iOS). */
export const exitApp = (): void => BackHandler.exitApp()

export const vibrate = (ms = 400): void => Vibration.vibrate(ms)

export const isLayoutRightToLeft = (): boolean => I18nManager.isRTL

/** Stored for good; the screen follows after `restartApp`. */
export function setLayoutRightToLeft(value: boolean): void {
  I18nManager.allowRTL(value)
  I18nManager.forceRTL(value)
}

export const restartApp = (): void => void reloadAppAsync()

/** What led to the installation, as the store passes it on. */
export const getInstallReferrer = async (): Promise<string | null> =>
  Platform.OS === 'android' ? (await getInstallReferrerAsync()) || null : null

let hasReadVolume = false

/** From 0 (silent) to 1. */
export async function getVolume(): Promise<number> {
  const { volume } = await VolumeManager.getVolume()
  if (!hasReadVolume) {
    hasReadVolume = true
    // Its library begins with a mode of its own, in which a silenced iPhone plays nothing.
    const { setAudioMode } = await import('./audioMode')
    await setAudioMode()
  }
  return volume
}

const locks = {
  portrait: OrientationLock.PORTRAIT_UP,
  landscape: OrientationLock.LANDSCAPE,
  all: OrientationLock.DEFAULT,
}
export const lockOrientation = (orientation: Orientation): Promise<void> => lockAsync(locks[orientation])

/** Asks the user for a rating in the app; false when the device has no way to. */
export async function requestStoreReview(): Promise<boolean> {
  if (!(await hasAction())) return false
  await requestReview()
  return true
}
