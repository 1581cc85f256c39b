import type { StyleProp, TextStyle } from 'react-native'
import { Animated, StyleSheet, View } from 'react-native'
import { usePop } from '#/exercises/cards/usePop'
import { FixedText } from '#/ui/texts/FixedText'
import { fitWords, sized } from '#/ui/texts/fitWords'
import { useReducedMotion } from '#/ui/useReducedMotion'

interface Props {
  home: number
  guest: number
  /** Where it is narrow: letters of this size, or smaller ones for high scores. */
  room?: { fontSize: number; width: number }
  style?: StyleProp<TextStyle>
  homeStyle?: StyleProp<TextStyle>
  guestStyle?: StyleProp<TextStyle>
}

/** Each score stands on its player's side. In a single text, "7 : 5" would stay as it is where players change sides. */
export function ScoreLine({ home, guest, room, style, homeStyle, guestStyle }: Props) {
  const colon = room ? ':' : '\u00a0:\u00a0'
  const size = room && sized(fitWords([home, guest].join(colon), room.fontSize, room.width))
  return (
    <View
      accessible
      aria-label={`${home} : ${guest}`}
      // The content below doesn't move when the letters get smaller.
      style={[styles.line, room && { height: sized(room.fontSize).lineHeight }]}
    >
      <Score value={home} style={[style, size, homeStyle]} />
      <FixedText style={[style, size]}>{colon}</FixedText>
      <Score value={guest} style={[style, size, guestStyle]} />
    </View>
  )
}

/** Each point makes it jump, unless the system asks for little motion. */
function Score({ value, style }: { value: number; style: StyleProp<TextStyle> }) {
  const scale = usePop(value, useReducedMotion() ? 1 : 1.25)
  return (
    <Animated.View style={{ transform: [{ scale }] }}>
      <FixedText style={style}>{value}</FixedText>
    </Animated.View>
  )
}

const styles = StyleSheet.create({ line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' } })
