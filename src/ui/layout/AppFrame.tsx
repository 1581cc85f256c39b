import { type ReactNode, useEffect, useSyncExternalStore } from 'react'
import { KeyboardAvoidingView, Platform, StatusBar, StyleSheet, View } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { useWindowMetrics } from '../windowMetrics'

interface Look {
  color: string
  /** The places of the other bars have its colour, too. */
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

/** Colours the system's status bar while it is shown. */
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

/** Bars change their places when the phone is turned. */
function AndroidFrame({ children }: { children: ReactNode }) {
  const look = useSyncExternalStore(subscribe, () => looks.at(-1))
  const { top = 0, right = 0, bottom = 0, left = 0 } = useWindowMetrics()?.insets ?? {}
  const [paddingStart, paddingEnd] = isLayoutRightToLeft() ? [right, left] : [left, right]
  const backgroundColor = look?.fillsWindow ? look.color : undefined
  return (
    // The keyboard covers the navigation bar, whose place is free already.
    <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={-bottom} style={styles.frame}>
      <View style={[styles.frame, { paddingBottom: bottom, paddingStart, paddingEnd, backgroundColor }]}>
        <View style={{ height: top, backgroundColor: look?.color }} />
        {children}
      </View>
    </KeyboardAvoidingView>
  )
}

const styles = StyleSheet.create({ frame: { flex: 1 } })
