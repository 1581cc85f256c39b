import type { StyleProp, TextStyle } from 'react-native'
import { StyleSheet, View } from 'react-native'
import { FixedText } from '#/ui/texts/FixedText'

interface Props {
  home: number
  guest: number
  /** Stands between the two. */
  colon?: string
  style?: StyleProp<TextStyle>
  homeStyle?: StyleProp<TextStyle>
  guestStyle?: StyleProp<TextStyle>
}

/** Each score stands on its player's side. In a single text, "7 : 5" would stay as it is where players change sides. */
export const ScoreLine = ({ home, guest, colon = '\u00a0:\u00a0', style, homeStyle, guestStyle }: Props) => (
  <View accessible aria-label={`${home} : ${guest}`} style={styles.line}>
    <FixedText style={[style, homeStyle]}>{home}</FixedText>
    <FixedText style={style}>{colon}</FixedText>
    <FixedText style={[style, guestStyle]}>{guest}</FixedText>
  </View>
)

const styles = StyleSheet.create({ line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' } })
