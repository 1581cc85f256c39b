import { useNavigation } from '@react-navigation/native'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { LanguageTables } from '#/core/LanguageTables'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { flagOfLanguage } from '#/ui/courses/flagOfLanguage'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { Header } from '#/ui/layout/Header'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'

/** The header of a tab that shows a course, whose name opens the list of courses. Until there is one, it is empty. */
export function CourseHeader({ course }: { course?: UserLanguageModel }) {
  const navigation = useNavigation()
  const { coursesTranslations } = useStore()
  const colorPrimary = useStore((store) => store.colorPrimary)
  const sponsor = useStore((store) => store.sponsor)
  const look = { colorPrimary, sponsorRight: sponsor }
  if (!course) return <Header title=" " {...look} />
  return (
    <Header
      userLanguageTitle={TranslationsHelper.translateCourseDisplayName(
        course.getLanguage(),
        course.getCleanedTitle(),
        coursesTranslations,
      )}
      userLanguageImage={flagOfLanguage(LanguageTables.LLONGTOL[course.getLanguage()])}
      headerPressed={() => navigation.dispatch({ type: 'OPEN_DRAWER' })}
      {...look}
    />
  )
}

/** In place of a tab's content while its user learns nothing. */
export function NoActiveCourse() {
  const navigation = useNavigation()
  return (
    <FlexContainerWithPadding center>
      <RegularText center text={t('DESCRIPTION_COURSE__NO_ACTIVE_COURSE')} />
      <PlaceholderVertical height={StyleConstants.PADDING_MEDIUM} />
      <ButtonPrimary text={t('BUTTON__NEW_COURSE')} buttonPressed={() => navigation.navigate('AddCourse')} />
    </FlexContainerWithPadding>
  )
}
