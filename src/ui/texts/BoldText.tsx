import { FixedText } from './FixedText'
import { type TextWidgetProps, textStyles } from './textStyles'

export function BoldText({ text, style }: TextWidgetProps) {
  return <FixedText style={[textStyles.bold, style]}>{text}</FixedText>
}
