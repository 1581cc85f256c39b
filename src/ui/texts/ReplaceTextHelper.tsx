import { Fragment } from 'react'
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native'
import { FlowContainer } from '../layout/FlowContainer'
import { StyleConstants } from '../StyleConstants'
import { FixedText, weightOf } from './FixedText'
import { textStyles } from './textStyles'

const coloured = (text: string, marker: string, style: StyleProp<TextStyle>, center: boolean) => (
  <FlowContainer center={center}>
    <FixedText style={[textStyles.regular, center && textStyles.center]}>
      {text.split(marker).map((part, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a text stay in their places
        <Text key={index} style={index % 2 ? style : undefined}>
          {part}
        </Text>
      ))}
    </FixedText>
  </FlowContainer>
)

/** Shows texts that mark parts with "@bold@" before and after, and line breaks with "@newline@". */
export const ReplaceTextHelper = {
  setBoldPart(text: string, center = false, color = '#000') {
    return (
      <FlowContainer center={center}>
        <FixedText style={[textStyles.regular, center && textStyles.center, { color }]}>
          {text.split('@bold@').map((part, index) =>
            index % 2 ? (
              // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a text stay in their places
              <Text key={index} style={[styles.bold, weightOf(styles.bold)]}>
                {part}
              </Text>
            ) : (
              part
            ),
          )}
        </FixedText>
      </FlowContainer>
    )
  },

  /** For texts that mark parts with "@color@" before and after. */
  setColorPart: (text: string, color: string, center = false) => coloured(text, '@color@', { color }, center),

  /** The same for "@boldcolor@". */
  setBoldColorPart: (text: string, color: string, center = false) =>
    coloured(text, '@boldcolor@', [styles.bold, weightOf(styles.bold), { color }], center),

  /** A bold part ends with its line. */
  breakLinesAndSetBoldPart(text: string, center = false) {
    return (
      <FlowContainer>
        {text.split('@newline@').map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the lines of a text stay in their places
          <Fragment key={index}>{ReplaceTextHelper.setBoldPart(line, center)}</Fragment>
        ))}
      </FlowContainer>
    )
  },
}

const styles = StyleSheet.create({ bold: { fontFamily: StyleConstants.FONT_FAMILIES_REDESIGN.TEXT_IMPORTANT } })
