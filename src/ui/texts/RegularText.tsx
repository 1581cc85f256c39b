import { setTestID } from '../setTestID'
import { FixedText } from './FixedText'
import { type AlignedTextProps, textStyles } from './textStyles'

export function RegularText({ text, style, center, testId = '' }: AlignedTextProps) {
  return (
    <FixedText {...setTestID(testId)} style={[textStyles.regular, center && textStyles.center, style]}>
      {text}
    </FixedText>
  )
}
