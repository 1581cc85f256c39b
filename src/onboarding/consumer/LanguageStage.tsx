import { ScrollView, StyleSheet, View } from 'react-native'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { EVENT_NAMES } from '#/core/eventNames'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { useStore } from '#/core/useStore'
import type { DisplayLanguage } from '#/profile/language/languageOffer'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { LanguageEntry } from '#/ui/courses/LanguageEntry'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { flagOfCourseLanguage } from '../courseOffer'
import { MoreLanguages } from '../OtherApp'
import { courseLanguages } from './languages'
import { stageStyles } from './stageStyles'
import type { Stages } from './useStages'

interface Props {
  courses: readonly TargetLanguageModel[]
  displayLanguage: DisplayLanguage
  courseLanguage: string
  onCourseLanguage: (language: string) => void
  goTo: Stages['goTo']
}

/** The choice of the user's language, and of the one to learn. */
export function LanguageStage({ courses, displayLanguage, courseLanguage, onCourseLanguage, goTo }: Props) {
  const { logger } = useStore()
  const names = useStore((store) => store.coursesTranslations).Languages

  function openOtherApp() {
    logger.logEvent(EVENT_NAMES.ONBOARDING_V4_OPENING_EXT_APP_PAGE)
    goTo('OTHER_APP')
  }
  function goOn() {
    logger.logEvent(EVENT_NAMES.ONBOARDING_V4_CHOOSED_DISPLAY_LANG_TARGET_LANG, {
      displayLang: displayLanguage.langCode,
      targetLang: courseLanguage,
    })
    goTo('PROFILE')
  }
  return (
    <View style={stageStyles.screen}>
      <ScrollView contentContainerStyle={stageStyles.content}>
        <RegularText text={t('SUBTITLE_ONBOARDING__NATIVE_LANGUAGE')} />
        <LanguageEntry
          name={displayLanguage.label}
          flag={displayLanguage.image}
          opensList
          onPress={() => goTo('DISPLAY_LANGUAGE')}
        />
        <HeadingSmall text={t('TITLE_ONBOARDING__CHOOSE_TARGET_LANGUAGE')} style={styles.title} />
        {courseLanguages(courses, displayLanguage.langCode).map((language) => (
          <LanguageEntry
            key={language}
            name={TranslationsHelper.translateCourseLanguage(language, names)}
            flag={flagOfCourseLanguage(language, names)}
            isSelected={language === courseLanguage}
            onPress={() => onCourseLanguage(language)}
          />
        ))}
        <MoreLanguages onPress={openOtherApp} />
      </ScrollView>
      <View style={stageStyles.bar}>
        <ButtonPrimary text={t('GLOBAL_BUTTON__CONTINUE')} buttonPressed={goOn} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  title: { marginTop: StyleConstants.PADDING_MEDIUM },
})
