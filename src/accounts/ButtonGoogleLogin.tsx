import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { HAS_RIPPLE, Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

interface Props {
  text: string
  buttonPressed: () => void
  disabled?: boolean
}

/** In Google's colour, with its logo. */
export function ButtonGoogleLogin({ text, buttonPressed, disabled }: Props) {
  const [pressed, setPressed] = useState(false)
  return (
    <View style={[styles.block, !disabled && !pressed && styles.raised, disabled && { opacity: 0.6 }]}>
      <Touchable
        disabled={disabled}
        onPress={buttonPressed}
        onPressIn={() => setPressed(true)}
        onPressOut={() => setPressed(false)}
        ripple="rgba(0,0,0,0.12)"
        style={[styles.face, pressed && !HAS_RIPPLE && { opacity: 0.8 }]}
      >
        <Icon name="logo-google" size={24} color={StyleConstants.COLORS.WHITE} style={styles.logo} />
        <FixedText numberOfLines={1} style={styles.label}>
          {text}
        </FixedText>
      </Touchable>
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES } = StyleConstants

const styles = StyleSheet.create({
  block: { alignSelf: 'stretch', height: 50, borderRadius: BORDER_RADIUS_LARGE, backgroundColor: '#DC4E41' },
  raised: { boxShadow: '0 1px 3px rgba(0,0,0,0.3)' },
  face: { flex: 1, alignItems: 'center', justifyContent: 'center', borderRadius: BORDER_RADIUS_LARGE },
  logo: { position: 'absolute', start: 8, width: 24, textAlign: 'center' },
  label: {
    paddingHorizontal: 40,
    color: COLORS.WHITE,
    fontFamily: FONT_FAMILIES_REDESIGN.BUTTON,
    fontSize: FONT_SIZES.BUTTON,
  },
})
