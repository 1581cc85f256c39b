import { StyleSheet } from 'react-native'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'

const { COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants

/** A stage scrolls above a bar with the button that leads on. */
export const stageStyles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  content: { gap: 8, padding: PADDING_LARGE },
  bar: {
    gap: 8,
    paddingHorizontal: PADDING_LARGE,
    paddingTop: PADDING_MEDIUM,
    paddingBottom: PADDING_MEDIUM + ScreenMetrics.paddingBottomHeight,
  },
})
