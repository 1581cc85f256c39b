import { ScrollView, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'

/** The questions that the organisers have answered in the form of their challenge. */
export function ChallengesFAQs({ navigation, route }: ScreenProps<'ChallengesFAQs'>) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const questions = (route.params.registration ?? []).flatMap(({ type, infoArray }) =>
    type === 'faqs' ? (infoArray ?? []) : [],
  )
  return (
    <View style={styles.screen}>
      <Header
        title={t('CHALLENGE__FAQS_CONDITIONS')}
        backgroundColor={colorPrimary}
        onBack={() => goBackFrom({ navigation, route })}
      />
      <ScrollView contentContainerStyle={styles.content}>
        {questions.map(({ heading, text }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the list doesn't change
          <View key={index}>
            <HeadingSmall text={localized(heading)} />
            <RegularText text={localized(text)} />
          </View>
        ))}
      </ScrollView>
    </View>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { gap: PADDING_LARGE, padding: PADDING_MEDIUM },
})
