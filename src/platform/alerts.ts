import { Alert } from 'react-native'

export interface AlertButton {
  text: string
  onPress?: () => void
  style?: 'cancel' | 'destructive' | 'default'
  /** Stands out on an iPhone and in the browser, which otherwise proposes the last answer. */
  isPreferred?: boolean
}

export interface AlertOptions {
  /** Whether a touch beside the alert, or the back button, closes it. */
  cancelable?: boolean
  onDismiss?: () => void
}

/** Shows a message with up to three buttons; without any, one that says "OK". */
export const alert = (title: string, message?: string, buttons?: AlertButton[], options?: AlertOptions): void =>
  Alert.alert(title, message, buttons, options)

/** Only a browser's alerts have the app's colour. */
export const setAlertColor = (_color: string): void => {}
