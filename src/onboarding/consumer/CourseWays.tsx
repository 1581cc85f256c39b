import { useMemo } from 'react'
import { Image, type ImageSourcePropType, ScrollView, StyleSheet, View } from 'react-native'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { AppConfig } from '#/core/AppConfig'
import { EVENT_NAMES } from '#/core/eventNames'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Button } from '#/ui/buttons/Button'
import { CourseInformation } from '#/ui/courses/CourseTiles'
import { FlagComponent } from '#/ui/courses/FlagComponent'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'
import { flagOfCourseLanguage } from '../courseOffer'
import { stageStyles } from './stageStyles'
import type { Stages } from './useStages'

interface Props {
  courseLanguage: string
  /** The one that a link recommends. */
  linkedCourse?: TargetLanguageModel
  takeLinkedCourse(): void
  goTo: Stages['goTo']
}

const { businessOnboarding, leaguePromotion } = AppConfig.MASCOT_MAP
const glasses = require('../../../assets/img/rufoglasses.png')

function Way(props: { picture?: ImageSourcePropType; title: string; text: string; onPress(): void }) {
  return (
    <Button onPress={props.onPress} innerContainerStyle={styles.way}>
      <Image source={props.picture} resizeMode="contain" style={styles.picture} />
      <View style={styles.texts}>
        <BoldText text={props.title} />
        <RegularText text={props.text} />
      </View>
    </Button>
  )
}

function LinkedCourse({ course }: { course: TargetLanguageModel }) {
  const downloader = useStore((store) => store.downloader)
  const names = useStore((store) => store.coursesTranslations)
  const picture = useMemo(() => course.getLocalImagePath(downloader), [course, downloader])
  const title = TranslationsHelper.translateCourseDisplayName(course.getLanguage(), course.getTitle(), names)
  return (
    <View style={styles.linked}>
      <RegularText center text={t('ONBOARDING__FAST_PATH_DEEPLINK_COURSE_WELCOME_MESSAGE')} />
      <CourseInformation title={title} image={picture} />
    </View>
  )
}

/** A new learner tests what is known already, or picks the first course by hand. */
export function CourseWays({ courseLanguage, linkedCourse, takeLinkedCourse, goTo }: Props) {
  const { logger } = useStore()
  const names = useStore((store) => store.coursesTranslations).Languages

  function takeTest() {
    logger.logEvent(EVENT_NAMES.ONBOARDING_V4_SELECT_COURSE_BY_TEST)
    goTo('LANGUAGE_TEST')
  }
  function pickCourse() {
    logger.logEvent(EVENT_NAMES.ONBOARDING_V4_SELECT_COURSE_MANUALLY)
    goTo('COURSE')
  }
  return (
    <ScrollView style={stageStyles.screen} contentContainerStyle={styles.content}>
      {linkedCourse ? (
        <LinkedCourse course={linkedCourse} />
      ) : (
        <View style={styles.language}>
          <FlagComponent
            imgName={flagOfCourseLanguage(courseLanguage, names)}
            width={FLAG_SIDE}
            height={FLAG_SIDE}
            style={styles.flag}
          />
          <Heading text={TranslationsHelper.translateCourseLanguage(courseLanguage, names)} />
        </View>
      )}
      {linkedCourse && (
        <Way
          picture={businessOnboarding}
          title={t('LANGUAGE_TEST_INFO_RUFO_RECOMMENDATION_TITLE')}
          text={t('LANGUAGE_TEST_INFO_RUFO_RECOMMENDATION_DESC')}
          onPress={takeLinkedCourse}
        />
      )}
      <Way
        picture={leaguePromotion}
        title={t('LANGUAGE_TEST_INFO_RUFO_TEST_TITLE')}
        text={t('LANGUAGE_TEST_INFO_RUFO_TEST_DESCRIPTION')}
        onPress={takeTest}
      />
      <Way
        picture={glasses}
        title={t('LANGUAGE_TEST_INFO_RUFO_MANUAL_TITLE')}
        text={t('LANGUAGE_TEST_INFO_RUFO_MANUAL_DESCRIPTION')}
        onPress={pickCourse}
      />
    </ScrollView>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const FLAG_SIDE = Math.min(180, 32 * ScreenMetrics.SafeArea.vw)

const styles = StyleSheet.create({
  content: { flexGrow: 1, justifyContent: 'center', gap: PADDING_MEDIUM, padding: PADDING_LARGE },
  linked: { gap: PADDING_MEDIUM },
  language: { alignItems: 'center', gap: PADDING_SMALL },
  flag: { overflow: 'hidden', borderRadius: FLAG_SIDE / 2 },
  way: {
    flexDirection: 'row',
    justifyContent: 'flex-start',
    gap: PADDING_MEDIUM,
    minHeight: 96,
    padding: PADDING_MEDIUM,
    borderWidth: 1,
    borderBottomWidth: 2,
    borderColor: COLORS.LIGHT_GREY_2,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.WHITE,
  },
  picture: { width: 64, height: 64 },
  texts: { flex: 1 },
})
