import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { AnimatableCard } from '#/exercises/cards/AnimatableCard'
import { directionOf } from '#/exercises/cards/cutSentence'
import { Directed } from '#/exercises/cards/Directed'
import { Transliteration } from '#/exercises/choosing/QuestionText'
import { DraggableWordPart } from '#/exercises/dragging/DraggableWordPart'
import { joinParts, makePuzzle, placePart } from '#/exercises/dragging/wordParts'
import { getAppPlace } from '#/ui/appPlace'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitText, fitWords, sized } from '#/ui/texts/fitWords'
import type { MatchExerciseContract } from './MatchExerciseContract'
import { textOfParts } from './matchExerciseTypes'
import { prepareWordParts } from './matchWordParts'
import { useSingleAnswer } from './useSingleAnswer'

interface Props extends MatchExerciseContract {
  /** What stands above the parts: the translation or the word itself. */
  mode: 'translated' | 'origin'
}

/** A word or a phrase to put together from a few parts. One wrong part ends the card. */
export function DragAndDropWordParts({ mode, ...exercise }: Props) {
  const { word } = exercise
  const text = textOfParts(word)
  const { card, take, leave, isAnswered } = useSingleAnswer(exercise)
  const [puzzle, setPuzzle] = useState(() => makePuzzle(prepareWordParts(text)))
  const [errorPart, setErrorPart] = useState(-1)
  const { parts, order, placed } = puzzle
  // A tap is judged by what the one before has left, whether or not that is drawn yet.
  const latest = useRef(puzzle)

  const target = useRef<View>(null)
  const [targetPlace, setTargetPlace] = useState({ top: 0, left: 0, width: 0, height: 0 })
  const findTarget = () =>
    target.current?.measure((_x, _y, width, height, pageX, pageY) => {
      // Drops are reported in the app's coordinates, too.
      const { left, top, scale } = getAppPlace()
      setTargetPlace({
        top: (pageY - top) / scale - ScreenMetrics.androidStatusBarHeight,
        left: (pageX - left) / scale,
        width: width / scale,
        height: height / scale,
      })
    })

  const pause = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(pause.current), [])

  function checkAnswer(part: number) {
    if (isAnswered || part < latest.current.placed) return
    const changed = placePart(latest.current, part)
    if (!changed) {
      if (!take(false)) return
      setErrorPart(part)
      pause.current = setTimeout(leave, AppConfig.DUZUDUVER_TIMEOUT_WHEN_WRONG)
      return
    }
    latest.current = changed
    setPuzzle(changed)
    if (changed.placed === parts.length && take(true)) leave()
  }

  const colorOf = (part: number) => {
    if (errorPart < 0) return
    if (part === errorPart) return COLORS.WRONG_ANSWER_RED
    return part === placed ? COLORS.CORRECT_ANSWER_GREEN : undefined
  }

  const isTranslated = mode === 'translated'
  const prompt = isTranslated ? word.getTranslation() : word.getWord()
  const answer = joinParts(puzzle, placed).trim()
  const promptBox = { width: ZONE_WIDTH, height: (isTranslated ? 11 : 7) * vh }
  return (
    <AnimatableCard
      {...card}
      cardSwipedIn={findTarget}
      front={
        <View style={[styles.front, isAnswered && styles.answered]}>
          <Directed direction={directionOf(prompt)} isMeaning={isTranslated} style={styles.prompt}>
            <FixedText style={[styles.promptText, sized(fitText(prompt, promptSize(prompt), promptBox))]}>
              {prompt}
            </FixedText>
            {!isTranslated && (
              <Transliteration size={FONT_SIZES.LARGE}>{word.getWordTransliteration()}</Transliteration>
            )}
          </Directed>
          <View ref={target} style={styles.target}>
            <Directed direction={directionOf(text)}>
              <FixedText style={[styles.answer, sized(fitWords(answer, answerSize(answer), ZONE_WIDTH))]}>
                {answer}
              </FixedText>
            </Directed>
          </View>
          <View style={styles.tiles}>
            {order.map((part, position) => (
              <DraggableWordPart
                // A tile stays where it is, also when it takes the place of one with the same text.
                // biome-ignore lint/suspicious/noArrayIndexKey: see above
                key={position}
                partId={part}
                card={parts[part]}
                dest={[[targetPlace.top, targetPlace.left]]}
                destDimensions={targetPlace}
                dragnDropSuccess={checkAnswer}
                visible={part >= placed}
                markDownColor={colorOf(part)}
                partMargin={TILE_MARGIN}
              />
            ))}
          </View>
        </View>
      }
    />
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES, FONT_SIZES_REDESIGN, HORIZONTAL_PADDING } = StyleConstants
const { vw, vh } = ScreenMetrics.SafeAreaWithHeader
const ZONE_WIDTH = 100 * vw - 2 * HORIZONTAL_PADDING
const TILE_MARGIN = Math.min(HORIZONTAL_PADDING, 2 * vh)
const IS_TABLET = vw >= 7.68
const LONG = vw <= 3.2 ? 20 : vw <= 4.5 ? 25 : 30

function promptSize({ length }: string) {
  if (IS_TABLET) return (length > 30 ? 3.5 : 5) * vh
  return length > LONG ? FONT_SIZES.LARGE : FONT_SIZES.LARGE_TITLE
}
const answerSize = ({ length }: string) => FONT_SIZES_REDESIGN.EXCERCISE * (!IS_TABLET ? 1 : length > 30 ? 1.5 : 2)

const styles = StyleSheet.create({
  front: { flex: 1, alignSelf: 'stretch' },
  answered: { pointerEvents: 'none' },
  prompt: { height: 12 * vh, alignItems: 'center', justifyContent: 'center' },
  promptText: { textAlign: 'center', fontFamily: FONT_FAMILIES_REDESIGN.BOLD, color: COLORS.DARK_GREY_3 },
  target: {
    height: 16 * vh,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLORS.LIGHT_GREY_1,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: COLORS.LIGHT_GREY_2,
  },
  answer: { textAlign: 'center', fontFamily: FONT_FAMILIES_REDESIGN.EXCERCISE, color: COLORS.GRAY_700 },
  tiles: { flex: 1, alignItems: 'center', justifyContent: 'center' },
})
