import { Platform, Pressable, type PressableProps, StyleSheet, View } from 'react-native'

interface Props extends PressableProps {
  /** Colour of the ripple; where the system has none, a shade under the content. */
  ripple?: string
}

// A browser waits before it shows a press, phones don't.
const atOnce = Platform.OS === 'web' ? { delayPressIn: 0 } : undefined

/** What every button of the app reacts through. */
export function Touchable({ ripple, children, ...others }: Props) {
  return (
    <Pressable role="button" android_ripple={ripple ? { color: ripple } : undefined} {...atOnce} {...others}>
      {(state) => (
        <>
          {state.pressed && ripple && Platform.OS !== 'android' && (
            <View style={[{ pointerEvents: 'none' }, StyleSheet.absoluteFill, { backgroundColor: ripple }]} />
          )}
          {typeof children === 'function' ? children(state) : children}
        </>
      )}
    </Pressable>
  )
}
