import { Image, Pressable, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { ScreenProps } from '#/core/routes'
import { openLink } from '#/platform/links'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'

/** The app's makers. */
export function MeImprint({ navigation }: ScreenProps<'MeImprint'>) {
  const director = AppConfig.IMPRINT_LINE_6_CEO
  const mail = AppConfig.IMPRINT_LINE_7_MAIL
  const lines = [
    AppConfig.IMPRINT_LINE_2_CARE_OF,
    AppConfig.IMPRINT_LINE_3,
    AppConfig.IMPRINT_LINE_4,
    AppConfig.IMPRINT_LINE_5,
    AppConfig.IMRPINT_LINE_6_RIGHTS,
    director && t('IMPRINT__EXEC_DIR') + director,
  ]
  return (
    <View style={styles.screen}>
      <Header title={t('BUTTON_TITLE__IMPRINT')} onBack={navigation.goBack} />
      <View style={styles.content}>
        <Image source={AppConfig.IMPRINT_LOGO} resizeMode="contain" style={styles.logo} />
        <HeadingSmall center text={AppConfig.IMPRINT_LINE_1} />
        {lines.map((line) => !!line && <RegularText key={line} center text={line} />)}
        {!!mail && (
          <Pressable role="link" onPress={() => void openLink(`mailto:${mail}`)} style={styles.mail}>
            <RegularText text={t('IMPRINT__EMAIL')} />
            <RegularText text={mail} style={styles.address} />
          </Pressable>
        )}
      </View>
    </View>
  )
}

const logoSize = 31 * ScreenMetrics.SafeAreaWithHeader.vh

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 },
  content: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: StyleConstants.PADDING_MEDIUM },
  logo: { width: logoSize, height: logoSize },
  mail: { minHeight: 44, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center' },
  address: { textDecorationLine: 'underline' },
})
