import { Linking } from 'react-native'

/** Whether a link has started the app. It stays for `subscribeToLinks`. */
export const isStartedByLink = async (): Promise<boolean> => !!(await Linking.getInitialURL())
