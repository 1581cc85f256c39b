export interface AlertButton {
  text: string
  onPress?: () => void
  style?: 'cancel' | 'destructive' | 'default'
}

export interface AlertOptions {
  /** Whether a touch beside the alert, or the back button, closes it. */
  cancelable?: boolean
  onDismiss?: () => void
}
