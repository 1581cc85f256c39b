import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { LanguageTables } from '#/core/LanguageTables'
import type { SubtopicExercise } from '#/core/records/lessons'
import { useStore } from '#/core/useStore'
import { directionOf } from '#/exercises/cards/cutSentence'
import { Directed } from '#/exercises/cards/Directed'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'

interface Props {
  lesson: SubtopicExercise
  /** The course's, by its long name. */
  language: string
  /** The address of its picture. */
  picture?: string
  onStart: () => void
  onBack: () => void
}

/** What a lesson of exercises is about, in the course's language. */
export function LessonIntro({ lesson, language, picture, onStart, onBack }: Props) {
  const { colorPrimary, sponsor } = useStore()
  const code = LanguageTables.LLONGTOL[language] ?? 'default'
  const title = localized(lesson.title, code)
  return (
    <View style={styles.screen}>
      <Header title={t('TITLE__TOUR')} onBack={onBack} colorPrimary={colorPrimary} sponsorRight={sponsor} />
      <ScrollView contentContainerStyle={styles.content}>
        <Directed direction={directionOf(title)} style={styles.texts}>
          <Heading text={title} />
          <RegularText text={localized(lesson.description, code)} />
        </Directed>
        {!!picture && <Image source={{ uri: picture }} resizeMode="cover" style={styles.picture} />}
      </ScrollView>
      <SafeAreaContainer>
        <ButtonPrimary text={t('MESSAGE_MATCH__LETS_GO')} buttonPressed={onStart} />
      </SafeAreaContainer>
    </View>
  )
}

const { BORDER_RADIUS_SMALL, COLORS, HORIZONTAL_PADDING, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { gap: PADDING_MEDIUM, padding: HORIZONTAL_PADDING },
  texts: { gap: PADDING_MEDIUM },
  picture: { width: '100%', height: 80 * ScreenMetrics.SafeArea.vw, borderRadius: BORDER_RADIUS_SMALL },
})
