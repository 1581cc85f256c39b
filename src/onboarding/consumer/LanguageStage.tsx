import { ScrollView, StyleSheet, View } from 'react-native'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { useStore } from '#/core/useStore'
import type { DisplayLanguage } from '#/profile/language/languageOffer'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { LanguageEntry } from '#/ui/courses/LanguageEntry'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { flagOfLanguage } from '../courseOffer'
import { MoreLanguages } from '../OtherApp'
import { courseLanguages } from './languages'
import { stageStyles } from './stageStyles'

interface Props {
  courses: readonly TargetLanguageModel[]
  displayLanguage: DisplayLanguage
  courseLanguage: string
  chooseDisplayLanguage: () => void
  onCourseLanguage: (language: string) => void
  openOtherApp: () => void
  goOn: () => void
}

/** Which language somebody speaks, and which one they want to learn. */
export function LanguageStage(props: Props) {
  const { courses, displayLanguage, courseLanguage, openOtherApp, goOn } = props
  const colorPrimary = useStore((store) => store.colorPrimary)
  const names = useStore((store) => store.coursesTranslations).Languages
  return (
    <View style={stageStyles.screen}>
      <ScrollView contentContainerStyle={stageStyles.content}>
        <RegularText text={t('SUBTITLE_ONBOARDING__NATIVE_LANGUAGE')} />
        <LanguageEntry
          name={displayLanguage.label}
          flag={displayLanguage.image}
          opensList
          onPress={props.chooseDisplayLanguage}
        />
        <HeadingSmall text={t('TITLE_ONBOARDING__CHOOSE_TARGET_LANGUAGE')} style={styles.title} />
        {courseLanguages(courses, displayLanguage.langCode).map((language) => (
          <LanguageEntry
            key={language}
            name={TranslationsHelper.translateCourseLanguage(language, names)}
            flag={flagOfLanguage(language, names)}
            isSelected={language === courseLanguage}
            onPress={() => props.onCourseLanguage(language)}
          />
        ))}
        <MoreLanguages onPress={openOtherApp} />
      </ScrollView>
      <View style={stageStyles.bar}>
        <ButtonPrimary text={t('GLOBAL_BUTTON__CONTINUE')} colorPrimary={colorPrimary} buttonPressed={goOn} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  title: { marginTop: StyleConstants.PADDING_MEDIUM },
})
