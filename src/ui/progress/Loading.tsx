import { StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { FlexContainerWithPadding } from '../layout/FlexContainerWithPadding'
import { Animation } from '../pictures/Animation'
import { StyleConstants } from '../StyleConstants'
import { FixedText } from '../texts/FixedText'

/** Stands in place of a screen's content while it waits. */
export function Loading({ loadingText }: { loadingText?: string }) {
  return (
    <FlexContainerWithPadding>
      <View style={styles.block}>
        <Animation loop source={AppConfig.MASCOT_MAP.loadingAnimation} style={styles.animation} />
        <FixedText style={styles.text}>{loadingText}</FixedText>
      </View>
    </FlexContainerWithPadding>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  block: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  animation: { width: 150, height: 100 },
  text: {
    width: '70%',
    marginTop: PADDING_MEDIUM,
    textAlign: 'center',
    color: COLORS.LIGHT_GREY_3,
    fontFamily: FONT_FAMILIES_REDESIGN.TEXT,
    fontSize: FONT_SIZES_REDESIGN.TEXT,
  },
})
