import { FixedText } from '../texts/FixedText'
import { type TextWidgetProps, textStyles } from '../texts/textStyles'

export function ButtonText({ text, style }: TextWidgetProps) {
  return <FixedText style={[textStyles.button, style]}>{text}</FixedText>
}
