import { Pressable, type TextStyle } from 'react-native'
import { setTestID } from '#/ui/setTestID'
import { FixedText } from '#/ui/texts/FixedText'
import { useEmojis } from '../emojis'
import { Pulse } from './Pulse'

interface Props {
  /** A name that the table doesn't know draws nothing. */
  emojiName: string
  style?: TextStyle
  animated?: boolean
  touchable?: boolean
  /** Gets the emoji's name, or its category when `categoryNeeded` is set. */
  emojiPressed?: (text: string) => void
  categoryNeeded?: boolean
  emojiCategory?: string
  testID?: string
}

/** One emoji, drawn from its short name. */
export function Emojis(props: Props) {
  const { emojiName, style, animated, touchable, emojiPressed, categoryNeeded, emojiCategory = '', testID = '' } = props
  const glyph = useEmojis()?.glyphs.get(emojiName) ?? ''
  const emoji = (
    <Pulse isOn={animated}>
      <FixedText {...setTestID(testID)} style={style}>
        {glyph}
      </FixedText>
    </Pulse>
  )
  if (!touchable) return emoji
  return (
    <Pressable
      role="button"
      aria-label={categoryNeeded === true ? emojiCategory : undefined}
      onPress={() => emojiPressed?.(categoryNeeded === true ? emojiCategory : emojiName)}
      style={({ pressed }) => pressed && { opacity: 0.7 }}
    >
      {emoji}
    </Pressable>
  )
}
