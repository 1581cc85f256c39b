import { type ReactNode, type Ref, useImperativeHandle, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { PERSONAL } from '#/core/courseTitle'
import { EVENT_NAMES } from '#/core/eventNames'
import { LanguageTables } from '#/core/LanguageTables'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { findDeletedOwnCourses } from '#/dictionary/deletedOwnCourses'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale, t } from '#/texts/texts'
import { CourseInformationShop, LinkToT8App } from '#/ui/courses/CourseTiles'
import { flagOfLanguage } from '#/ui/courses/flagOfLanguage'
import { LanguageEntry } from '#/ui/courses/LanguageEntry'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { useNewView } from '#/ui/secondTap'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { useBackKey } from '#/ui/useBackKey'
import { useLoaded } from '#/ui/useLoaded'
import { useNoSwipe } from '#/ui/useNoSwipe'
import { useOnce } from '#/ui/useOnce'
import { CourseDetailComponent } from './CourseDetailComponent'
import {
  arrangeCourses,
  type ChosenCourse,
  flagOfCourseLanguage,
  keyOf,
  languagesOf,
  offerCourses,
} from './courseOffer'
import { MoreLanguages, OtherApp } from './OtherApp'

/** Own words may be of a language that no course teaches. */
const flagOfOwn = (language: string) => flagOfLanguage(LanguageTables.LLONGTOL[language])

type Stage = 'TARGET_LANGUAGE' | 'SELECT_COURSE' | 'COURSE_DETAILS' | 'EXT_APP_PAGE'

export interface CoursePickerHandle {
  /** One step back in the choice, or out of it. */
  handleBack(): void
}

interface Props extends ScreenProps {
  ref?: Ref<CoursePickerHandle>
  /** The user's courses. They are offered again only for new topics. */
  userLanguages: readonly UserLanguageModel[]
  /** Its courses are shown at once. */
  selectedTargetLanguage?: string
  /** The back key never leaves the list of languages. */
  disableBackButton?: boolean
  goBack: () => void
  goOnCourse: (course: ChosenCourse) => Promise<void>
}

/** The choice of a course: first its language, then the course, then a look at it. */
export function CoursePickerComponent(props: Props) {
  const { ref, navigation, route, userLanguages, selectedTargetLanguage, disableBackButton, goBack, goOnCourse } = props
  const { user, logger, coursesTranslations } = useStore()
  const sponsor = useStore((store) => store.sponsor)
  const isLoadingCommons = useStore((store) => store.isConnected && !!store.commonsLoaderTask)
  const [stage, setStage] = useState<Stage>(selectedTargetLanguage ? 'SELECT_COURSE' : 'TARGET_LANGUAGE')
  useNewView(stage)
  const [language, setLanguage] = useState(selectedTargetLanguage ?? '')
  const [course, setCourse] = useState<TargetLanguageModel>()
  const eventSuffix = route.name === 'Onboarding' ? '_onboarding' : ''

  const logLanguage = (targetLang: string) =>
    logger.logEvent(EVENT_NAMES.COURSEPICKER_LANGUAGE_PICKED + eventSuffix, {
      displayLang: getCurrentLocale(),
      targetLang,
    })

  useOnce(() => {
    if (selectedTargetLanguage) logLanguage(selectedTargetLanguage)
  })
  const available = useLoaded(async () => {
    const database = new LocalDatabaseService(logger)
    const [catalogue, catalogueTopics, activatedTopics, ownCourses] = await Promise.all([
      database.getTargetLanguages(),
      new AsyncStorageService().getTargetLanguagesTopics(),
      database.getAllCourseTopics(user),
      findDeletedOwnCourses({ user, logger }, userLanguages),
    ])
    const offer = offerCourses(catalogue, {
      locale: getCurrentLocale(),
      sponsor,
      userLanguages,
      catalogueTopics: (catalogueTopics ?? {}) as Record<string, object>,
      activatedTopics,
    })
    return { offer, ownCourses, isLoaded: catalogue.length > 0 }
  }, [sponsor, isLoadingCommons])
  const nothing = { offer: [], ownCourses: [], isLoaded: false }
  const { offer, ownCourses = [], isLoaded } = available.failure ? nothing : (available.value ?? {})

  function handleBack() {
    if (stage === 'COURSE_DETAILS') setStage('SELECT_COURSE')
    else if (stage === 'SELECT_COURSE' && !selectedTargetLanguage) setStage('TARGET_LANGUAGE')
    else goBack()
  }
  useImperativeHandle(ref, () => ({ handleBack }))
  useNoSwipe(stage !== (selectedTargetLanguage ? 'SELECT_COURSE' : 'TARGET_LANGUAGE'))
  useBackKey(() => {
    if (!disableBackButton || stage !== 'TARGET_LANGUAGE') handleBack()
  })

  function selectLanguage(chosen: string) {
    logLanguage(chosen)
    setLanguage(chosen)
    setStage('SELECT_COURSE')
  }

  const languages = [...new Set([...languagesOf(offer ?? []), ...ownCourses.map((own) => own.language)])]
  // On a slow connection, the first courses may still be loading.
  if (!offer || (languages.length === 0 && (isLoadingCommons || available.isLoading)))
    return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />

  if (stage === 'EXT_APP_PAGE') return <OtherApp logOpening={() => logger.logEvent('clicked_on_quenzo_link')} />

  if (stage === 'COURSE_DETAILS' && course)
    return (
      <CourseDetailComponent
        navigation={navigation}
        route={route}
        course={course}
        goOnCourse={goOnCourse}
        eventSuffix={eventSuffix}
      />
    )

  if (stage === 'TARGET_LANGUAGE' || !languages.includes(language))
    return (
      <Page key="languages">
        {languages.length > 0 && <HeadingSmall text={t('TITLE_ONBOARDING__CHOOSE_TARGET_LANGUAGE')} />}
        {languages.map((offered) => (
          <LanguageEntry
            key={offered}
            name={TranslationsHelper.translateCourseLanguage(offered, coursesTranslations.Languages)}
            flag={flagOfCourseLanguage(offered, coursesTranslations.Languages)}
            onPress={() => selectLanguage(offered)}
          />
        ))}
        {!isLoaded && <RegularText text={t('MESSAGE_ONBOARDING__NO_CONTENT_FOUND')} />}
        <MoreLanguages onPress={() => setStage('EXT_APP_PAGE')} />
      </Page>
    )

  const { recommendation, sections } = arrangeCourses(offer, language, sponsor)
  const own = ownCourses.find((course) => course.language === language)
  const partnerLink = sponsor?.getLinkingToT8Classic()
  const tileOf = (offered: TargetLanguageModel) => (
    <CourseTile
      key={keyOf(offered)}
      navigation={navigation}
      route={route}
      course={offered}
      onPress={() => {
        setCourse(offered)
        setStage('COURSE_DETAILS')
      }}
    />
  )
  return (
    <Page key="courses">
      {recommendation && (
        <>
          <HeadingSmall text={t('TITLE__OUR_RECOMMENDATION')} />
          {tileOf(recommendation)}
        </>
      )}
      {sections.map(({ heading, courses }) => (
        <View key={heading} style={styles.section}>
          <HeadingSmall text={t(heading)} />
          {courses.map(tileOf)}
        </View>
      ))}
      {own && (
        <View style={styles.section}>
          <HeadingSmall text={t('TITLE__COURSE_LIST')} />
          <CourseInformationShop
            title={TranslationsHelper.translateCourseDisplayName(language, PERSONAL, coursesTranslations)}
            image={flagOfOwn(language)}
            onPress={() => void goOnCourse(own)}
          />
        </View>
      )}
      {!isLoaded && <RegularText text={t('MESSAGE_ONBOARDING__NO_CONTENT_FOUND')} />}
      {!!partnerLink && <LinkToT8App link={partnerLink} />}
    </Page>
  )
}

function CourseTile({ course, ...others }: ScreenProps & { course: TargetLanguageModel; onPress: () => void }) {
  const { downloader, coursesTranslations } = useStore()
  const [image] = useState(() => course.getLocalImagePath(downloader))
  const title = TranslationsHelper.translateCourseDisplayName(
    course.getLanguage(),
    course.getTitle(),
    coursesTranslations,
  )
  return <CourseInformationShop {...others} title={title} image={image} />
}

const Page = ({ children }: { children: ReactNode }) => (
  <ScrollView showsVerticalScrollIndicator={false} style={styles.screen} contentContainerStyle={styles.page}>
    {children}
  </ScrollView>
)

const { COLORS, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  page: { gap: 8, padding: PADDING_MEDIUM },
  section: { gap: 8 },
})
