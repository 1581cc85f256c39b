import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { ScreenParameters, ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { Header } from '#/ui/layout/Header'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { ScoreGauge } from '#/ui/progress/ScoreGauge'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'
import { useBackKey } from '#/ui/useBackKey'

type Parameters = ScreenParameters['TrainingResult']

/** What the round has done for the learner's words. */
function wordsLine(round: Parameters): string {
  const { wordsCount, isRepetition, numSelectedWords, totalWordsCount } = round
  if (numSelectedWords && totalWordsCount && totalWordsCount <= numSelectedWords)
    return t('INFO__LEARNED_X_OF_Y_WORDS', { wordCount: totalWordsCount, totalCount: numSelectedWords })
  if (isRepetition) return t('INFO__REPEATED_WORDS', { wordCount: wordsCount })
  return t('INFO__NEW_WORDS', { wordCount: wordsCount / 2 })
}

/** The texts and the picture after a lesson; none after a round of words. */
function lessonEnd({ isAudio, isArticle, isVideo }: Parameters) {
  const { resultAudioScreen, resultArticleScreen, resultVideoScreen } = AppConfig.MASCOT_MAP
  if (isAudio)
    return {
      line: t('INFO__AUDIOS_LISTENED_TO', { count: 1 }),
      picture: resultAudioScreen,
      praise: t('TEXT__AFTER_AUDIO'),
    }
  if (isArticle)
    return {
      line: t('INFO__ARTICLES_READ', { count: 1 }),
      picture: resultArticleScreen,
      praise: t('TEXT__AFTER_ARTICLE'),
    }
  if (isVideo)
    return { line: t('INFO__VIDEOS_WATCHED', { count: 1 }), picture: resultVideoScreen, praise: t('TEXT__AFTER_VIDEO') }
}

/** Closes a round, and offers the next one. */
export function TrainingResult({ route: { params } }: ScreenProps<'TrainingResult'>) {
  const { wordsCount, correctAnswers, continueSession, endSession, returnToMultimediaSubtopic } = params
  const colorPrimary = useStore((store) => store.colorPrimary)
  const lesson = lessonEnd(params)
  useBackKey(returnToMultimediaSubtopic ?? endSession)
  return (
    <View style={styles.screen}>
      {returnToMultimediaSubtopic ? (
        <Header title=" " onBack={returnToMultimediaSubtopic} />
      ) : (
        <View style={styles.strip} />
      )}
      <ScrollView contentContainerStyle={styles.content}>
        <Heading center text={t('TITLE__LEARNING_RESULT')} />
        <BoldText text={lesson?.line ?? wordsLine(params)} style={styles.centered} />
        {lesson ? (
          <Image source={lesson.picture} resizeMode="contain" style={styles.picture} />
        ) : (
          <ScoreGauge fill={(correctAnswers / wordsCount) * 100} label={`+${correctAnswers}`} color={colorPrimary} />
        )}
        <RegularText center text={lesson?.praise ?? t('TEXT__AFTER_TRAINING')} style={styles.grey} />
      </ScrollView>
      <SafeAreaContainer>
        <ButtonPrimary text={t('ALERT_TRAINING__QUESTIONING_CONTINUE')} buttonPressed={continueSession} />
        <PlaceholderVertical height={8} />
        <ButtonSecondary wraps text={t('BUTTON__FINISH_TRAINING')} buttonPressed={endSession} />
      </SafeAreaContainer>
    </View>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants
const PICTURE = 40 * ScreenMetrics.SafeAreaWithHeader.vw

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  strip: { height: ScreenMetrics.statusBarHeight, backgroundColor: COLORS.WHITE },
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: PADDING_MEDIUM, padding: PADDING_LARGE },
  centered: { textAlign: 'center' },
  picture: { width: PICTURE, height: PICTURE },
  grey: { color: COLORS.DARK_GREY_2 },
})
