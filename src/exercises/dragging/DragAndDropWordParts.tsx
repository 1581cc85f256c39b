import { useRef } from 'react'
import { Animated, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { directionOf } from '../cards/cutSentence'
import { Directed } from '../cards/Directed'
import { ExerciseCard } from '../cards/ExerciseCard'
import type { ExerciseProps, HintProps } from '../cards/ExerciseContract'
import { useExerciseCard } from '../cards/useExerciseCard'
import { usePop } from '../cards/usePop'
import { QuestionText } from '../choosing/QuestionText'
import { DraggableWordPart } from './DraggableWordPart'
import { DragHint, type DragHintControls } from './DragHint'
import { useWordPuzzle } from './useWordPuzzle'
import { joinParts } from './wordParts'

interface Props extends ExerciseProps, HintProps {
  /** What stands above the parts: the translation or the word itself. */
  mode: 'translated' | 'origin'
  /** The course's, by its long name. */
  targetLanguage: string
}

/** A word or a short phrase to put together from its parts. */
export function DragAndDropWordParts(exercise: Props) {
  const { word, mode, colorPrimary } = exercise
  const hint = useRef<DragHintControls>(null)
  const card = useExerciseCard(exercise, { turnsAfter: 1000, cardSwipedIn: () => hint.current?.introduce() })
  const transliteration = exercise.useJapaneseTransliterations && word.getWordTransliteration()
  const text = transliteration || word.getWord()
  const { puzzle, tiles, place, help, showSolution } = useWordPuzzle({
    text,
    isTransliteration: !!transliteration,
    courseLanguage: exercise.targetLanguage,
    logger: exercise.logger,
    onSolved: (revealed) => card.correctAnswerGiven(revealed),
    onHelp: card.wrongAnswerGiven,
  })
  const { parts, order, placed } = puzzle
  const answer = joinParts(puzzle, placed)
  const scale = usePop(placed)
  const direction = directionOf(text)
  const translation = word.getTranslation()
  const isMeaning = mode === 'translated' && !!translation && translation !== '-'

  return (
    <ExerciseCard
      card={card}
      size="nosponsor"
      front={
        <View style={styles.front}>
          <View style={styles.titleBlock}>
            <QuestionText
              text={isMeaning ? translation : text}
              isMeaning={isMeaning}
              size={IS_TABLET ? 48 : FONT_SIZES.LARGE_TITLE}
              word={word}
              noteSize={FONT_SIZES.LARGE}
            />
          </View>
          <View style={styles.target}>
            <Directed direction={direction}>
              <Animated.Text
                allowFontScaling={false}
                style={[
                  styles.answer,
                  { fontSize: answerSize(answer), transform: [{ scale }] },
                  placed === parts.length && { color: colorPrimary },
                ]}
              >
                {answer}
              </Animated.Text>
            </Directed>
            <Touchable aria-label={t('TITLE__INFO')} onPress={help} style={[styles.iconButton, styles.help]}>
              <Icon name="ios-help" size={5 * vh} color="#888" />
            </Touchable>
          </View>
          <View style={styles.tileBlock}>
            <Directed direction={direction} style={styles.tiles}>
              {order.map((part, position) => (
                <DraggableWordPart
                  // A tile stays where it is, also when it takes the place of one with the same text.
                  // biome-ignore lint/suspicious/noArrayIndexKey: see above
                  key={position}
                  ref={(tile) => {
                    tiles.current[position] = tile
                  }}
                  partId={part}
                  card={parts[part]}
                  dest={TARGET_CORNERS}
                  destDimensions={TARGET_SIZE}
                  dragnDropSuccess={place}
                  visible={part >= placed}
                  partMargin={3}
                  partsCount={parts.length}
                />
              ))}
            </Directed>
            <Touchable
              aria-label={t('BUTTON_EXERCISE__SHOW_ANSWER')}
              onPress={showSolution}
              style={[styles.iconButton, styles.eye]}
            >
              <Icon name="ios-eye" size={5 * vh} color={colorPrimary} />
            </Touchable>
            <DragHint
              ref={hint}
              id="DragAndDropWordParts"
              hints={exercise.hints}
              saveHintToDB={exercise.saveHintToDB}
              style={styles.hint}
            />
          </View>
        </View>
      }
    />
  )
}

const { SafeAreaWithHeader, topAreaHeight } = ScreenMetrics
const { COLORS, FONT_FAMILIES, FONT_SIZES, HORIZONTAL_PADDING, WINDOW_WIDTH } = StyleConstants
const { vw, vh } = SafeAreaWithHeader
const IS_TABLET = vw >= 7.68

const TARGET_TOP = (400 / 9) * vh
/** Where the target is drawn on the screen, as [[top, left]]. */
const TARGET_CORNERS = [[TARGET_TOP + topAreaHeight, HORIZONTAL_PADDING]] as const
const TARGET_SIZE = { width: 100 * vw - 2 * HORIZONTAL_PADDING, height: (100 / 9) * vh }

const LONG = WINDOW_WIDTH <= 320 ? 20 : WINDOW_WIDTH <= 450 ? 25 : 30
const answerSize = (answer: string) => (IS_TABLET ? 5 * vh : answer.length > LONG ? 16 : 24)

const ICON_BUTTON = { width: 14 * vw, height: 7 * vh }

const styles = StyleSheet.create({
  front: { flex: 1, alignSelf: 'stretch' },
  titleBlock: { height: TARGET_TOP - HORIZONTAL_PADDING, alignItems: 'center' },
  target: {
    height: TARGET_SIZE.height,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: ICON_BUTTON.width,
    backgroundColor: '#fbfbfb',
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: COLORS.LIGHT_GREY_2,
  },
  answer: { textAlign: 'center', fontFamily: FONT_FAMILIES.NORMAL, color: COLORS.GRAY_700 },
  iconButton: { ...ICON_BUTTON, position: 'absolute', start: 0, alignItems: 'center', justifyContent: 'center' },
  help: { alignSelf: 'center' },
  tileBlock: { flex: 1 },
  tiles: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'center',
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingBottom: ICON_BUTTON.height,
  },
  eye: { bottom: 0 },
  hint: { top: 10 * vh, alignSelf: 'center', width: 64, height: 40 },
})
