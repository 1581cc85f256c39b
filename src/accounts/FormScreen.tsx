import type { ReactNode } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { Header } from '#/ui/layout/Header'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'

interface Props {
  title: string
  onBack: () => void
  children: ReactNode
}

/**
 * A short form in the middle of the screen. It keeps its place when the keyboard opens, and scrolls when the keyboard
 * would cover the field; a touch beside the controls closes the keyboard.
 */
export function FormScreen({ title, onBack, children }: Props) {
  return (
    <View style={styles.screen}>
      <Header title={title} onBack={onBack} />
      <ScrollView
        automaticallyAdjustKeyboardInsets
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
      >
        {/* Tells a browser's password manager what belongs together. */}
        <View role="form" style={styles.form}>
          {children}
        </View>
      </ScrollView>
    </View>
  )
}

const { COLORS, PADDING_LARGE } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { minHeight: 100 * ScreenMetrics.SafeAreaWithHeader.vh, justifyContent: 'center' },
  form: { alignItems: 'center', padding: PADDING_LARGE },
})
