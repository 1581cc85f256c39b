import { Platform, Pressable, StyleSheet } from 'react-native'
import { t } from '#/texts/texts'
import { Icon } from '../pictures/Icon'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { setTestID } from '../setTestID'
import { goBackOnce } from './goBackOnce'

/** The arrow over the header's start. */
export function BackButton({ backFunction, color = '#fff' }: { backFunction: () => void; color?: string }) {
  return (
    <Pressable
      {...setTestID('BackButton')}
      role="button"
      aria-label={t('GLOBAL__BACK')}
      onPress={() => goBackOnce(backFunction)}
      style={({ pressed }) => [styles.area, pressed && styles.pressed]}
    >
      <Icon name="ios-arrow-back" size={GLYPH_SIZE} color={color} />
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
