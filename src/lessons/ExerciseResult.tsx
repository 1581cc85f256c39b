import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { Loading } from '#/ui/progress/Loading'
import { ScoreGauge } from '#/ui/progress/ScoreGauge'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { ReplaceTextHelper } from '#/ui/texts/ReplaceTextHelper'
import { useBackKey } from '#/ui/useBackKey'

/** A finished round of an exercise lesson, in right answers. */
export interface ExerciseRound {
  /** The best round before it. */
  previousResult: number
  scoreImprovement: number
  newResult: number
  maxPoints: number
}

/** What is said about a round: the title, and what follows it. */
function resultTexts({ previousResult, newResult, maxPoints }: ExerciseRound) {
  const scores = (score1: number) => ({ score1, score2: maxPoints })
  if (previousResult === 0)
    return { title: t('EXERCISE_OUTRO_RESULT_H1_1', scores(newResult)), info: t('EXERCISE_OUTRO_RESULT_H3_1') }
  if (newResult <= previousResult)
    return {
      title: t('EXERCISE_OUTRO_RESULT_H1_1', scores(previousResult)),
      subtitle: t('EXERCISE_OUTRO_RESULT_H2_1', scores(newResult)),
      info: t('EXERCISE_OUTRO_RESULT_H3_2'),
    }
  return {
    title: t('EXERCISE_OUTRO_RESULT_H1_2', scores(newResult)),
    subtitle: t('EXERCISE_OUTRO_RESULT_H2_2', scores(previousResult)),
    info: t('EXERCISE_OUTRO_RESULT_H3_3'),
  }
}

export function ExerciseResult({ route }: ScreenProps<'ExerciseResult'>) {
  const { redoExercise, finishExercise, ...round } = route.params
  const { previousResult, scoreImprovement, newResult, maxPoints } = round
  const colorPrimary = useStore((store) => store.colorPrimary)
  const [loading, setLoading] = useState(false)
  const finish = () => {
    setLoading(true)
    finishExercise()
  }
  useBackKey(finish)
  if (loading) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />

  const label = `${previousResult || ''}${scoreImprovement ? `+${scoreImprovement}` : ''}`
  const { title, subtitle, info } = resultTexts(round)
  return (
    <View style={styles.screen}>
      <ScrollView contentContainerStyle={styles.content}>
        <Heading center text={t('EXERCISE_OUTRO_H1')} />
        {ReplaceTextHelper.setBoldPart(t('EXERCISE_OUTRO_H2', { score1: newResult, score2: maxPoints }), true)}
        <ScoreGauge fill={maxPoints ? (newResult / maxPoints) * 100 : 0} label={label} color={colorPrimary} />
        <HeadingSmall center text={title} style={{ color: colorPrimary }} />
        {!!subtitle && <RegularText center text={subtitle} />}
        <RegularText center text={info} style={{ color: COLORS.DARK_GREY_1 }} />
      </ScrollView>
      <SafeAreaContainer>
        <ButtonPrimary text={t('BUTTON_CHALLENGE__TRY_AGAIN')} buttonPressed={redoExercise} />
        <PlaceholderVertical height={StyleConstants.PADDING_SMALL} />
        <ButtonSecondary text={t('EXERCISE_OUTRO_BUTTON_SECONDARY')} buttonPressed={finish} />
      </SafeAreaContainer>
    </View>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: PADDING_MEDIUM, padding: PADDING_LARGE },
})
