import { type Ref, useCallback, useEffect, useImperativeHandle, useRef, useState } from 'react'
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, View, type View as ViewElement } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { EVENT_NAMES } from '#/core/eventNames'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { useStore } from '#/core/useStore'
import { TranslationOverlay } from '#/exercises/cards/TranslationOverlay'
import { useLookUp } from '#/exercises/cards/useLookUp'
import { type TextKey, t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { Ionicon } from '#/ui/pictures/Ionicon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { RegularText } from '#/ui/texts/RegularText'
import { type MarkedRange, markedAfter, type SubtitleWord, WORD_LIMIT } from './subtitleWords'
import { TappableWords } from './TappableWords'

export const TapTheWordStage = { INACTIVE: 0, HIGHLIGHT_MODE: 1, DISPLAY_TRANSLATION: 2 } as const
type Stage = (typeof TapTheWordStage)[keyof typeof TapTheWordStage]

export interface SubtitlesHandle {
  /** Shows what a touch does, with the first word. Ends when its translation is there. */
  tapFirstWord(): Promise<void>
  close(): void
}

interface Props {
  ref?: Ref<SubtitlesHandle>
  words?: readonly SubtitleWord[]
  /** Whether all of them are here. */
  isWhole: boolean
  /** Why there are none. */
  failure?: TextKey
  /** The player above the text says the same. */
  isFailureTold: boolean
  time: number
  isPlaying: boolean
  /** Missing while a language is shown that the learner knows. */
  course?: UserLanguageModel
  title: string
  pause: () => void
  play: () => void
  /** Beneath the text, unless a word is being translated. */
  skipButton: React.ReactNode
}

/** The text of a lesson: it follows what is heard, and its words can be translated, one or several together. */
export function Subtitles({ ref, words, isWhole, failure, time, isPlaying, course, title, ...others }: Props) {
  const { isFailureTold, pause, play, skipButton } = others
  const { logger, colorPrimary } = useStore()
  const [stage, setStage] = useState<Stage>(TapTheWordStage.INACTIVE)
  const [marked, setMarked] = useState<MarkedRange>()
  const [showInfo, setShowInfo] = useState(0)
  const [width, setWidth] = useState(0)
  const { block, lookUp, search, close: closeBubble } = useLookUp(course?.getLanguage() ?? '', logger)
  const scroll = useRef<ScrollView>(null)
  const visible = useRef({ top: 0, height: 0 })
  const tops = useRef<number[]>([])
  const elements = useRef<ViewElement[]>([])

  const close = () => {
    closeBubble()
    setMarked(undefined)
    setStage(TapTheWordStage.INACTIVE)
  }
  function translate(text: string, index: number, element: ViewElement) {
    pause()
    setStage(TapTheWordStage.DISPLAY_TRANSLATION)
    logger.logEvent(EVENT_NAMES.VIDEO_SUBTITLE_WORD_CLICKED, {
      course: `${course?.getLanguage()}${course?.getTitle()}`,
      subtopicName: title,
      word: text,
    })
    return search('', { text, index, element })
  }

  const tap = async (index: number, element: ViewElement) => {
    const word = words?.[index]?.word
    if (word === undefined) return
    if (stage !== TapTheWordStage.HIGHLIGHT_MODE) {
      setMarked([index, index])
      return translate(word, index, element)
    }
    const next = markedAfter(marked, index)
    if (next !== 'out of range') return setMarked(next)
    const first = tops.current[marked?.[0] ?? 0]
    const { top, height } = visible.current
    if (first < top || first > top + height) scroll.current?.scrollTo({ y: Math.max(0, first - height / 2) })
    setShowInfo(2000)
  }
  // Words are drawn again only when they look different.
  const latestTap = useRef(tap)
  latestTap.current = tap
  const onPress = useCallback((index: number, element: ViewElement) => void latestTap.current(index, element), [])
  const onPlace = useCallback((index: number, top: number, element: ViewElement) => {
    tops.current[index] = top
    elements.current[index] = element
  }, [])

  useImperativeHandle(ref, () => ({
    async tapFirstWord() {
      if (elements.current[0]) await tap(0, elements.current[0])
    },
    close,
  }))

  // biome-ignore lint/correctness/useExhaustiveDependencies: another language or lesson has other words
  useEffect(close, [course, words === undefined])
  useEffect(() => {
    if (!showInfo) return
    const timer = setTimeout(setShowInfo, showInfo, 0)
    return () => clearTimeout(timer)
  }, [showInfo])

  // The latest word that has begun.
  const following = words?.findIndex(({ start }) => start > time) ?? -1
  useEffect(() => {
    if (!isPlaying || stage !== TapTheWordStage.INACTIVE) return
    if (following < 0) scroll.current?.scrollToEnd()
    else scroll.current?.scrollTo({ y: Math.max(0, (tops.current[Math.max(0, following - 1)] ?? 0) - 110) })
  }, [following, isPlaying, stage])

  /** Moves the text as far as a translation needs to be seen. */
  function reveal(top: number, bottom: number) {
    const { top: from, height } = visible.current
    const end = HORIZONTAL_PADDING + bottom + 5
    if (end > from + height) scroll.current?.scrollTo({ y: end - height })
    else if (top < from) scroll.current?.scrollTo({ y: Math.max(0, top - height / 2) })
  }
  function translateMarked() {
    if (!marked || !words) return
    const phrase = words.slice(marked[0], marked[1] + 1).map(({ word }) => word)
    logger.logEvent(EVENT_NAMES.VIDEO_BUTTON_TRANSLATE_MULTIPLE_CLICKED, {
      phrase: phrase.join(' '),
      noWords: phrase.length,
    })
    setShowInfo(0)
    void translate(phrase.join(' '), marked[1], elements.current[marked[1]])
  }
  function startMarking() {
    closeBubble()
    logger.logEvent(EVENT_NAMES.VIDEO_BUTTON_HIGHLIGHT_MULTIPLE_CLICKED)
    setMarked(undefined)
    setStage(TapTheWordStage.HIGHLIGHT_MODE)
    setShowInfo(5000)
  }

  const colorOf = ({ start }: SubtitleWord) => (time > start ? COLORS.DARK_GREY_3 : COLORS.LIGHT_GREY_3)
  const isMarked = (index: number) => !!marked && index >= marked[0] && index <= marked[1]
  const canBeTapped = AppConfig.WITH_TAP_THE_WORD && !!course
  const isMarking = stage === TapTheWordStage.HIGHLIGHT_MODE
  return (
    <>
      <ScrollView
        ref={scroll}
        style={{ flex: 1 }}
        contentContainerStyle={styles.content}
        onLayout={({ nativeEvent }) => {
          visible.current.height = nativeEvent.layout.height
        }}
        scrollEventThrottle={50}
        onScroll={({ nativeEvent }) => {
          visible.current.top = nativeEvent.contentOffset.y
        }}
        onScrollBeginDrag={pause}
      >
        {!words && !failure && <ActivityIndicator size="large" color={COLORS.LIGHT_GREY_3} />}
        {!!failure && !isFailureTold && <RegularText center text={t(failure)} style={{ color: COLORS.DARK_GREY_1 }} />}
        <View ref={block} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
          {words && (
            <TappableWords
              center
              words={words.map((word, index) => ({ text: word.word, color: isMarked(index) ? MARKED : colorOf(word) }))}
              onPress={canBeTapped ? onPress : undefined}
              onPlace={onPlace}
            >
              {!isWhole && <FixedText style={{ color: colorOf(words[words.length - 1]) }}>{MORE}</FixedText>}
            </TappableWords>
          )}
          {lookUp?.anchor && (
            <TranslationOverlay
              anchor={lookUp.anchor}
              width={width}
              text={lookUp.translations}
              onPlace={reveal}
              onPress={() => {
                close()
                play()
              }}
            />
          )}
        </View>
      </ScrollView>
      {stage === TapTheWordStage.INACTIVE ? (
        skipButton
      ) : (
        <SafeAreaContainer>
          {showInfo > 0 && (
            <Pressable onPress={() => setShowInfo(0)} style={styles.info}>
              <Ionicon name="information-circle-outline" style={styles.infoIcon} />
              <RegularText
                text={t('INFO__EXPLANATION_WORD_LIMIT_TAP_THE_WORDS', { wordLimit: WORD_LIMIT })}
                style={styles.infoText}
              />
            </Pressable>
          )}
          <View style={styles.buttons}>
            <View style={{ flex: 1 }}>
              <ButtonSecondary
                icon="close"
                colorPrimary={colorPrimary}
                buttonPressed={() => {
                  close()
                  play()
                }}
              />
            </View>
            <View style={{ flex: 4 }}>
              <ButtonPrimary
                wraps
                text={t(isMarking ? 'BUTTON__TRANSLATE' : 'BUTTON__HIGHLIGHT_MULTIPLE')}
                colorPrimary={isMarking && !marked ? COLORS.LIGHT_GREY_3 : colorPrimary}
                disabled={isMarking && !marked}
                buttonPressed={isMarking ? translateMarked : startMarking}
              />
            </View>
          </View>
        </SafeAreaContainer>
      )}
    </>
  )
}

const MORE = '...'
const MARKED = '#ff9900'
const { COLORS, HORIZONTAL_PADDING, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  // Room for the translation of a word in the last line.
  content: { padding: HORIZONTAL_PADDING, paddingBottom: 80 },
  info: { flexDirection: 'row', alignItems: 'center', gap: PADDING_SMALL, marginBottom: PADDING_SMALL },
  infoIcon: { fontSize: 24, color: COLORS.DARK_GREY_2 },
  infoText: { flex: 1, color: COLORS.DARK_GREY_2 },
  buttons: { alignSelf: 'stretch', flexDirection: 'row', gap: PADDING_SMALL },
})
