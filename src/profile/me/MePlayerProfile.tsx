import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { SeedLocales } from '#/core/seeds/SeedLocales'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { LanguageEntry } from '#/ui/courses/LanguageEntry'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { ProfilePicture } from '#/ui/people/ProfilePicture'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { showFailure } from '#/ui/popups/showFailure'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { SmallText } from '#/ui/texts/SmallText'
import { TextInput } from '#/ui/texts/TextInput'
import { useLoaded } from '#/ui/useLoaded'
import { usePictureChange } from '../avatar/usePictureChange'
import { changeProfile } from '../changeProfile'
import { DisplayLangOverlay } from '../language/DisplayLangOverlay'
import { loadDisplayLanguages } from '../language/displayLanguages'
import { selectDisplayLang } from '../language/selectDisplayLang'
import { checkUserName, cleanUserName, MAX_LENGTH } from '../userNames'
import { IdentityRow } from './IdentityRow'

/** What others see of the user, and the language of the app. */
export function MePlayerProfile({ navigation, route }: ScreenProps<'MePlayerProfile'>) {
  const store = useStore()
  const { sponsor, logger } = store
  const firebaseId = useStore((current) => current.user.getFirebaseId())
  const name = useStore((current) => current.user.getName())
  const character = useStore((current) => current.user.getCharacter())
  const localeCode = useStore((current) => current.user.getLocale())
  const locale = SeedLocales[localeCode]
  const [typedName, setTypedName] = useState<string>()
  // Until something is typed, a name that was changed on another device counts.
  const userName = typedName ?? name
  const [languagesOverlay, setLanguagesOverlay] = useState(false)
  const { showPictureOptions, pictureLayer, isPictureChanging } = usePictureChange(navigation, 'GLOBAL__OK')

  // The list opens at once with what the device knows; newer sponsors may change it.
  const { value: hasNewSponsors } = useLoaded(() => store.commonsLoader.renew('syncSponsors'), [store])
  const { value: languages } = useLoaded(() => loadDisplayLanguages(store), [store, hasNewSponsors, localeCode])

  async function save() {
    if (!checkUserName(userName, { earlier: name })) return
    try {
      await changeProfile(store, (user) => user.setName(userName))
      goBackFrom({ navigation, route })
    } catch (error) {
      logger.logWarning(error)
      showFailure(undefined, error)
    }
  }

  return (
    <View style={styles.screen}>
      <Header title={t('TITLE__PLAYER_PROFILE')} onBack={navigation.goBack} sponsorRight={sponsor} />
      <ScrollView
        automaticallyAdjustKeyboardInsets
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
      >
        <View style={styles.picture}>
          <ProfilePicture
            firebaseUserId={firebaseId}
            name={name}
            character={character}
            size={PICTURE}
            pictureLoading={isPictureChanging}
            doReloadOnChange
            icon="camera"
            onIconPressed={showPictureOptions}
          />
        </View>
        <TextInput
          label={t('SETTINGS_PROFILE_NAME_INPUT')}
          value={userName}
          onChangeText={setTypedName}
          clean={cleanUserName}
          autoCorrect={false}
          inputFontSize={18}
          noLabelDeletion
          characterRestriction={MAX_LENGTH}
        />
        <IdentityRow />
        <HeadingSmall text={t('SETTINGS_PROFILE_CHOOSE_NATIVE_LANGUAGE')} />
        <LanguageEntry
          opensList
          name={locale?.label ?? ''}
          flag={locale?.image ?? ''}
          onPress={() => setLanguagesOverlay(true)}
        />
        <SmallText text={t('SETTINGS_PROFILE_NATIVE_LANGUAGE_DESCRIPTION')} />
      </ScrollView>
      <SafeAreaContainer>
        <ButtonPrimary text={t('BUTTON__SAVE')} buttonPressed={() => void save()} />
      </SafeAreaContainer>
      {pictureLayer}
      {languagesOverlay && languages && (
        <DisplayLangOverlay
          {...languages}
          onClose={() => setLanguagesOverlay(false)}
          onLanguageSelect={(code, label) =>
            void selectDisplayLang(store, code, label).catch((error) => logger.logWarning(error))
          }
        />
      )}
    </View>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants
const PICTURE = Math.round(18.5 * ScreenMetrics.SafeAreaWithHeader.vh)

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { gap: PADDING_MEDIUM, padding: PADDING_LARGE },
  picture: {
    alignSelf: 'center',
    borderRadius: PICTURE / 2,
    backgroundColor: COLORS.WHITE,
  },
})
