import { StyleSheet, Text } from 'react-native'
import { isRightToLeft } from '#/texts/texts'
import { FlowContainer } from '../layout/FlowContainer'
import { StyleConstants } from '../StyleConstants'
import { FixedText, weightOf } from './FixedText'

interface Props {
  /** Each pair of "@link@" makes a link, the first two at most; "@buttonName@" stands for `buttonName`. */
  text: string
  onPressLink1: () => void
  /** Without it, the second pair is plain text. */
  onPressLink2?: () => void
  buttonName?: string
  isPopup?: boolean
  /** Where the lines stand; in the middle by default. */
  align?: 'flex-start' | 'center'
}

/** A sentence with links to the terms of use and the privacy policy. */
export function TermsAndConditionsBoldComponent(props: Props) {
  const { text, onPressLink1, onPressLink2, buttonName, isPopup, align = 'center' } = props
  const sentence = buttonName ? text.replace('@buttonName@', () => buttonName) : text
  const links: Partial<Record<number, () => void>> = { 1: onPressLink1, 3: onPressLink2 }
  return (
    <FlowContainer>
      <FixedText
        style={[
          isPopup ? styles.popup : styles.small,
          align === 'center' && styles.center,
          // Also when it begins with a name in Latin letters.
          isRightToLeft() && styles.rightToLeft,
        ]}
      >
        {sentence.split('@link@').map((part, index) =>
          links[index] ? (
            <Text
              // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a sentence stay in their places
              key={index}
              role="link"
              onPress={links[index]}
              style={isPopup ? styles.popupLink : [styles.smallLink, weightOf(styles.smallLink)]}
            >
              {part}
            </Text>
          ) : (
            part
          ),
        )}
      </FixedText>
    </FlowContainer>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN } = StyleConstants

const styles = StyleSheet.create({
  popup: { fontFamily: FONT_FAMILIES_REDESIGN.TEXT, fontSize: FONT_SIZES_REDESIGN.TEXT, color: COLORS.DARK_GREY_2 },
  popupLink: { color: '#000' },
  small: { fontFamily: FONT_FAMILIES_REDESIGN.TEXT, fontSize: FONT_SIZES_REDESIGN.SMALL, color: COLORS.GRAY_600 },
  center: { textAlign: 'center' },
  rightToLeft: { writingDirection: 'rtl' },
  smallLink: { fontFamily: FONT_FAMILIES_REDESIGN.TEXT_IMPORTANT },
})
