import { type ReactNode, useEffect, useSyncExternalStore } from 'react'
import { KeyboardAvoidingView, Platform, StatusBar, StyleSheet, View } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { ScreenMetrics } from '../ScreenMetrics'

interface Look {
  color: string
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
export function StatusBarLook({ color, light = false }: { color: string; light?: boolean }) {
  useEffect(() => {
    const look = { color }
    change([...looks, look])
    return () => change(looks.filter((other) => other !== look))
  }, [color])
  return <StatusBar barStyle={light ? 'light-content' : 'dark-content'} />
}

/**
 * Goes around the whole app. An Android window reaches beneath the system's bars and the keyboard: the app leaves their
 * places free and colours the upper one itself. A browser's layout has to be told the reading direction.
 */
export function AppFrame({ children }: { children: ReactNode }) {
  const color = useSyncExternalStore(subscribe, () => looks.at(-1)?.color)
  if (Platform.OS === 'ios') return children
  if (Platform.OS === 'web')
    return (
      <View {...{ dir: isLayoutRightToLeft() ? 'rtl' : 'ltr' }} style={styles.frame}>
        {children}
      </View>
    )
  const { androidNavigationBarHeight, androidStatusBarHeight } = ScreenMetrics
  return (
    // The keyboard covers the navigation bar, whose place is free already.
    <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={-androidNavigationBarHeight} style={styles.frame}>
      <View style={[styles.frame, { paddingBottom: androidNavigationBarHeight }]}>
        <View style={{ height: androidStatusBarHeight, backgroundColor: color }} />
        {children}
      </View>
    </KeyboardAvoidingView>
  )
}

const styles = StyleSheet.create({ frame: { flex: 1 } })
