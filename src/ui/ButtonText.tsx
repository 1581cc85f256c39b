import { FixedText } from './FixedText'
import { type TextWidgetProps, textStyles } from './textStyles'

export function ButtonText({ text, style }: TextWidgetProps) {
  return <FixedText style={[textStyles.button, style]}>{text}</FixedText>
}
