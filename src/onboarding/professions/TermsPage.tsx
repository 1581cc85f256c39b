import { useState } from 'react'
import { Image, ImageBackground, ScrollView, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { SponsorModel } from '#/core/records/SponsorModel'
import { useStore } from '#/core/useStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { languagePage } from '#/texts/languagePage'
import { getCurrentLocale, setCurrentLocale, t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Touchable } from '#/ui/buttons/Touchable'
import { LanguageEntry } from '#/ui/courses/LanguageEntry'
import { SponsorComponent } from '#/ui/courses/SponsorComponent'
import { HeaderButton } from '#/ui/layout/HeaderButton'
import { turnLayout } from '#/ui/layout/turnLayout'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { SmallText } from '#/ui/texts/SmallText'
import { ConsentLine } from './ConsentLine'
import { advance, back, type Flow, STAGE } from './flow'
import { LanguageOverlay } from './LanguageOverlay'

async function selectDisplayLanguage({ state, change }: Flow, index: number) {
  const { langCode } = state.availableDisplayLanguages[index]
  await setCurrentLocale(langCode)
  // Another one was chosen before its texts came.
  if (getCurrentLocale() !== langCode) return
  const sponsors = SponsorModel.updatePrivacyTermsMap(state.sponsors, state.sponsorRecords, langCode)
  change({ selectedDisplayLanguage: index, sponsors: { ...sponsors } })
  void turnLayout(langCode, {
    message: 'ALERT_RTL_CHANGE_TEXT_RESTART_NEEDED',
    keep: async () => {
      const entries = new AsyncStorageService()
      await entries.saveLanguageIndexForRestart(index)
      // The login page comes first.
      await entries.saveLangKeyForRestart(langCode)
    },
  })
}

/** A new member of a community chooses the language of the app and accepts the terms. */
export function TermsPage({ flow }: { flow: Flow }) {
  const { state, navigation } = flow
  const colorPrimary = useStore((current) => current.colorPrimary)
  const [isChoosing, setIsChoosing] = useState(false)
  const community = state.sponsors[state.sponsorID ?? 0]
  const own = community?.getPrivacyLink()
  const language = state.availableDisplayLanguages[state.selectedDisplayLanguage]

  return (
    <View style={styles.screen}>
      <ImageBackground
        source={require('../../../assets/img/tour/demo1.jpg')}
        imageStyle={styles.panelPicture}
        style={[styles.panel, { backgroundColor: colorPrimary }]}
      >
        {/* Not every phone has a back key. */}
        <View style={styles.back}>
          <HeaderButton
            icon="ios-arrow-back"
            label={t('GLOBAL__BACK')}
            color={COLORS.WHITE}
            onPress={() => back(flow)}
          />
        </View>
        {community?.getImgPath() ? (
          <SponsorComponent
            sponsor={community}
            adSpace="LOADING"
            resizeMode="contain"
            style={styles.logo}
            styleContainer={styles.plate}
          />
        ) : (
          <Image source={AppConfig.APP_LOGO} resizeMode="contain" style={styles.logo} />
        )}
      </ImageBackground>
      <ScrollView contentContainerStyle={styles.list}>
        <HeadingSmall text={t('ONBOARDING_TITLE__DISPLAY_LANGUAGE')} style={styles.title} />
        {language && <LanguageEntry name={language.label} flag={language.image} onPress={() => setIsChoosing(true)} />}
        <Touchable onPress={() => setIsChoosing(true)}>
          <SmallText text={t('GLOBAL__CHANGE')} style={styles.title} />
        </Touchable>
        <ConsentLine
          {...(own?.text && own.urls.length > 0
            ? own
            : {
                text: t('DESCRIPTION_REGISTRATION__TERMS_AND_CONDITION'),
                urls: [languagePage(AppConfig.AGBLinks), languagePage(AppConfig.PrivacyLinks)],
              })}
          open={(href) => navigation.navigate('OnboardingWebview', { href })}
        />
      </ScrollView>
      <View style={styles.bar}>
        <ButtonPrimary text={t('BUTTON__ACCEPT_AND_START')} buttonPressed={() => advance(flow, STAGE.PROFILE)} />
      </View>
      {isChoosing && (
        <LanguageOverlay
          languages={state.availableDisplayLanguages}
          selected={state.selectedDisplayLanguage}
          onSelect={(index) => void selectDisplayLanguage(flow, index)}
          onClosed={() => setIsChoosing(false)}
        />
      )}
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const { vh, vw } = ScreenMetrics.SafeArea

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  panel: { height: 40 * vh, alignItems: 'center', justifyContent: 'center' },
  panelPicture: { opacity: 0.3 },
  back: { position: 'absolute', top: ScreenMetrics.statusBarHeight, start: 0 },
  logo: { width: 40 * vw, height: 14 * vh },
  plate: { padding: PADDING_SMALL, borderRadius: BORDER_RADIUS_LARGE },
  list: { padding: PADDING_LARGE },
  title: { marginBottom: PADDING_MEDIUM, textAlign: 'center' },
  bar: { padding: PADDING_LARGE, paddingBottom: PADDING_LARGE + ScreenMetrics.paddingBottomHeight },
})
