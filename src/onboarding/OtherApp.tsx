import { StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { openLink } from '#/platform/links'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'

/** Leads to another app, for languages that this one has no courses for. */
export function OtherApp({ logOpening }: { logOpening: () => void }) {
  return (
    <View style={styles.screen}>
      <FlexContainerWithPadding center>
        <RegularText center text={t('WORKING_ON_MORE_LANGUAGES')} />
      </FlexContainerWithPadding>
      <View style={styles.bottom}>
        <ButtonPrimary
          icon="arrow-round-forward"
          text={t('GO_TO_QUENZO')}
          buttonPressed={() => {
            logOpening()
            void openLink(AppConfig.QUENZO_URL)
          }}
        />
      </View>
    </View>
  )
}

/** The button that opens `OtherApp`, below a list of languages. */
export function MoreLanguages({ onPress }: { onPress: () => void }) {
  if (!AppConfig.SHOW_EXT_APP_AS_LANG) return null
  return (
    <View style={styles.more}>
      <HeadingSmall text={t('MORE_LANGUAGES')} />
      <ButtonSecondary text={t('MORE_LANGUAGES__SHOW_MORE')} buttonPressed={onPress} />
    </View>
  )
}

const { COLORS, PADDING_LARGE } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  bottom: { padding: PADDING_LARGE, paddingBottom: PADDING_LARGE + ScreenMetrics.paddingBottomHeight },
  more: { gap: 8, marginTop: 48 },
})
