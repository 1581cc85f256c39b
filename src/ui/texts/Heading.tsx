import { setTestID } from '../setTestID'
import { FixedText } from './FixedText'
import { type AlignedTextProps, textStyles } from './textStyles'

export function Heading({ text, style, center, testId = '' }: AlignedTextProps) {
  return (
    <FixedText {...setTestID(testId)} style={[textStyles.heading, center && textStyles.center, style]}>
      {text}
    </FixedText>
  )
}
