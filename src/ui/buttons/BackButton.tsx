import { useRef } from 'react'
import { Platform, Pressable, StyleSheet } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { t } from '#/texts/texts'
import { Icon } from '../pictures/Icon'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { setTestID } from '../setTestID'

const DOUBLE_TAP_MS = 300

/** The arrow over the header's start. A second tap right after the first would go back twice. */
export function BackButton({ backFunction, color = '#fff' }: { backFunction: () => void; color?: string }) {
  const resting = useRef(false)

  const goBack = () => {
    if (resting.current) return
    resting.current = true
    try {
      backFunction()
    } catch (error) {
      console.warn('Going back failed.', error)
    }
    setTimeout(() => {
      resting.current = false
    }, DOUBLE_TAP_MS)
  }

  return (
    <Pressable
      {...setTestID('BackButton')}
      role="button"
      aria-label={t('GLOBAL__BACK')}
      onPress={goBack}
      style={({ pressed }) => [styles.area, pressed && styles.pressed]}
    >
      <Icon name={isLayoutRightToLeft() ? 'ios-arrow-forward' : 'ios-arrow-back'} size={GLYPH_SIZE} color={color} />
    </Pressable>
  )
}

const GLYPH_SIZE = Platform.OS === 'ios' ? 26 : 24

const styles = StyleSheet.create({
  area: {
    position: 'absolute',
    top: ScreenMetrics.statusBarHeight,
    start: 0,
    height: ScreenMetrics.headerHeight,
    minWidth: 48,
    paddingStart: StyleConstants.PADDING_MEDIUM,
    alignItems: 'flex-start',
    justifyContent: 'center',
    zIndex: 1000,
  },
  pressed: { opacity: 0.2 },
})
