import { Pressable, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { languagePage } from '#/texts/languagePage'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'

/** Links to the terms of use and the privacy policy. */
export function MeTerms({ navigation }: ScreenProps<'MeTerms'>) {
  const locale = useStore(({ user }) => user.getLocale())
  const pages = [
    { heading: t('OUR_TERMS_TERMS_&_CONDITIONS'), href: languagePage(AppConfig.AGBLinks, locale) },
    { heading: t('OUR_TERMS_PRIVACY_POLICY'), href: languagePage(AppConfig.PrivacyLinks, locale) },
  ]
  return (
    <View style={styles.screen}>
      <Header title={t('BUTTON_TITLE__OUR_TERMS')} onBack={navigation.goBack} />
      <View style={styles.content}>
        {pages.map(({ heading, href }) => (
          <View key={heading}>
            <HeadingSmall center text={heading} />
            <Pressable role="link" onPress={() => navigation.navigate('Webview', { href })} style={styles.link}>
              <RegularText center text={href} style={styles.address} />
            </Pressable>
          </View>
        ))}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 },
  content: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: StyleConstants.PADDING_MEDIUM },
  link: { minHeight: 44, justifyContent: 'center', marginBottom: StyleConstants.PADDING_MEDIUM },
  address: { textDecorationLine: 'underline' },
})
