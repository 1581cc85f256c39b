import { useCallback, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { capitalised } from '#/basics/capitalised'
import { LanguageTables } from '#/core/LanguageTables'
import type { WordModel } from '#/core/records/WordModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { getCurrentLocale, t } from '#/texts/texts'
import { TrainingOrigins } from '#/training/TrainingSessionParams'
import { SubtopicsHelper } from '#/training/topics/SubtopicsHelper'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { flagOfLanguage } from '#/ui/courses/flagOfLanguage'
import { Header } from '#/ui/layout/Header'
import { Ionicon } from '#/ui/pictures/Ionicon'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { useNewView } from '#/ui/secondTap'
import { RegularText } from '#/ui/texts/RegularText'
import { useBackKey } from '#/ui/useBackKey'
import { useNoSwipe } from '#/ui/useNoSwipe'
import { BottomFade, StartArea } from './StartArea'
import { showDownloadUnfinished } from './startPopups'
import type { HomeNavigation } from './useOverview'
import { useSectionList } from './useSectionList'
import { useTopicWords } from './useTopicWords'
import { useWordChoice } from './useWordChoice'
import { WordCard } from './WordCard'
import { WordList } from './WordList'
import { wordsOfChoice } from './wordChoice'

/** The words of a topic with the learner's progress. They can be trained, switched off and on again. */
export function SubtopicGlossary({ navigation, route }: ScreenProps<'SubtopicGlossary'>) {
  const { course, subtopic, allSubtopics } = route.params
  const { colorPrimary, logger } = useStore()
  const { userLanguage: language, targetLanguage } = course
  const hasSubtopics = !!targetLanguage.getSubtopics()
  const isManual = hasSubtopics && !!targetLanguage.getManualWordsSelection()
  const trainsSubtopic = hasSubtopics && !isManual

  const { sections, isLoading, setActivation } = useTopicWords(language, allSubtopics)
  const { choice, clearChoice, pickWord, pickSection } = useWordChoice(navigation, sections)
  const [showHint, setShowHint] = useState(true)
  const [showTranslations, setShowTranslations] = useState(false)
  const [details, setDetails] = useState<WordModel>()
  useNewView(details)
  const { list, getItemLayout, scrollAgain } = useSectionList(sections, subtopic.id, !isLoading && !details)

  const isUnfinished = useCallback(
    (words: readonly WordModel[]) => SubtopicsHelper.isDownloadUnfinished(logger, language, words),
    [logger, language],
  )
  const openWord = useCallback(
    async (word: WordModel) => {
      if (await isUnfinished([word])) showDownloadUnfinished(navigation)
      else setDetails(word)
    },
    [navigation, isUnfinished],
  )
  async function goToTraining() {
    const selectedWords = wordsOfChoice(choice)
    const own = sections.find(({ id }) => id === subtopic.id)?.data ?? []
    if (await isUnfinished(selectedWords.length > 0 ? selectedWords : own)) return showDownloadUnfinished(navigation)
    clearChoice()
    navigation.navigate('TrainingSessionManager', {
      language,
      selectedWords,
      key: navigation.getState().key,
      subtopic: subtopic.name,
      jumpToSubtopic: trainsSubtopic,
      skipIntroScreen: selectedWords.length > 0 && !trainsSubtopic,
      parent: TrainingOrigins.SUBTOPIC_DETAILS,
    })
  }
  async function switchWords(isDeactivated: boolean, startsAnew = false) {
    if (await setActivation(wordsOfChoice(choice), isDeactivated, startsAnew)) clearChoice()
    scrollAgain()
  }

  function closeCard() {
    scrollAgain()
    setDetails(undefined)
  }
  useBackKey(details && closeCard)
  useNoSwipe(!!details)

  if (isLoading) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
  const isTranslated = sections.every(({ data }) => data.every((word) => word.getTranslation()))
  const courseCode = LanguageTables.LLONGTOL[language.getLanguage()] ?? ''
  return (
    <View style={styles.screen}>
      <Header
        title={t('TITLE__SUBTOPIC_DETAILS')}
        colorPrimary={colorPrimary}
        onBack={() => goBackFrom({ navigation, route })}
        flagSwitch={isTranslated ? [flagOfLanguage(getCurrentLocale()), flagOfLanguage(courseCode)] : []}
        flagSwitchShowsTranslation={showTranslations}
        flagSwitchClicked={() => setShowTranslations(!showTranslations)}
      />
      {details ? (
        <WordCard word={details} language={language} onClose={(byX) => (byX ? closeCard() : setDetails(undefined))} />
      ) : (
        <>
          <WordList
            ref={list}
            choice={isManual ? choice : undefined}
            {...{ sections, getItemLayout, showTranslations, pickWord, pickSection, openWord }}
          />
          {choice.kind === 'training' || trainsSubtopic ? (
            <StartArea
              text={t('TRAINING_DESCRIPTION__BUTTON_START_TRAINING')}
              onStart={() => void goToTraining()}
              onSettings={() =>
                navigation.navigate('SettingsPopupBottom', { startTraining: () => void goToTraining() })
              }
            />
          ) : choice.kind === 'deactivate' ? (
            <SwitchArea text={t('BUTTON__DEACTIVATE_WORDS')} onPress={() => void switchWords(true)} />
          ) : choice.kind === 'reactivate' ? (
            <SwitchArea
              text={t('BUTTON__REACTIVATE_WORDS')}
              onPress={() => askHowToReactivate(navigation, (startsAnew) => switchWords(false, startsAnew))}
            />
          ) : (
            isManual && showHint && <Hint onPress={() => setShowHint(false)} />
          )}
        </>
      )}
    </View>
  )
}

const askHowToReactivate = (navigation: HomeNavigation, reactivate: (startsAnew: boolean) => Promise<void>) =>
  navigation.navigate('NavigateablePopupBottom', {
    header: capitalised(t('GLOBAL__LEARNING_PROGRESS')),
    infoTextNoPicture: t('TEXT__LEARNING_PROGRESS_REACTIVATE_WORDS'),
    primaryColoredButton: 2,
    primaryButtonText: t('BUTTON__START_FROM_BEGINNING'),
    primaryButtonAfterClose: () => reactivate(true),
    secondaryButtonText: t('BUTTON__START_WHERE_LEFT_OFF'),
    secondaryButtonStyle: 'secondary',
    secondaryButtonAfterClose: () => reactivate(false),
  })

/** Switches the picked words off or on. */
function SwitchArea({ text, onPress }: { text: string; onPress: () => void }) {
  return (
    <BottomFade>
      <View style={{ flex: 1 }}>
        <ButtonPrimary text={text} buttonPressed={onPress} />
      </View>
    </BottomFade>
  )
}

/** Tells what the boxes are for. */
const Hint = ({ onPress }: { onPress: () => void }) => (
  <BottomFade>
    <Pressable role="button" onPress={onPress} style={styles.hint}>
      <Ionicon name="information-circle-outline" style={styles.hintIcon} />
      <RegularText text={t('INFO__SELECT_TO_ACTIVATE_DEACTIVATE')} style={{ flex: 1 }} />
    </Pressable>
  </BottomFade>
)

const { COLORS, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  hint: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: PADDING_SMALL, minHeight: 54 },
  hintIcon: { fontSize: 24, color: COLORS.DARK_GREY_2 },
})
