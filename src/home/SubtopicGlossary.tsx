import { type ReactNode, useCallback, useRef, useState } from 'react'
import { Image, Pressable, SectionList, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import { AppConfig } from '#/core/AppConfig'
import { LanguageTables } from '#/core/LanguageTables'
import type { WordModel } from '#/core/records/WordModel'
import type { ScreenProps } from '#/core/routes'
import type { AppState } from '#/core/state/stateContainer'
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
import { ProgressBar } from '#/ui/progress/ProgressBar'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { BottomFade, START_AREA_HEIGHT, StartArea } from './StartArea'
import { showDownloadUnfinished } from './startPopups'
import { SECTION_HEADER_HEIGHT, useSectionList } from './useSectionList'
import { useTopicWords } from './useTopicWords'
import { WordCard } from './WordCard'
import { CheckBox, WordRow } from './WordRow'
import {
  isClosed,
  isPicked,
  noChoice,
  sectionBox,
  toggleSection,
  toggleWord,
  type WordSection,
  wordsOfChoice,
} from './wordChoice'

/** The words of a topic with the learner's progress. They can be trained, switched off and on again. */
export function SubtopicGlossary({ navigation, route }: ScreenProps<'SubtopicGlossary'>) {
  const { subtopic, allSubtopics } = route.params
  const { colorPrimary } = useStore()
  const course = useSelector((state: AppState) => state.userCourses.activeUserCourse)
  const language = course?.userLanguage
  const hasSubtopics = !!course?.targetLanguage?.getSubtopics()
  const isManual = hasSubtopics && !!course?.targetLanguage?.getManualWordsSelection()
  const trainsSubtopic = hasSubtopics && !isManual

  const { sections, isLoading, setActivation } = useTopicWords(allSubtopics)
  const [choice, setChoice] = useState(noChoice)
  const [showHint, setShowHint] = useState(true)
  const [showTranslations, setShowTranslations] = useState(false)
  const [details, setDetails] = useState<WordModel>()
  const { list, getItemLayout, scrollAgain } = useSectionList(sections, subtopic.id, !isLoading && !details)

  function choose(next: typeof choice, isSectionTap: boolean) {
    const [before, after] = [wordsOfChoice(choice).length, wordsOfChoice(next).length]
    setChoice(next)
    const { NEW_WORDS_SOFT_LIMIT: softLimit, NEW_WORDS_HARD_LIMIT: hardLimit } = AppConfig
    const isMany = isSectionTap ? after >= softLimit : after === softLimit && after > before
    if (next.kind !== 'training' || !isMany) return
    navigation.navigate('NavigateablePopupBottom', {
      header: t('TITLE__SOFT_LIMIT_REACHED'),
      infoText: t('INFO__SOFT_LIMIT_REACHED', { softLimit, hardLimit }),
      primaryButtonText: t('GLOBAL__OK'),
    })
  }
  const latest = useRef({ choice, sections, choose })
  latest.current = { choice, sections, choose }
  const checkboxClicked = useCallback((word: WordModel) => {
    const { choice, sections, choose } = latest.current
    const section = sections.find(({ data }) => data.includes(word))
    if (section) choose(toggleWord(choice, section, word), false)
  }, [])
  const wordClicked = useCallback(
    async (word: WordModel) => {
      if (await SubtopicsHelper.checkContentFullyDownloaded([word])) setDetails(word)
      else showDownloadUnfinished(navigation)
    },
    [navigation],
  )

  async function goToTraining() {
    const selectedWords = wordsOfChoice(choice)
    const own = sections.find(({ id }) => id === subtopic.id)?.data ?? []
    if (!(await SubtopicsHelper.checkContentFullyDownloaded(selectedWords.length > 0 ? selectedWords : own)))
      return showDownloadUnfinished(navigation)
    setChoice(noChoice)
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
    if (await setActivation(wordsOfChoice(choice), isDeactivated, startsAnew)) setChoice(noChoice)
    scrollAgain()
  }
  const askHowToReactivate = () =>
    navigation.navigate('NavigateablePopupBottom', {
      header: t('GLOBAL__LEARNING_PROGRESS'),
      infoTextNoPicture: t('TEXT__LEARNING_PROGRESS_REACTIVATE_WORDS'),
      primaryColoredButton: 2,
      primaryButtonText: t('BUTTON__START_FROM_BEGINNING'),
      primaryButtonAfterClose: () => switchWords(false, true),
      secondaryButtonText: t('BUTTON__START_WHERE_LEFT_OFF'),
      secondaryButtonStyle: 'secondary',
      secondaryButtonAfterClose: () => switchWords(false),
    })

  if (isLoading) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
  const isTranslated = sections.every(({ data }) => data.every((word) => word.getTranslation()))
  const courseCode = LanguageTables.LLONGTOL[language?.getLanguage() ?? ''] ?? ''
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
        <WordCard
          word={details}
          language={language}
          onClose={(scrolls) => {
            if (scrolls) scrollAgain()
            setDetails(undefined)
          }}
        />
      ) : (
        <>
          <SectionList
            ref={list}
            sections={sections}
            keyExtractor={(word) => String(word.getId())}
            stickySectionHeadersEnabled={false}
            contentContainerStyle={{ paddingBottom: START_AREA_HEIGHT }}
            getItemLayout={getItemLayout}
            renderSectionHeader={({ section }) => {
              const box = isManual && sectionBox(choice, section)
              return (
                <SectionHeader section={section} showProgress={section.progress > 1 || !isManual}>
                  {box && (
                    <CheckBox
                      state={box}
                      label={section.title}
                      onPress={() => choose(toggleSection(choice, section), true)}
                    />
                  )}
                </SectionHeader>
              )
            }}
            renderItem={({ item }) => (
              <WordRow
                word={item}
                showTranslations={showTranslations}
                box={
                  isManual ? (isClosed(choice, item) ? 'closed' : isPicked(choice, item) ? 'all' : 'none') : undefined
                }
                colorPrimary={colorPrimary}
                onBox={checkboxClicked}
                onPress={wordClicked}
              />
            )}
          />
          {choice.kind === 'training' || trainsSubtopic ? (
            <StartArea
              text={t('TRAINING_DESCRIPTION__BUTTON_START_TRAINING')}
              onStart={() => void goToTraining()}
              onSettings={() =>
                navigation.navigate('SettingsPopupBottom', { startTraining: () => void goToTraining() })
              }
            />
          ) : choice.kind ? (
            <SwitchArea
              isOff={choice.kind === 'reactivate'}
              onPress={() => (choice.kind === 'reactivate' ? askHowToReactivate() : void switchWords(true))}
            />
          ) : (
            isManual && showHint && <Hint onPress={() => setShowHint(false)} />
          )}
        </>
      )}
    </View>
  )
}

interface SectionHeaderProps {
  section: WordSection
  showProgress: boolean
  children: ReactNode
}

function SectionHeader({ section, showProgress, children }: SectionHeaderProps) {
  const { colorPrimary } = useStore()
  const { title, progress, maxProgress } = section
  return (
    <View style={styles.header}>
      <View style={{ flex: 1 }}>
        <HeadingSmall text={title} />
        {showProgress && (
          <View style={styles.progress}>
            <Image source={STARS} resizeMode="contain" style={styles.stars} />
            <BoldText text={String(progress)} />
            <View style={styles.bar}>
              <ProgressBar fill={progress / maxProgress} color={colorPrimary} backgroundColor={COLORS.WHITE} />
            </View>
          </View>
        )}
      </View>
      {children}
    </View>
  )
}

/** Switches the picked words off or on. */
function SwitchArea({ isOff, onPress }: { isOff: boolean; onPress: () => void }) {
  const { colorPrimary } = useStore()
  return (
    <BottomFade>
      <View style={{ flex: 1 }}>
        <ButtonPrimary
          text={t(isOff ? 'BUTTON__REACTIVATE_WORDS' : 'BUTTON__DEACTIVATE_WORDS')}
          colorPrimary={colorPrimary}
          buttonPressed={onPress}
        />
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

const STARS = require('../../assets/img/category_stars.png')
const { COLORS, HORIZONTAL_PADDING, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  header: {
    height: SECTION_HEADER_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: HORIZONTAL_PADDING,
    backgroundColor: COLORS.LIGHT_GREY_1,
  },
  progress: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 4 },
  stars: { width: 25, height: 20 },
  bar: { flex: 1 },
  hint: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: PADDING_SMALL, minHeight: 54 },
  hintIcon: { fontSize: 24, color: COLORS.DARK_GREY_2 },
})
