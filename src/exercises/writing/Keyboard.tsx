import { type Ref, useCallback, useImperativeHandle, useRef, useState } from 'react'
import { Animated, Easing, StyleSheet, View } from 'react-native'
import { plainText } from '#/basics/plainText'
import type { KeyboardCharModel } from '#/core/records/KeyboardCharModel'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { directionOf } from '../cards/cutSentence'
import { Directed } from '../cards/Directed'
import { useComputerKeys } from '../cards/useComputerKeys'
import { AnswerButtons } from './AnswerButtons'
import { findNextLetter, withPlainApostrophes } from './answerCheck'
import { countRows, makeKeys, rowsOf } from './keyboardKeys'
import { BACKSPACE, LetterKey, ROW_HEIGHT, vh } from './LetterKey'
import { TypedText } from './TypedText'

export interface KeyboardControls {
  /** With `regenerate` the typed text is emptied and the keys are drawn anew. */
  renderKeyboard(regenerate: boolean, highlightKey?: number): void
  fadeKeyboardIn(): void
}

interface Props {
  ref?: Ref<KeyboardControls>
  /** What is to be written. */
  word: string
  /** Both get the typed text; the keyboard leaves. */
  enterPressed(typed: string): void
  showAnswerPressed(typed: string): void
}

/** The letter as a computer's key has it: one for both cases, a straight apostrophe, and none of the wide signs of Asia. */
const plain = (letter: string) => withPlainApostrophes(letter).normalize('NFKC').toLowerCase()

/** Has the letters of the word and a few more. */
export function Keyboard({ ref, word: solution, enterPressed, showAnswerPressed }: Props) {
  const word = plainText(solution)
  const [chars, setChars] = useState<readonly KeyboardCharModel[]>(() => makeKeys(word))
  const [inputWord, setInputWord] = useState('')
  const [highlighted, setHighlighted] = useState<number>()
  const [isWrong, setIsWrong] = useState(false)
  const [pressedKey, setPressedKey] = useState('')
  const visible = useRef(new Animated.Value(0)).current
  const [isUp, setIsUp] = useState(false)
  /** The card still comes in. Letters typed meanwhile are kept. */
  const [isAwaited, setIsAwaited] = useState(true)
  const [isShown, setIsShown] = useState(false)
  const held = useRef<string>(null)

  function renderKeyboard(regenerate: boolean, highlightKey?: number) {
    if (regenerate && !isAwaited) {
      setInputWord('')
      setIsWrong(false)
      setChars(makeKeys(word))
    }
    setHighlighted(highlightKey)
  }

  function fade(toValue: 0 | 1) {
    setIsUp(toValue === 1)
    setIsAwaited(false)
    setIsShown(true)
    Animated.timing(visible, {
      toValue,
      duration: 300,
      easing: Easing.in(Easing.ease),
      useNativeDriver: NATIVE_DRIVER,
    }).start(({ finished }) => {
      if (finished) setIsShown(toValue === 1)
    })
  }

  useImperativeHandle(ref, () => ({ renderKeyboard, fadeKeyboardIn: () => fade(1) }))

  const type = useCallback((char: string) => {
    setInputWord((text) => (char === BACKSPACE ? [...text].slice(0, -1).join('') : text + char))
    setHighlighted(undefined)
    setIsWrong(false)
  }, [])

  function showNextLetter() {
    const letter = findNextLetter(inputWord, solution)
    setIsWrong(letter === undefined)
    renderKeyboard(false, chars.find((key) => key.getChar() === letter)?.getKey())
  }

  function handOver(take: (typed: string) => void) {
    if (!isUp) return
    fade(0)
    take(inputWord)
  }

  function pressComputerKey(key: string, followsAccent: boolean) {
    if (key === 'Enter') {
      handOver(enterPressed)
      return true
    }
    const wordLetters = chars.map((other) => other.getChar()).filter((char) => word.includes(char))
    const letters = [BACKSPACE, ...wordLetters, ...chars.map((other) => other.getChar())]
    const next = (followsAccent && findNextLetter(inputWord, solution)) || ''
    const [base] = plain(next).normalize('NFD')
    // On some keyboards, apostrophes are accents. A space after one stands for itself.
    if (base === "'" && plain(key) !== base) {
      type(next)
      if (key === ' ') return true
    }
    // On a Turkish keyboard, the capital of "i" is another one.
    const wanted = base === plain(key) ? next : key === 'İ' && !wordLetters.includes(key) ? 'I' : key
    // A letter of the word wins over an extra one, whichever case it has.
    const letter = wordLetters.find((char) => char === wanted) ?? letters.find((char) => plain(char) === plain(wanted))
    if (letter === undefined) return false
    type(letter)
    setPressedKey(letter)
    return true
  }
  useComputerKeys(isUp || isAwaited, pressComputerKey, () => setPressedKey(''))

  if (!isShown) return null
  const rows = rowsOf(chars)
  return (
    <Animated.View
      style={[
        styles.panel,
        {
          // A leaving one covers the buttons that come.
          pointerEvents: isUp ? 'auto' : 'none',
          opacity: visible,
          transform: [{ translateY: visible.interpolate({ inputRange: [0, 1], outputRange: [40 * vh, 0] }) }],
        },
      ]}
    >
      <Directed direction={directionOf(word)} style={styles.keys}>
        <View style={styles.field}>
          <Touchable aria-label={t('TITLE__INFO')} onPress={showNextLetter} style={styles.hint}>
            <Icon name="md-information-circle-outline" size={28} color={COLORS.GRAY_500} />
          </Touchable>
          <TypedText text={inputWord} isWrong={isWrong} />
        </View>
        {rows.map((row, index) => (
          <View key={row[0]?.getKey()} style={styles.row}>
            {row.map((key) => (
              <LetterKey
                key={key.getKey()}
                char={key.getChar()}
                onPress={type}
                isHighlighted={key.getKey() === highlighted}
                isPressed={key.getChar() === pressedKey}
                held={held}
              />
            ))}
            {index === rows.length - 1 && (
              <LetterKey char={BACKSPACE} onPress={type} isPressed={pressedKey === BACKSPACE} held={held} />
            )}
          </View>
        ))}
      </Directed>
      <SafeAreaContainer type="training">
        <AnswerButtons
          text={t('EXERCISES__CHECK_ANSWER')}
          buttonPressed={() => handOver(enterPressed)}
          eyePressed={() => handOver(showAnswerPressed)}
        />
      </SafeAreaContainer>
    </Animated.View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, PADDING_SMALL } = StyleConstants
const { vw } = ScreenMetrics.AllArea
const FIELD_HEIGHT = 54

/** How much of the screen the keys and the typed text take above the buttons. */
export const heightOf = (word: string) => PADDING_SMALL + FIELD_HEIGHT + countRows(word) * ROW_HEIGHT

const styles = StyleSheet.create({
  panel: {
    position: 'absolute',
    bottom: 0,
    start: 0,
    width: 100 * vw,
    alignItems: 'center',
    paddingTop: PADDING_SMALL,
    backgroundColor: COLORS.GRAY_100,
  },
  keys: { alignSelf: 'stretch', alignItems: 'center' },
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    width: 92 * vw,
    height: FIELD_HEIGHT,
    paddingEnd: PADDING_SMALL,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.WHITE,
  },
  hint: { width: 14 * vw, height: FIELD_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  // A browser would otherwise make it as wide as all its keys, and a long text has many.
  row: { maxWidth: '100%', flexDirection: 'row', justifyContent: 'center' },
})
