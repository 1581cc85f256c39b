import { Alert } from 'react-native'
import type { AlertButton, AlertOptions } from './alertTypes'

/** Shows a message with up to three buttons; without any, one that says "OK". */
export const alert = (title: string, message?: string, buttons?: AlertButton[], options?: AlertOptions): void =>
  Alert.alert(title, message, buttons, options)
