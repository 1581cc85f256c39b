import { Fragment } from 'react'
import { StyleSheet, Text } from 'react-native'
import { FlowContainer } from '../layout/FlowContainer'
import { StyleConstants } from '../StyleConstants'
import { FixedText, weightOf } from './FixedText'
import { textStyles } from './textStyles'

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
