import { setTestID } from '../setTestID'
import { FixedText } from './FixedText'
import { type AlignedTextProps, textStyles } from './textStyles'

/** `numberOfLines` cuts the text after that many lines. */
export function HeadingSmall({
  text,
  style,
  center,
  numberOfLines,
  testId = '',
}: AlignedTextProps & { numberOfLines?: number }) {
  return (
    <FixedText
      {...setTestID(testId)}
      numberOfLines={numberOfLines}
      style={[textStyles.headingSmall, center && textStyles.center, style]}
    >
      {text}
    </FixedText>
  )
}
