import { useEffect, useState } from 'react'
import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { EVENT_NAMES } from '#/core/eventNames'
import type { SelectorItem } from '#/core/records/challenges'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { openLink } from '#/platform/links'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { HeaderButton } from '#/ui/layout/HeaderButton'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { ScreenStatusBarLook } from '#/ui/layout/ScreenStatusBarLook'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { Loading } from '#/ui/progress/Loading'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { SmallText } from '#/ui/texts/SmallText'
import { PickField, RegistrationForm } from './RegistrationForm'
import { firstAnswers, SIGNED_UP, signUp } from './signUp'
import { nameOf, useChallenges } from './useChallenges'

/** Takes the learner into a sponsored challenge, in one of its divisions. */
export function ChallengeSignUp({ navigation, route }: ScreenProps<'ChallengeSignUp'>) {
  const { challengeId } = route.params
  const store = useStore()
  const { logger } = store
  const colorPrimary = useStore((current) => current.colorPrimary)
  const { allChallenges } = useChallenges()
  // Don't change a form that is being filled in.
  const [challenge] = useState(() => allChallenges[challengeId])
  const form = challenge?.registration ?? []
  const divisions = Object.entries(challenge?.divisions?.list ?? {}).map(
    ([value, { name, imagePath }]): SelectorItem => ({ name, value, imagePath }),
  )
  const [division, setDivision] = useState<SelectorItem | undefined>(divisions[0])
  const [answers, setAnswers] = useState(() => firstAnswers(form))
  const [isBusy, setIsBusy] = useState(false)
  const { data } = challenge ?? {}
  const name = data?.name.default
  const leave = () => goBackFrom({ navigation, route })

  useEffect(() => {
    logger.logEvent(EVENT_NAMES.CHALLENGE_REGISTRATION_SCREEN_OPENED, { name })
  }, [logger, name])

  if (!data || isBusy)
    return (
      <View style={styles.screen}>
        <Header title={t('CHALLENGE_SIGNUP__TITLE')} onBack={isBusy ? undefined : leave} />
        <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
      </View>
    )

  const hasDivisions = !!data.viewOptions?.showDivisions
  async function register() {
    if (!data) return
    setIsBusy(true)
    logger.logEvent(EVENT_NAMES.CHALLENGE_REGISTRATION_SIGNUP_BUTTON_CLICKED, { name })
    const tell = (header: string, infoText: string, primaryButtonAfterClose?: () => void) =>
      navigation.navigate('NavigateablePopupCenter', {
        header,
        infoText,
        primaryButtonText: t('ALERT__OK'),
        primaryButtonAfterClose,
      })
    try {
      const country = hasDivisions ? (division?.value ?? '') : ''
      const outcome = await signUp(store, { challengeId, data, form, answers, country })
      tell(t(outcome[0]), t(outcome[1]), outcome === SIGNED_UP ? leave : undefined)
    } catch (error) {
      logger.logWarning(error)
      tell(t('ALERT__ERROR_TITLE'), error instanceof Error ? error.message : t('ALERT__OTHER_ERROR_MESSAGE'))
    }
    setIsBusy(false)
  }

  const color = data.viewOptions?.light ? COLORS.WHITE : '#000000'
  const divisionQuestion = localized(challenge?.divisions?.infoText)
  return (
    <View style={styles.screen}>
      <ScreenStatusBarLook color={colorPrimary} />
      <View style={[styles.header, { backgroundColor: colorPrimary }]}>
        <View style={styles.titles}>
          <FixedText style={[styles.name, { color }]}>{nameOf(challenge)}</FixedText>
          <FixedText style={[styles.title, { color }]}>{t('CHALLENGE_SIGN_UP_HEADER_TITLE')}</FixedText>
        </View>
        {!!data.logo && <Image source={{ uri: data.logo }} resizeMode="contain" style={styles.logo} />}
        {/* Without an overview there is nothing behind it but the way back here. */}
        {AppConfig.SHOW_CHALLENGES_OVERVIEW_SCREEN && (
          <HeaderButton atEnd icon="ios-close" label={t('BUTTON_BADGES__CLOSE')} color={color} onPress={leave} />
        )}
      </View>
      <ScrollView
        automaticallyAdjustKeyboardInsets
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
      >
        {hasDivisions && (
          <PickField
            question={divisionQuestion}
            infoText={divisionQuestion}
            items={divisions}
            chosen={division}
            flag={division?.value ?? ''}
            onChoose={setDivision}
          />
        )}
        <RegistrationForm
          form={form}
          answers={answers}
          onAnswer={(parameter, answer) => setAnswers((before) => ({ ...before, [parameter]: answer }))}
        />
        {data.tos && <SmallText text={localized(data.tos)} />}
        {data.tosLink && (
          <FixedText
            role="link"
            onPress={() => void (data.tosLink?.target && openLink(data.tosLink.target))}
            style={styles.link}
          >
            {data.tosLink.text}
          </FixedText>
        )}
      </ScrollView>
      <SafeAreaContainer>
        <ButtonPrimary text={t('SIGN_UP__BUTTON')} buttonPressed={() => void register()} />
      </SafeAreaContainer>
    </View>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingTop: ScreenMetrics.statusBarHeight,
    paddingStart: PADDING_LARGE,
    minHeight: 80 + ScreenMetrics.statusBarHeight,
  },
  titles: { flex: 1 },
  name: { fontFamily: FONT_FAMILIES_REDESIGN.SMALL, fontSize: FONT_SIZES_REDESIGN.SMALL },
  title: { fontFamily: FONT_FAMILIES_REDESIGN.HEADLINE_LARGE, fontSize: FONT_SIZES_REDESIGN.HEADLINE_LARGE },
  logo: { width: 85, height: 35, marginEnd: PADDING_LARGE },
  content: { gap: PADDING_MEDIUM, padding: PADDING_LARGE },
  link: {
    textDecorationLine: 'underline',
    fontFamily: FONT_FAMILIES_REDESIGN.TEXT,
    fontSize: FONT_SIZES_REDESIGN.SMALL,
  },
})
