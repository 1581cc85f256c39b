import type { ReactNode } from 'react'
import { Image, type ImageSourcePropType, ScrollView, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { WordModel } from '#/core/records/WordModel'
import type { ScreenParameters, ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { ProgressBar } from '#/ui/progress/ProgressBar'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { untranslated } from '#/ui/untranslated'
import { useBackKey } from '#/ui/useBackKey'
import type { CourseSubtopic } from './topics/subtopic'

type Parameters = ScreenParameters['IntroTraining']

const PHASE_OF_FULL_BAR = 10

interface Group {
  subtopic?: CourseSubtopic
  words: readonly WordModel[]
}

/** The round's words under the subtopics that hold them. A course of the learner's own words has none. */
export function sortRepetitionWords({ words, subtopics }: Pick<Parameters, 'words' | 'subtopics'>): Group[] {
  if (subtopics.length === 0) return [{ words }]
  const groups: Group[] = []
  let count = 0
  for (const subtopic of subtopics) {
    const own = words.filter((word) => subtopic.words?.includes(`${word.getId()}`))
    if (own.length > 0) groups.push({ subtopic, words: own })
    count += own.length
    if (count >= words.length) break
  }
  return groups
}

/** Tells what the coming round holds. */
export function IntroTraining({ route }: ScreenProps<'IntroTraining'>) {
  const { stage, startTraining, dontStartTraining } = route.params
  const colorPrimary = useStore((store) => store.colorPrimary)
  useBackKey(dontStartTraining)
  return (
    <View style={styles.screen}>
      <Header title={t('TITLE__INFO')} onCloseLeft={dontStartTraining} />
      <ScrollView contentContainerStyle={styles.content}>
        {stage === 'newWords' && <NewWords {...route.params} />}
        {stage === 'firstRepetition' && <FirstRepetition />}
        {stage === 'repetition' && <Repetition {...route.params} colorPrimary={colorPrimary} />}
      </ScrollView>
      <SafeAreaContainer>
        <ButtonPrimary text={t('BUTTON__LETS_GO_WITHOUT_EXCLAMATION_MARK')} buttonPressed={startTraining} />
      </SafeAreaContainer>
    </View>
  )
}

const Picture = ({ source }: { source: ImageSourcePropType }) => (
  <Image source={source} resizeMode="contain" style={styles.picture} />
)

const WordRow = ({ word, children }: { word: WordModel; children?: ReactNode }) => (
  <View ref={untranslated} style={styles.row}>
    <RegularText text={word.getWord()} style={styles.word} />
    {children}
  </View>
)

const NewWords = ({ words, subtopicName, isFirstTraining }: Parameters) => (
  <>
    <HeadingSmall text={t(isFirstTraining ? 'BUTTON__START_LEARNING' : 'BUTTON__NEW_WORDS')} style={styles.text} />
    <RegularText text={t('INFO__START_LEARNING_NEW_WORDS', { wordsCount: words.length })} style={styles.text} />
    <Picture source={AppConfig.MASCOT_MAP.introNewWords} />
    {!!subtopicName && <HeadingSmall text={subtopicName} style={styles.text} />}
    {words.map((word) => (
      <WordRow key={word.getId()} word={word} />
    ))}
  </>
)

/** No words follow: it has the whole screen for itself. */
const FirstRepetition = () => (
  <View style={styles.alone}>
    <HeadingSmall center text={t('TITLE__WORD_REPETITION')} style={styles.text} />
    <RegularText center text={t('INFO__WORDS_WILL_BE_REPEATED')} style={styles.text} />
    <Picture source={AppConfig.MASCOT_MAP.introWordRepetition} />
    <RegularText center text={t('INFO__WE_BELIEVE_IN_WORD_REPETITION')} style={styles.text} />
  </View>
)

const Repetition = ({ colorPrimary, ...round }: Parameters & { colorPrimary: string }) => (
  <>
    <HeadingSmall text={t('TITLE__WORD_REPETITION')} style={styles.text} />
    <RegularText text={t('INFO_WORDS_YOU_WILL_REPEAT')} style={styles.text} />
    {sortRepetitionWords(round).map(({ subtopic, words }) => (
      <View key={subtopic?.id ?? ''} style={styles.group}>
        {subtopic && <HeadingSmall text={localized(subtopic.name)} style={styles.text} />}
        {words.map((word) => (
          <WordRow key={word.getId()} word={word}>
            <View style={styles.bar}>
              <ProgressBar fill={word.getPhase() / PHASE_OF_FULL_BAR} color={colorPrimary} />
            </View>
          </WordRow>
        ))}
      </View>
    ))}
  </>
)

const { COLORS, HORIZONTAL_PADDING, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const PICTURE_WIDTH = 70 * ScreenMetrics.SafeAreaWithHeader.vw - 2 * HORIZONTAL_PADDING

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { flexGrow: 1, paddingVertical: PADDING_MEDIUM },
  alone: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  text: { marginHorizontal: HORIZONTAL_PADDING, marginBottom: PADDING_SMALL },
  picture: {
    width: PICTURE_WIDTH,
    height: (PICTURE_WIDTH * 9) / 16,
    alignSelf: 'center',
    marginVertical: PADDING_MEDIUM,
  },
  group: { marginTop: PADDING_SMALL, marginBottom: PADDING_LARGE },
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginBottom: 1,
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingVertical: PADDING_SMALL,
    backgroundColor: COLORS.WHITE,
  },
  word: { flexShrink: 1, marginVertical: 0 },
  bar: { width: 30 * ScreenMetrics.SafeAreaWithHeader.vw, marginStart: PADDING_MEDIUM },
})
