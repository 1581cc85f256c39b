import { type ReactNode, useEffect, useState, useSyncExternalStore } from 'react'
import { Keyboard, Platform, StatusBar, StyleSheet, View } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import '../pressByKeys'
import '../scrollByWheel'
import { useWindowMetrics } from '../windowMetrics'

interface Look {
  color: string
  /** The places of the system's other bars have this colour, too. */
  fillsWindow?: boolean
}

// The newest one counts, and the one before it again when it goes.
let looks: Look[] = []
const listeners = new Set<() => void>()

function change(next: Look[]) {
  looks = next
  for (const listener of listeners) listener()
}

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Colours the system's status bar while this component is mounted. */
export function StatusBarLook({ color, fillsWindow, light = false }: Look & { light?: boolean }) {
  useEffect(() => {
    const look = { color, fillsWindow }
    change([...looks, look])
    return () => change(looks.filter((other) => other !== look))
  }, [color, fillsWindow])
  return <StatusBar barStyle={light ? 'light-content' : 'dark-content'} />
}

/**
 * Goes around the whole app. An Android window reaches beneath the system's bars and the keyboard: the app leaves their
 * places free and colours the upper one itself. A browser's layout has to be told the reading direction.
 */
export function AppFrame({ children }: { children: ReactNode }) {
  if (Platform.OS === 'ios') return children
  if (Platform.OS === 'android') return <AndroidFrame>{children}</AndroidFrame>
  return (
    <View {...{ dir: isLayoutRightToLeft() ? 'rtl' : 'ltr' }} style={styles.frame}>
      {children}
    </View>
  )
}

/**
 * Where the open keyboard begins. `KeyboardAvoidingView` leaves a gap after the keyboard has gone, as Android then tells too
 * small a height for a window that reaches beneath the system's bars.
 */
function useKeyboardTop() {
  const [top, setTop] = useState(Number.POSITIVE_INFINITY)
  useEffect(() => {
    const subscriptions = [
      Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => setTop(endCoordinates.screenY)),
      Keyboard.addListener('keyboardDidHide', () => setTop(Number.POSITIVE_INFINITY)),
    ]
    return () => {
      for (const subscription of subscriptions) subscription.remove()
    }
  }, [])
  return top
}

/** Bars change their places when the phone is turned. */
function AndroidFrame({ children }: { children: ReactNode }) {
  const look = useSyncExternalStore(subscribe, () => looks.at(-1))
  const { frame, insets } = useWindowMetrics() ?? {}
  const { top = 0, right = 0, bottom = 0, left = 0 } = insets ?? {}
  // The keyboard covers the navigation bar, too.
  const paddingBottom = Math.max(bottom, (frame?.height ?? 0) - useKeyboardTop())
  const [paddingStart, paddingEnd] = isLayoutRightToLeft() ? [right, left] : [left, right]
  const backgroundColor = look?.fillsWindow ? look.color : undefined
  return (
    <View style={[styles.frame, { paddingBottom, paddingStart, paddingEnd, backgroundColor }]}>
      <View style={{ height: top, backgroundColor: look?.color }} />
      {children}
    </View>
  )
}

const styles = StyleSheet.create({ frame: { flex: 1 } })
