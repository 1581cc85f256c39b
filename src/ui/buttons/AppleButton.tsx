import {
  AppleAuthenticationButton,
  AppleAuthenticationButtonStyle,
  AppleAuthenticationButtonType,
} from 'expo-apple-authentication'
import { StyleConstants } from '../StyleConstants'

/** Apple's own button for its sign-in, as wide as its place. Only iOS has it. */
export function AppleButton({ onPress, height }: { onPress: () => void; height: number }) {
  return (
    <AppleAuthenticationButton
      buttonType={AppleAuthenticationButtonType.SIGN_IN}
      buttonStyle={AppleAuthenticationButtonStyle.BLACK}
      cornerRadius={StyleConstants.BORDER_RADIUS_LARGE}
      onPress={onPress}
      style={{ width: '100%', height }}
    />
  )
}
