import { FixedText } from './FixedText'
import { type TextWidgetProps, textStyles } from './textStyles'

export function SmallText({ text, style }: TextWidgetProps) {
  return <FixedText style={[textStyles.small, style]}>{text}</FixedText>
}
