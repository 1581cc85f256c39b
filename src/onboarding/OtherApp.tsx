import { StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { useStore } from '#/core/useStore'
import { openLink } from '#/platform/links'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'

/** For those whose language isn't among the courses. */
export function OtherApp({ logOpening }: { logOpening: () => void }) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  return (
    <View style={styles.screen}>
      <FlexContainerWithPadding center>
        <RegularText center text={t('WORKING_ON_MORE_LANGUAGES')} />
      </FlexContainerWithPadding>
      <View style={styles.bottom}>
        <ButtonPrimary
          icon="arrow-round-forward"
          text={t('GO_TO_QUENZO')}
          colorPrimary={colorPrimary}
          buttonPressed={() => {
            logOpening()
            void openLink(AppConfig.QUENZO_URL)
          }}
        />
      </View>
    </View>
  )
}

const { COLORS, PADDING_LARGE } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  bottom: { padding: PADDING_LARGE, paddingBottom: PADDING_LARGE + ScreenMetrics.paddingBottomHeight },
})
