import { KeyboardAvoidingView, Platform, type ViewProps } from 'react-native'
import { getAppPlace } from '../appPlace'

interface Props extends ViewProps {
  /** The height of what lies above it in the app. */
  offset?: number
}

/** Its content stays clear of an iPhone's keyboard. On Android, the whole app does. */
export function KeyboardRoom({ offset = 0, ...props }: Props) {
  const { top, scale } = getAppPlace()
  return (
    <KeyboardAvoidingView
      enabled={Platform.OS === 'ios'}
      behavior="padding"
      // The keyboard's place counts from the window's top. In a window that has grown, the app begins further down.
      keyboardVerticalOffset={offset + (scale === 1 ? top : 0)}
      {...props}
    />
  )
}
