import { FlatList, Image, StyleSheet, View } from 'react-native'
import { capitalised } from '#/basics/capitalised'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Stars } from '#/training/topics/contents'
import { AD_SPACES } from '#/ui/courses/adSpaces'
import { Header } from '#/ui/layout/Header'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { Progress } from '#/ui/progress/Progress'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { FixedText } from '#/ui/texts/FixedText'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'
import { untranslated } from '#/ui/untranslated'

const MOST_POINTS = 10

/** The words of a package of the learner's own course, each with its points. */
export function SubtopicDetails({ navigation, route }: ScreenProps<'SubtopicDetails'>) {
  const { subtopic, subtopicPosition: level } = route.params
  const { user, sponsor, colorPrimary } = useStore()
  const words = subtopic.getWords()
  return (
    <View style={styles.screen}>
      <Header
        title={t('WORD_PROGRESS_TITEL__LEVEL_X', { level })}
        onBack={() => goBackFrom({ navigation, route })}
        colorPrimary={colorPrimary}
        sponsorRight={sponsor}
        adSpace={AD_SPACES.TRAINING}
        transparentLogo
      />
      <FlatList
        data={words}
        initialNumToRender={50}
        keyExtractor={(_, index) => `id${index}`}
        ListHeaderComponent={
          <>
            <View style={styles.summary}>
              <Heading center text={subtopic.getName()} />
              <View style={styles.row}>
                <TrikotComponent
                  character={user.getCharacter()}
                  size="Large"
                  resizeMode="contain"
                  userSponsorId={sponsor.getSponsorID()}
                  style={styles.avatar}
                />
                <View>
                  <View style={styles.row}>
                    <Stars progress={subtopic.getSkill()} maxProgress={subtopic.getMaxSkill()} />
                  </View>
                  <RegularText text={capitalised(t('GLOBAL__LEARNING_PROGRESS'))} />
                </View>
              </View>
            </View>
            <View style={styles.band}>
              <BoldText text={t('WORD_PROGRESS__LIST_TITLE', { level, wordsCount: words.length })} />
            </View>
          </>
        }
        renderItem={({ item, index }) => {
          const points = item.getPhase() - 1
          const score = `${points}/${MOST_POINTS}`
          return (
            <View style={[styles.word, index % 2 === 1 && { backgroundColor: COLORS.LIGHT_GREY_2 }]}>
              <FixedText ref={untranslated} style={styles.name}>
                {item.getWord()}
              </FixedText>
              <View style={[styles.row, { flex: 1 }]}>
                <Progress
                  width={BAR}
                  height={15}
                  max={MOST_POINTS}
                  progress1={points}
                  progress2={points}
                  colorPrimary={colorPrimary}
                  backgroundColor={COLORS.LIGHT_GREY_3}
                  roundEdge
                />
                <FixedText style={styles.score}>{score}</FixedText>
                <Image
                  source={require('../../assets/img/category_stars.png')}
                  resizeMode="contain"
                  style={styles.star}
                />
              </View>
            </View>
          )
        }}
      />
    </View>
  )
}

const { COLORS, FONT_FAMILIES, HORIZONTAL_PADDING, PADDING_MEDIUM } = StyleConstants
const BAR = 30 * ScreenMetrics.SafeArea.vw - 2 * HORIZONTAL_PADDING

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  summary: { alignItems: 'center', gap: PADDING_MEDIUM, padding: HORIZONTAL_PADDING },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  avatar: { width: 100, height: 120 },
  band: {
    height: 50,
    justifyContent: 'center',
    paddingHorizontal: HORIZONTAL_PADDING,
    backgroundColor: COLORS.LIGHT_GREY_1,
  },
  word: { height: 60, flexDirection: 'row', alignItems: 'center' },
  name: { flex: 1, textAlign: 'center', fontFamily: FONT_FAMILIES.NORMAL, fontSize: 16, color: COLORS.DARK_GREY_3 },
  score: { fontFamily: FONT_FAMILIES.NORMAL, color: COLORS.DARK_GREY_2 },
  star: { width: 20, height: 16 },
})
