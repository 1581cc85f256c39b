import { useEffect } from 'react'
import { FlatList, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import { ERROR_IDS } from '#/core/errorIds'
import type { SubtopicModel } from '#/core/records/SubtopicModel'
import { loadUserSettings } from '#/core/state/actions'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { TrainingOrigins } from '#/training/TrainingSessionParams'
import { Stars } from '#/training/topics/contents'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ColorHelper } from '#/ui/ColorHelper'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { OverviewRow } from './OverviewRow'
import { START_AREA_HEIGHT, StartArea } from './StartArea'
import { showNoOwnWordsDue } from './startPopups'
import { type HomeNavigation, useOverview } from './useOverview'

/** The words that the learner has collected, in packages. */
export function PersonalCourseOverviewComponent({ navigation }: { navigation: HomeNavigation }) {
  const store = useStore()
  const { user, logger, sponsor, colorPrimary, stateContainer } = store
  const language = useSelector((state: AppState) => state.userCourses.activeUserCourse?.userLanguage)
  const course = [user.getId(), language?.getLanguage() ?? '', language?.getTitle() ?? ''] as const

  const load = async () => [
    ...(await new LocalDatabaseService(logger).getSubtopicProgressFromWords(...course)).values(),
  ]
  async function checkForWordsDue() {
    try {
      return (await new LocalDatabaseService(logger).getWordsForPractice(...course, false, '', '')).noWordsDue
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.START_COURSE_FAILED_CHECKING_DUEWORDS)
      return false
    }
  }
  const { list, isLoading, next } = useOverview(language, load, checkForWordsDue)
  useEffect(() => {
    stateContainer.dispatch(loadUserSettings(user))
  }, [stateContainer, user])
  if (isLoading) return <Loading loadingText={t('LOADING_COURSE__PROGRESS')} />
  if (list?.length === 0) return <NoWords onPress={() => navigation.navigate('DictionaryStack')} />

  const train = () =>
    navigation.navigate('TrainingSessionManager', {
      language,
      parent: TrainingOrigins.SUBTOPICS_OVERVIEW,
      personalCourse: true,
    })
  const goToTraining = async () => ((await next.current) ? showNoOwnWordsDue(navigation, store, train) : train())
  return (
    <View style={{ flex: 1 }}>
      <FlatList
        data={list}
        keyExtractor={(_, index) => `id${index}`}
        contentContainerStyle={styles.list}
        renderItem={({ item, index }) => (
          <Subunit
            subtopic={item}
            isFirst={index === 0}
            color={ColorHelper.lightenDarkenColor(sponsor.getPrimaryColor() || colorPrimary, -35)}
            onPress={() =>
              navigation.navigate('SubtopicDetailsPersonalCourse', { subtopicPosition: index + 1, subtopic: item })
            }
          />
        )}
      />
      <StartArea
        text={t('TRAINING_DESCRIPTION__BUTTON_START_TRAINING')}
        onStart={() => void goToTraining()}
        onSettings={() => navigation.navigate('SettingsPopupBottom', { startTraining: () => void goToTraining() })}
      />
    </View>
  )
}

/** Shown when the learner has removed all words again. */
function NoWords({ onPress }: { onPress: () => void }) {
  return (
    <FlexContainerWithPadding center>
      <RegularText center text={t('TEXT_DICTIONARY_EXPL__ADD_WORDS')} />
      <PlaceholderVertical height={StyleConstants.PADDING_MEDIUM} />
      <ButtonPrimary text={t('BUTTON_TITLE__DICTIONARY')} buttonPressed={onPress} />
    </FlexContainerWithPadding>
  )
}

interface SubunitProps {
  subtopic: SubtopicModel
  isFirst: boolean
  color: string
  onPress: () => void
}

function Subunit({ subtopic, ...look }: SubunitProps) {
  const [skill, maxSkill] = [subtopic.getSkill(), subtopic.getMaxSkill()]
  return (
    <OverviewRow
      {...look}
      name={subtopic.getName()}
      fill={Math.round((skill / (maxSkill || 1)) * 100)}
      picture=""
      isFaint={skill === 0}
    >
      <Stars progress={skill} maxProgress={maxSkill} />
    </OverviewRow>
  )
}

const styles = StyleSheet.create({ list: { paddingBottom: START_AREA_HEIGHT } })
