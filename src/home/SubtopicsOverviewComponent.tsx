import { useEffect, useRef, useState } from 'react'
import { FlatList, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { type Localized, localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import { SubtopicContent } from '#/training/topics/contents'
import { SubtopicsHelper, TopicsHelper } from '#/training/topics/SubtopicsHelper'
import type { CourseSubtopic } from '#/training/topics/subtopic'
import { useDownloadedPicture } from '#/ui/pictures/useDownloadedPicture'
import { Loading } from '#/ui/progress/Loading'
import { OverviewRow, ROW_HEIGHT } from './OverviewRow'
import { START_AREA_HEIGHT, StartArea } from './StartArea'
import { UnfinishedDownload } from './UnfinishedDownload'
import { type HomeNavigation, useOverview } from './useOverview'
import { waysIntoTraining } from './waysIntoTraining'

interface Props {
  navigation: HomeNavigation
  /** Missing in courses without topics, as its name is. */
  topicId?: string
  topicName?: Localized
  /** The one that was trained last: the list opens there. */
  subtopic?: Pick<CourseSubtopic, 'id'>
}

/** The subtopics of a topic, or of a course without topics, and the way into the next training. */
export function SubtopicsOverviewComponent({ navigation, topicId, topicName, subtopic }: Props) {
  const store = useStore()
  const { user, logger, colorPrimary } = store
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
      const subtopics = await SubtopicsHelper.loadSubtopics(database, id, course, topicId)
      const due = (ofTopic?: string) =>
        language ? database.getRepetitionCount(id, language.getLanguage(), language.getTitle(), ofTopic) : 0
      return {
        subtopics,
        dueWordsAllTopics: await due(),
        dueWords: await due(topic || undefined),
        lacksWords: !!target && (await database.lacksWords(target)),
      }
    } finally {
      setSubtopicsClickable(true)
    }
  }
  async function findNext({ subtopics }: { subtopics: CourseSubtopic[] }) {
    if (subtopics.length === 0) return undefined
    return TopicsHelper.getNextWordsForTraining(subtopics, user.getId(), course, logger, true, topicId)
  }
  const { list: loaded, isLoading, next } = useOverview(activeUserCourse, load, findNext)
  const { subtopics = [], dueWords = 0, dueWordsAllTopics = 0 } = loaded ?? {}

  const current = subtopic ? subtopics.findIndex(({ id }) => id === subtopic.id) : -1
  useEffect(() => {
    // The row before it stays in sight.
    if (!isLoading && current > 1) list.current?.scrollToIndex({ index: current - 1 })
  }, [isLoading, current])

  if (isLoading) return <Loading loadingText={t('LOADING_COURSE__PROGRESS')} />
  if (language && loaded?.lacksWords) return <UnfinishedDownload course={language} />

  const { start, train, openSubtopic } = waysIntoTraining({
    ...{
      store,
      navigation,
      course: activeUserCourse ?? undefined,
      topic,
      topicId,
      isLinear,
      subtopics,
      dueWords,
      dueWordsAllTopics,
      next,
    },
    onLeave: () => setSubtopicsClickable(false),
  })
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
            onPress={openSubtopic}
          />
        )}
      />
      <StartArea
        text={t(repeats ? 'BUTTON__REPEAT_WORDS' : 'TRAINING_DESCRIPTION__BUTTON_START_TRAINING')}
        dueWords={repeats ? dueWords : 0}
        onStart={() => void start()}
        onSettings={() =>
          navigation.navigate('SettingsPopupBottom', {
            startTraining: () => void train(),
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
  return (
    <OverviewRow
      name={localized(subtopic.name)}
      fill={Math.round(((subtopic.progress || 0) / (subtopic.maxProgress || 1)) * 100)}
      color={colorPrimary}
      picture={picture}
      isLocked={subtopic.locked}
      isDimmed={subtopic.locked}
      isFirst={isFirst}
      disabled={!clickable}
      onPress={() => onPress(subtopic)}
    >
      <SubtopicContent subtopic={subtopic} />
    </OverviewRow>
  )
}

const styles = StyleSheet.create({ list: { paddingBottom: START_AREA_HEIGHT } })
