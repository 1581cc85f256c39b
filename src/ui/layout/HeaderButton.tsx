import { Platform, Pressable, StyleSheet } from 'react-native'
import { Icon } from '../pictures/Icon'
import type { IconName } from '../pictures/icons'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { setTestID } from '../setTestID'

interface Props {
  icon: IconName
  label: string
  color?: string
  size?: number
  onPress: () => void
  /** At the header's end rather than its start. */
  atEnd?: boolean
  testID?: string
}

export function HeaderButton({ icon, label, color, size = 24, onPress, atEnd, testID = '' }: Props) {
  return (
    <Pressable
      {...setTestID(testID)}
      role="button"
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [styles.area, atEnd ? styles.end : styles.start, pressed && styles.pressed]}
    >
      <Icon name={icon} size={size} color={color} />
    </Pressable>
  )
}

const { PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  area: {
    height: ScreenMetrics.headerHeight,
    width: Platform.OS === 'ios' ? 54 : 70 - PADDING_MEDIUM,
    justifyContent: 'center',
  },
  start: { paddingStart: PADDING_MEDIUM, alignItems: 'flex-start' },
  end: { paddingEnd: PADDING_MEDIUM, alignItems: 'flex-end' },
  pressed: { opacity: 0.4 },
})
