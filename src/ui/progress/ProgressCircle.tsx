import { ActivityIndicator, Image, Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Icon } from '../pictures/Icon'
import { StyleConstants } from '../StyleConstants'
import { FixedText } from '../texts/FixedText'
import { ProgressRing } from './ProgressRing'

interface Props {
  size: number
  lineWidth: number
  /** In percent. */
  fill?: number
  color?: string
  text?: string
  fontSize?: number
  locked?: boolean
  loading?: boolean
  /** The address of a picture that fills the disc. */
  imagePath?: string
  /** Fills the disc with `color` once there is progress. */
  useBackgroundColor?: boolean
  onPress?: () => void
  style?: StyleProp<ViewStyle>
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN } = StyleConstants

const round = (diameter: number) => ({ width: diameter, height: diameter, borderRadius: diameter / 2 })

/** What stands in the middle: a spinner before a lock, a lock before the text. */
function Mark({ loading, locked, text, color, fontSize }: Pick<Props, 'loading' | 'locked' | 'text'> & Look) {
  if (loading) return <ActivityIndicator color={COLORS.LIGHT_GREY_2} />
  if (locked) return <Icon name="md-lock" size={fontSize} color={color} />
  return text ? <FixedText style={[styles.text, { color, fontSize }]}>{text}</FixedText> : null
}
interface Look {
  color: string
  fontSize: number
}

export function ProgressCircle(props: Props) {
  const { size, lineWidth, fill = 0, color, imagePath, useBackgroundColor, locked, onPress, style } = props
  const { fontSize = FONT_SIZES_REDESIGN.HEADLINE_LARGE } = props
  const discSize = size - lineWidth
  const backgroundColor = useBackgroundColor && fill > 0 ? color : COLORS.WHITE
  return (
    <Pressable
      disabled={!onPress}
      onPress={onPress}
      role={onPress ? 'button' : undefined}
      style={[style ?? styles.center, { width: size, height: size }]}
    >
      <View style={[styles.disc, round(discSize), { top: lineWidth / 2, start: lineWidth / 2, backgroundColor }]}>
        {imagePath ? (
          <>
            <Image source={{ uri: imagePath }} resizeMode="cover" style={round(discSize)} />
            {locked && (
              <View style={[StyleSheet.absoluteFill, styles.center, styles.veil]}>
                <Mark {...props} color={COLORS.DARK_GREY_2} fontSize={fontSize} />
              </View>
            )}
          </>
        ) : (
          <Mark {...props} color={COLORS.DARK_GREY_1} fontSize={fontSize} />
        )}
      </View>
      <View style={styles.ring}>
        <ProgressRing size={size} lineWidth={lineWidth} fill={fill} color={color} trackColor={COLORS.LIGHT_GREY_2} />
      </View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  center: { alignItems: 'center', justifyContent: 'center' },
  disc: { position: 'absolute', overflow: 'hidden', alignItems: 'center', justifyContent: 'center' },
  veil: { backgroundColor: 'rgba(255,255,255,0.6)' },
  ring: { position: 'absolute', top: 0, start: 0, pointerEvents: 'none' },
  text: { textAlign: 'center', fontFamily: FONT_FAMILIES_REDESIGN.BOLD },
})
