import { Platform, StyleSheet, Text, type TextProps } from 'react-native'

/** A text that keeps its size whatever text size is set on the device. Phones mirror "left", browsers don't. */
export function FixedText({ style, ...others }: TextProps) {
  return <Text {...others} allowFontScaling={false} style={[styles.natural, style]} />
}

const styles = StyleSheet.create({
  natural: { textAlign: Platform.OS === 'web' ? ('start' as 'left') : 'left' },
})
