import { FlatList, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import { TrainingOrigins } from '#/training/TrainingSessionParams'
import { Detail, Stars } from '#/training/topics/contents'
import { SubtopicsHelper, TopicsHelper } from '#/training/topics/SubtopicsHelper'
import { ColorHelper } from '#/ui/ColorHelper'
import { useDownloadedPicture } from '#/ui/pictures/useDownloadedPicture'
import { Loading } from '#/ui/progress/Loading'
import type { CourseTopic } from './courseTopic'
import { OverviewRow } from './OverviewRow'
import { START_AREA_HEIGHT, StartArea } from './StartArea'
import { showGreatWork, showLocked, showTopicFinished } from './startPopups'
import { UnfinishedDownload } from './UnfinishedDownload'
import { type HomeNavigation, useOverview } from './useOverview'

interface Props {
  navigation: HomeNavigation
  /** Shows the subtopics of this topic. */
  setTopicStage: (topic: CourseTopic) => void
}

const parent = TrainingOrigins.TOPICS_OVERVIEW

/** The topics of the active course, and the way into its next training. */
export function TopicsOverviewComponent({ navigation, setTopicStage }: Props) {
  const store = useStore()
  const { user, logger, sponsor, colorPrimary } = store
  const activeUserCourse = useSelector((state: AppState) => state.userCourses.activeUserCourse)
  const language = activeUserCourse?.userLanguage
  const target = activeUserCourse?.targetLanguage
  const course = `${target?.getLanguage()}${target?.getTitle()}`

  async function load() {
    const database = new LocalDatabaseService(logger)
    const topics = await database.addTopicProgress(user.getId(), course, await database.getTopics(course))
    const dueWords = language
      ? await database.getRepetitionCount(user.getId(), language.getLanguage(), language.getTitle())
      : 0
    return {
      topics: TopicsHelper.checkPreRequisites(topics),
      dueWords,
      lacksWords: !!target && (await database.lacksWords(target)),
    }
  }
  async function findNext({ topics }: { topics: CourseTopic[] }) {
    const highest = await new AsyncStorageService().getHighestActivatedTopic(user.getId(), course)
    const topicId = highest || topics[0]?.id
    if (!topicId) return undefined
    const subtopics = await SubtopicsHelper.loadSubtopics(
      new LocalDatabaseService(logger),
      user.getId(),
      course,
      topicId,
    )
    return TopicsHelper.getNextWordsForTraining(subtopics, user.getId(), course, logger, true, topicId)
  }
  const { list, isLoading, next } = useOverview(activeUserCourse, load, findNext)
  if (isLoading) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
  if (language && list?.lacksWords) return <UnfinishedDownload course={language} />
  const { topics, dueWords } = list ?? { topics: [], dueWords: 0 }

  async function goToTraining(repeats = false, skipIntroScreen = false) {
    const found = await next.current
    const subtopic = found?.currSubtopic.name
    const wish = { onlyRepetitions: repeats, ...(!repeats && { selectedWords: found?.wordsForTraining }) }
    navigation.navigate('TrainingSessionManager', { language, subtopic, skipIntroScreen, parent, ...wish })
  }
  async function start() {
    const found = await next.current
    if (dueWords > 0) return goToTraining(true)
    // A course whose topics haven't arrived is trained as it is.
    if (!found) return navigation.navigate('TrainingSessionManager', { language, parent })
    const { currSubtopic, wordsForTraining } = found
    if (found.isMultimedia)
      return navigation.navigate('TrainingSessionManager', { language, multimediaSubtopic: currSubtopic, parent })
    if (found.useWordsFromPreviousSubtopic)
      return showTopicFinished(navigation, currSubtopic, wordsForTraining, () => void goToTraining(false, true))
    if (found.newWordsOtherTopic || wordsForTraining.length > 0) return goToTraining()
    return showGreatWork(navigation, store, () => void goToTraining())
  }
  function onTopicClicked(topic: CourseTopic) {
    const reason = topic.lockedReasonTopic
    if (!topic.locked) return setTopicStage(topic)
    const open = reason && !reason.locked && { text: t('BUTTON_VIEW_TOPIC'), action: () => setTopicStage(reason) }
    showLocked(navigation, topic, { open: open || undefined })
  }
  return (
    <View style={{ flex: 1 }}>
      <FlatList
        data={topics}
        keyExtractor={({ id }) => id}
        contentContainerStyle={styles.list}
        renderItem={({ item, index }) => (
          <TopicProgress
            topic={item}
            isFirst={index === 0}
            colorPrimary={sponsor.getPrimaryColor() || colorPrimary}
            onPress={onTopicClicked}
          />
        )}
      />
      <StartArea
        text={t(dueWords > 0 ? 'BUTTON__REPEAT_WORDS' : 'TRAINING_DESCRIPTION__BUTTON_START_TRAINING')}
        dueWords={dueWords}
        onStart={() => void start()}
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
  topic: CourseTopic
  isFirst: boolean
  colorPrimary: string
  onPress: (topic: CourseTopic) => void
}

function TopicProgress({ topic, isFirst, colorPrimary, onPress }: RowProps) {
  const picture = useDownloadedPicture(topic.imagePath, 'error_downloading_topic_image')
  const { progress = 0, maxProgress, wordProgress = 0, wordMaxProgress } = topic
  return (
    <OverviewRow
      name={localized(topic.name)}
      fill={Math.round((progress / (maxProgress || 1)) * 1000) / 10}
      color={ColorHelper.lightenDarkenColor(colorPrimary, -35)}
      picture={picture}
      isLocked={topic.locked}
      isFirst={isFirst}
      onPress={() => onPress(topic)}
    >
      {!!topic.items && <Stars progress={wordProgress} maxProgress={wordMaxProgress || 1} />}
      {!!topic.videoSeconds && <Detail icon="video" />}
      {!!topic.audioSeconds && <Detail icon="headphones" />}
      {!!topic.articles && <Detail icon="book-open" />}
    </OverviewRow>
  )
}

const styles = StyleSheet.create({ list: { paddingBottom: START_AREA_HEIGHT } })
