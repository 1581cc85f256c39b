import { BackHandler } from 'react-native'

/** Closes the dictionary that another app has opened; the app itself, another process, goes on. */
export const endExtension = (): void => BackHandler.exitApp()
