import { useEffect, useRef, useState } from 'react'
import { FlatList, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import { AppConfig } from '#/core/AppConfig'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { type CourseSubtopic, isLesson, type NameMap, nameOf, TrainingOrigins } from '#/training/TrainingSessionParams'
import { loadSubtopics } from '#/training/topics/locks'
import { SubtopicsHelper, TopicsHelper } from '#/training/topics/SubtopicsHelper'
import { useDownloadedPicture } from '#/ui/pictures/useDownloadedPicture'
import { Loading } from '#/ui/progress/Loading'
import { DateFormat } from '#/ui/texts/DateFormat'
import { Detail, OverviewRow, ROW_HEIGHT, Stars } from './OverviewRow'
import { bubbleText, START_AREA_HEIGHT, StartArea } from './StartArea'
import { decideStart } from './startDecision'
import { showDownloadUnfinished, showGreatWork, showLocked, showTopicFinished } from './startPopups'
import { type HomeNavigation, useOverview } from './useOverview'

interface Props {
  navigation: HomeNavigation
  /** Missing in courses without topics, as its name is. */
  topicId?: string
  topicName?: NameMap
  /** The one that was trained last: the list opens there. */
  subtopic?: Pick<CourseSubtopic, 'id'>
}

const parent = TrainingOrigins.PARENT.SUBTOPICS_OVERVIEW

/** The subtopics of a topic, or of a course without topics, and the way into the next training. */
export function SubtopicsOverviewComponent({ navigation, topicId, topicName, subtopic }: Props) {
  const { user, logger, colorPrimary } = useStore()
  const activeUserCourse = useSelector((state: AppState) => state.userCourses.activeUserCourse)
  const list = useRef<FlatList<CourseSubtopic>>(null)
  const [subtopicsClickable, setSubtopicsClickable] = useState(true)
  const language = activeUserCourse?.userLanguage
  const target = activeUserCourse?.targetLanguage
  const course = `${target?.getLanguage()}${target?.getTitle()}`
  const isLinear = !target?.getSubtopics()
  const topic = topicName?.default ?? ''

  async function load() {
    const database = new LocalDatabaseService(logger)
    const id = user.getId()
    try {
      const subtopics = await loadSubtopics(database, id, course, topicId)
      const due = (ofTopic?: string) =>
        language ? database.getRepetitionCount(id, language.getLanguage(), language.getTitle(), ofTopic) : 0
      return { subtopics, dueWordsAllTopics: await due(), dueWords: await due(topic || undefined) }
    } finally {
      setSubtopicsClickable(true)
    }
  }
  async function findNext({ subtopics }: { subtopics: CourseSubtopic[] }) {
    if (subtopics.length === 0) return undefined
    return TopicsHelper.getNextWordsForTraining(subtopics, user.getId(), course, logger, true, topicId)
  }
  const { list: loaded, isLoading, next } = useOverview(navigation, activeUserCourse, load, findNext)
  const { subtopics = [], dueWords = 0, dueWordsAllTopics = 0 } = loaded ?? {}

  const current = subtopic ? subtopics.findIndex(({ id }) => id === subtopic.id) : -1
  useEffect(() => {
    // The row before it stays in sight.
    if (!isLoading && current > 1) list.current?.scrollToIndex({ index: current - 1 })
  }, [isLoading, current])

  if (isLoading) return <Loading loadingText={t('LOADING_COURSE__PROGRESS')} />

  async function goToTraining(ofAllTopics = false, onlyRepetitions = false, skipIntroScreen = false) {
    setSubtopicsClickable(false)
    const found = await next.current
    if (isLinear) return navigation.navigate('TrainingSessionManager', { language, parent, linearCourse: true })
    const common = { language, skipIntroScreen, subtopic: found?.currSubtopic.name, parent }
    if (!onlyRepetitions)
      return navigation.navigate('TrainingSessionManager', { ...common, selectedWords: found?.wordsForTraining })
    const restriction = ofAllTopics ? {} : { topic }
    navigation.navigate('TrainingSessionManager', { ...common, ...restriction, onlyRepetitions })
  }
  const openLesson = (multimediaSubtopic: CourseSubtopic) =>
    navigation.navigate('TrainingSessionManager', { multimediaSubtopic, parent })

  async function checkForAndShowPopups() {
    const found = await next.current
    if (!found)
      return navigation.navigate('TrainingSessionManager', { language, parent, onlyRepetitions: dueWords > 0 })
    const { currSubtopic, wordsForTraining } = found
    const asked = { cancelable: true, primaryColoredButton: 2, secondaryButtonStyle: 'secondary' } as const
    const staysOpen = { blockBackNavigationPrimary: true, blockBackNavigationSecondary: true }
    const actions: Record<ReturnType<typeof decideStart>, () => unknown> = {
      lesson: () => openLesson(currSubtopic),
      'repeat topic': () => goToTraining(false, true),
      'ask for other repetitions': () =>
        navigation.navigate('NavigateablePopupCenter', {
          ...asked,
          ...staysOpen,
          header: t('POPUP_TITLE__MORE_REPETITIONS'),
          infoText: t('POPUP_TEXT__MORE_REPETITIONS'),
          primaryButtonText: t('BUTTON__MORE_REPETITIONS'),
          primaryButtonBubble: bubbleText(dueWordsAllTopics),
          primaryButtonAfterClose: () => goToTraining(true, true),
          secondaryButtonText: t('BUTTON__NEW_WORDS'),
          secondaryButtonAfterClose: () => goToTraining(),
        }),
      'ask what to repeat': () =>
        navigation.navigate('NavigateablePopupCenter', {
          ...asked,
          ...staysOpen,
          closeOnX: true,
          header: t('POPUP_TITLE__REPEAT_EVERYTHING'),
          infoText: t('INFO__REPEAT_WORDS_TOPIC'),
          primaryButtonText: t('BUTTON__ALL_TOPICS'),
          primaryButtonBubble: dueWordsAllTopics,
          primaryButtonAfterClose: () => goToTraining(true, true),
          secondaryButtonText: t('BUTTON__ONLY_THIS_TOPIC'),
          secondaryButtonBubble: dueWords,
          secondaryButtonAfterClose: () => goToTraining(false, true),
        }),
      'topic finished': () =>
        showTopicFinished(navigation, currSubtopic, wordsForTraining, () => void goToTraining(false, false, true)),
      'great work': () => showGreatWork(navigation),
      'new words': async () =>
        (await SubtopicsHelper.checkContentFullyDownloaded(wordsForTraining))
          ? goToTraining()
          : showDownloadUnfinished(navigation),
    }
    await actions[decideStart(dueWords, dueWordsAllTopics, found)]()
  }

  function onSubtopicClicked(clicked: CourseSubtopic) {
    const reason = clicked.lockedReasonSubtopic
    if (clicked.locked) {
      const isOpen = !!reason && !reason.locked
      const startReason = () =>
        navigation.navigate('TrainingSessionManager', {
          subtopic: reason?.name,
          multimediaSubtopic: reason && isLesson(reason) ? reason : undefined,
          jumpToSubtopic: true,
          parent,
        })
      return showLocked(navigation, clicked, {
        isVideo: !!clicked.video,
        opensByVideo: isOpen && !!reason.video,
        open: isOpen ? { text: t('TRAINING_DESCRIPTION__BUTTON_START_TRAINING'), action: startReason } : undefined,
      })
    }
    if (isLesson(clicked)) return openLesson(clicked)
    if (clicked.words)
      return navigation.navigate('SubtopicGlossary', { subtopic: clicked, allSubtopics: subtopics, topicId })
    navigation.navigate('NavigateablePopupCenter', {
      header: t('TITLE_CONTENT_NOT_AVAILABLE'),
      infoText: t('TEXT_CONTENT_NOT_AVAILABLE'),
      picturePath: AppConfig.MASCOT_MAP.locked,
      resize: 'contain',
      cancelable: true,
      closeOnX: true,
      primaryColoredButton: 1,
      primaryButtonText: t('ALERT__OK'),
    })
  }

  const repeats = !isLinear && dueWords > 0
  return (
    <View style={{ flex: 1 }}>
      <FlatList
        ref={list}
        data={subtopics}
        keyExtractor={({ id }) => id}
        getItemLayout={(_, index) => ({ length: ROW_HEIGHT, offset: index * ROW_HEIGHT, index })}
        contentContainerStyle={styles.list}
        renderItem={({ item, index }) => (
          <SubtopicProgress
            subtopic={item}
            isFirst={index === 0}
            clickable={subtopicsClickable}
            colorPrimary={colorPrimary}
            onPress={onSubtopicClicked}
          />
        )}
      />
      <StartArea
        text={t(repeats ? 'BUTTON__REPEAT_WORDS' : 'TRAINING_DESCRIPTION__BUTTON_START_TRAINING')}
        dueWords={repeats ? dueWords : 0}
        onStart={() => void (isLinear ? goToTraining() : checkForAndShowPopups())}
        onSettings={() =>
          navigation.navigate('SettingsPopupBottom', {
            startTraining: () => void goToTraining(),
            blockBackNavigationSecondary: true,
          })
        }
      />
    </View>
  )
}

interface RowProps {
  subtopic: CourseSubtopic
  isFirst: boolean
  clickable: boolean
  colorPrimary: string
  onPress: (subtopic: CourseSubtopic) => void
}

function SubtopicProgress({ subtopic, isFirst, clickable, colorPrimary, onPress }: RowProps) {
  const picture = useDownloadedPicture(subtopic.imagePath, 'error_downloading_subtopic_image')
  const { progress = 0, words, exercise, video, audio, article } = subtopic
  const maxProgress = subtopic.maxProgress || 1
  const length = DateFormat.formatSecondsToMinutes
  return (
    <OverviewRow
      name={nameOf(subtopic.name)}
      fill={Math.round((progress / maxProgress) * 100)}
      color={colorPrimary}
      picture={picture}
      isLocked={subtopic.locked}
      isDimmed={subtopic.locked}
      isFirst={isFirst}
      disabled={!clickable}
      onPress={() => onPress(subtopic)}
    >
      {words || exercise ? (
        <Stars progress={progress} maxProgress={maxProgress} />
      ) : video ? (
        <Detail icon="video" text={length(video.videoSeconds ?? 0)} />
      ) : audio ? (
        <Detail icon="headphones" text={length(audio.audioSeconds ?? 0)} />
      ) : (
        article && <Detail icon="book" />
      )}
    </OverviewRow>
  )
}

const styles = StyleSheet.create({ list: { paddingBottom: START_AREA_HEIGHT } })
