import { useEffect, useEffectEvent, useState } from 'react'
import { Animated, Easing, Platform, Pressable, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isPersonalCourse } from '#/core/courseTitle'
import type { ScreenProps } from '#/core/routes'
import type { ActiveCourse } from '#/core/state/actions'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { exitApp, isLayoutRightToLeft } from '#/platform/device'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import type { CourseSubtopic } from '#/training/topics/subtopic'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { Icon } from '#/ui/pictures/Icon'
import { Loading } from '#/ui/progress/Loading'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { useNewView } from '#/ui/secondTap'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { useBackKey } from '#/ui/useBackKey'
import { CourseHeader, NoActiveCourse } from './CourseHeader'
import type { CourseTopic } from './courseTopic'
import { PersonalCourseOverviewComponent } from './PersonalCourseOverviewComponent'
import { SubtopicsOverviewComponent } from './SubtopicsOverviewComponent'
import { TopicsOverviewComponent } from './TopicsOverviewComponent'
import { useHomeStart } from './useHomeStart'

interface Stage {
  /** Its subtopics are shown; without one, the topics. */
  topic?: CourseTopic
  /** The one that was trained last. */
  subtopic?: Pick<CourseSubtopic, 'id'>
}

/** Where the learner was in the course. */
async function findStage({ user, logger }: ApplicationStore, active?: ActiveCourse | null): Promise<Stage> {
  if (!active) return {}
  const { userLanguage } = active
  const course = [user.getId(), userLanguage.getLanguage(), userLanguage.getCleanedTitle()] as const
  const id = await new AsyncStorageService().getCurrentSubtopicForCourse(...course)
  if (!id) return {}
  const database = new LocalDatabaseService(logger)
  const subtopic = await database.getSubtopic(id)
  const topics = subtopic ? await database.getTopics(subtopic.languageTitle) : []
  const topic = topics.find((other) => other.id === subtopic?.topicId)
  return { topic, subtopic }
}

/** Where learners begin every day: their course, as far as they are in it. */
export function CourseOverview({ navigation }: ScreenProps) {
  const store = useStore()
  const goToChallenge = useStore((current) => current.goToChallenge)
  const { loadingCourses, activeUserCourse } = useSelector((state: AppState) => state.userCourses)
  const [stage, setStage] = useState<Stage>({})
  const topicId = stage.topic?.id
  useNewView(topicId)
  const [restored, setRestored] = useState<string>()
  const motion = useStageMotion()
  useHomeStart(navigation)

  const language = activeUserCourse?.userLanguage
  const target = activeUserCourse?.targetLanguage
  const hasTopics = !!target?.getTopics()
  const courseKey = loadingCourses ? undefined : `${language?.getLanguage()} ${language?.getTitle()}`

  const findOwnStage = useEffectEvent(() => findStage(store, activeUserCourse))
  // Another course opens where its learner was, and so does this one after a training. Changes from another device, which
  // come in the background, leave the learner where they are.
  useEffect(() => {
    let isWanted = true
    setRestored(undefined)
    if (!courseKey) return
    findOwnStage()
      .catch((error) => {
        store.logger.logWarning(error)
        return {}
      })
      .then((found) => {
        if (!isWanted) return
        setStage(found)
        setRestored(courseKey)
      })
    return () => {
      isWanted = false
    }
  }, [courseKey, store])

  // A newer version of the course may have renamed the topic, or taken it away.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the record is new when something has come
  useEffect(() => {
    if (!topicId) return
    const update = (topic?: CourseTopic) => setStage((now) => (now.topic?.id === topicId ? { ...now, topic } : now))
    new LocalDatabaseService(store.logger)
      .getTopic(topicId)
      .then((topic) => update(topic))
      .catch((error) => store.logger.logWarning(error))
  }, [activeUserCourse, topicId, store])

  const openTopic = (topic?: CourseTopic) => {
    setStage({ topic, subtopic: stage.subtopic })
    motion.start(!!topic)
  }
  useBackKey(() => {
    if (hasTopics && stage.topic) openTopic()
    else
      navigation.navigate('NavigateablePopupCenter', {
        header: t('ALERT__WANT_TO_QUIT_LOGOUT'),
        infoText: t('ALERT__WANT_TO_QUIT_LOGOUT_DESC'),
        cancelable: true,
        primaryColoredButton: 2,
        primaryButtonText: t('GLOBAL__YES'),
        primaryButtonAfterClose: exitApp,
        secondaryButtonText: t('GLOBAL__NO'),
      })
  })

  const isLoading = !courseKey || restored !== courseKey || goToChallenge
  function content() {
    if (isLoading) return <Loading loadingText={t('LOADING_COURSE__COURSE')} />
    if (!language) return <NoActiveCourse />
    if (target && isPersonalCourse(target.getTitle()))
      return <PersonalCourseOverviewComponent navigation={navigation} />
    const { topic, subtopic } = stage
    if (!hasTopics) return <SubtopicsOverviewComponent navigation={navigation} subtopic={subtopic} />
    return (
      <Animated.View style={[{ flex: 1 }, motion.style]}>
        {topic?.id && topic.name ? (
          <>
            <SubtopicsBar title={localized(topic.name)} onBack={() => openTopic()} />
            <SubtopicsOverviewComponent
              // Its words are found by its name.
              key={topic.id + topic.name.default}
              navigation={navigation}
              topicId={topic.id}
              topicName={topic.name}
              subtopic={subtopic}
            />
          </>
        ) : (
          <TopicsOverviewComponent navigation={navigation} setTopicStage={openTopic} />
        )}
      </Animated.View>
    )
  }
  return (
    <View style={styles.screen}>
      <CourseHeader course={isLoading ? undefined : language} />
      {content()}
    </View>
  )
}

function SubtopicsBar({ title, onBack }: { title: string; onBack: () => void }) {
  const text = title.length > 34 ? `${title.slice(0, 28)}...` : title
  return (
    <View style={styles.bar}>
      <Pressable role="button" aria-label={t('GLOBAL__BACK')} onPress={onBack} style={styles.back}>
        <Icon name="ios-arrow-back" size={24} color={StyleConstants.COLORS.GRAY_400} />
      </Pressable>
      <HeadingSmall text={text} numberOfLines={1} style={styles.title} />
    </View>
  )
}

/** Slides on an iPhone, and rises elsewhere. */
function useStageMotion() {
  const [way] = useState(() => new Animated.Value(1))
  const [opacity] = useState(() => new Animated.Value(1))
  const [isForward, setIsForward] = useState(true)
  const slides = Platform.OS === 'ios'
  const side = (isForward ? 1 : -1) * (isLayoutRightToLeft() ? -1 : 1) * Math.round(130 * vw)
  const between = (from: number, to: number) => way.interpolate({ inputRange: [0, 1], outputRange: [from, to] })
  return {
    style: slides
      ? { transform: [{ translateX: between(side, 0) }] }
      : { opacity, transform: [{ translateY: between(Math.round(10 * ScreenMetrics.AllArea.vh), 0) }] },
    start(forward: boolean) {
      setIsForward(forward)
      const common = { toValue: 1, useNativeDriver: NATIVE_DRIVER }
      way.setValue(0)
      const moves = [Animated.timing(way, { ...common, duration: slides ? 500 : 100, easing: Easing.in(Easing.ease) })]
      if (!slides) {
        opacity.setValue(0)
        moves.push(Animated.timing(opacity, { ...common, duration: 500 }))
      }
      Animated.parallel(moves).start()
    },
  }
}

const { vw } = ScreenMetrics.SafeAreaWithHeaderAndTabs
const { COLORS, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, overflow: 'hidden', backgroundColor: COLORS.WHITE },
  bar: { height: 48, flexDirection: 'row', alignItems: 'center', paddingEnd: PADDING_MEDIUM },
  title: { flex: 1, color: COLORS.GRAY_700 },
  back: { width: 40, height: 48, alignItems: 'center', justifyContent: 'center' },
})
