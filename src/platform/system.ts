import { Platform } from 'react-native'

/** For the few rules that differ between the phones' systems. */
export const isIos = (): boolean => Platform.OS === 'ios'
