import { useEffect, useRef, useState } from 'react'
import { ActivityIndicator, Image, Platform, ScrollView, StyleSheet, View } from 'react-native'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { EVENT_NAMES } from '#/core/eventNames'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { addCourseLanguage } from '#/dictionary/languages/addCourseLanguage'
import { alert } from '#/platform/alerts'
import { freeSpace } from '#/platform/files'
import { getCurrentLocale, t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { CourseImage } from '#/ui/courses/CourseImage'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { showFailure } from '#/ui/popups/showFailure'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'
import { TermsAndConditionsBoldComponent } from '#/ui/texts/TermsAndConditionsBoldComponent'
import { useLoaded } from '#/ui/useLoaded'
import { type ChosenCourse, keyOf } from './courseOffer'

interface Props extends ScreenProps {
  course: TargetLanguageModel
  /** Settles once the course is taken, or couldn't be: until then the button rests. */
  goOnCourse: (course: ChosenCourse) => Promise<void>
  /** Tells the events of the onboarding from those of the app. */
  eventSuffix: string
}

const MEGABYTE = 1_000_000

/** What a course needs to be downloaded and unpacked. Its size is a text such as "48.0 MB". */
export const spaceFor = (size: string) => ((Number.parseInt(size.replace(/[^\d.]/g, ''), 10) || 0) + 1) * 2 * MEGABYTE

/** What a course holds, and the button that takes it. */
export function CourseDetailComponent({ navigation, route, course, goOnCourse, eventSuffix }: Props) {
  const store = useStore()
  const { logger, downloader, coursesTranslations } = store
  const [image] = useState(() => course.getLocalImagePath(downloader))
  const isBusy = useRef(false)
  useEffect(() => logger.logEvent(EVENT_NAMES.COURSE_DETAILS_SCREEN_OPENED), [logger])

  const [language, title] = [course.getLanguage(), course.getTitle()]
  const description = course.getDescription(getCurrentLocale())
  const [terms, privacy] = [course.getTermsConditions(), course.getPrivacyPolicy()]

  async function selectCourse() {
    logger.logEvent(EVENT_NAMES.COURSEPICKER_COURSE_PICKED + eventSuffix, {
      displayLang: getCurrentLocale(),
      course: keyOf(course),
    })
    if ((await freeSpace()) < spaceFor(course.getSize()))
      return alert(
        t('ALERT_LANGUAGEPICKER__NOT_ENOUGH_STORAGE_TITLE'),
        t('ALERT_LANGUAGEPICKER__NOT_ENOUGH_STORAGE_MESSAGE'),
      )
    if (!store.isConnected) return showFailure('ALERT__NO_CONNECTION_MESSAGE')
    await addCourseLanguage(language, logger)
    await goOnCourse({ language, title })
  }
  async function download() {
    if (isBusy.current) return
    isBusy.current = true
    try {
      await selectCourse()
    } catch (error) {
      logger.logWarning(error)
      showFailure(undefined, error)
    } finally {
      isBusy.current = false
    }
  }
  const open = (href: string) => () =>
    navigation.navigate(route.name === 'Onboarding' ? 'OnboardingWebview' : 'Webview', { href })

  return (
    <View style={styles.page}>
      <ScrollView contentContainerStyle={styles.content}>
        <Heading text={TranslationsHelper.translateCourseDisplayName(language, title, coursesTranslations)} />
        <View style={styles.row}>
          <CourseImage
            imageSrc={image}
            courseName={keyOf(course)}
            video={course.getVideoURI()}
            navigation={navigation}
            route={route}
            style={styles.picture}
          />
          <View style={styles.facts}>
            <RegularText text={t('TOPICS_OVERVIEW__ITEMS')} />
            <BoldText text={`${course.getItems()}`} />
          </View>
        </View>
        {course.getPublisherLogo() ? (
          <PublisherImage course={course} />
        ) : (
          <PlaceholderVertical height={StyleConstants.PADDING_LARGE} />
        )}
        {!!description && <RegularText text={description} />}
        {!!terms && !!privacy && (
          <TermsAndConditionsBoldComponent
            text={t('DESCRIPTION_COURSE_SHOP__TERMS_AND_CONDITION')}
            buttonName={t('GLOBAL__DOWNLOAD')}
            align="flex-start"
            onPressLink1={open(terms)}
            onPressLink2={open(privacy)}
          />
        )}
      </ScrollView>
      <View style={[styles.bar, fade]}>
        <ButtonPrimary text={t('GLOBAL__DOWNLOAD')} buttonPressed={download} />
      </View>
    </View>
  )
}

/** The logo of the course's publisher. */
function PublisherImage({ course }: { course: TargetLanguageModel }) {
  const { downloader } = useStore()
  const { value, failure } = useLoaded(() => course.getLocalPublisherLogoPath(downloader), [course])
  const address = failure ? '' : value
  if (address) return <Image source={{ uri: address }} resizeMode="contain" style={styles.logo} />
  return (
    <View style={[styles.logo, address === undefined && styles.waiting]}>
      {address === undefined && <ActivityIndicator color={COLORS.WHITE} />}
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants
const half = 50 * ScreenMetrics.SafeArea.vw - 48

const gradient = 'linear-gradient(to bottom, #ffffff00, #ffffff 50%)'
const fade = Platform.OS === 'web' ? { backgroundImage: gradient } : { experimental_backgroundImage: gradient }

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: COLORS.WHITE },
  // The last lines can be scrolled out from under the button.
  content: { padding: PADDING_LARGE, paddingBottom: 130 },
  row: { flexDirection: 'row', marginVertical: PADDING_MEDIUM },
  picture: { width: half, height: half, overflow: 'hidden', borderRadius: BORDER_RADIUS_LARGE },
  facts: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  logo: {
    width: Math.min(half, 200),
    height: Math.min((half * 2) / 3, 400 / 3),
    marginBottom: PADDING_MEDIUM,
  },
  waiting: { alignItems: 'center', justifyContent: 'center', backgroundColor: COLORS.LIGHT_GREY_3 },
  bar: {
    position: 'absolute',
    bottom: 0,
    start: 0,
    end: 0,
    padding: PADDING_LARGE,
    paddingBottom: PADDING_MEDIUM + ScreenMetrics.paddingBottomHeight,
  },
})
