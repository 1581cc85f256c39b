import { Platform } from 'react-native'

/** Phones run animations off the script thread; a browser has no such driver and warns about the wish. */
export const NATIVE_DRIVER = Platform.OS !== 'web'
