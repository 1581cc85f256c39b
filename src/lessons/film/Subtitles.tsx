import { type Ref, useCallback, useEffect, useImperativeHandle, useRef } from 'react'
import { ActivityIndicator, Platform, type PointerEvent, ScrollView, StyleSheet, type View } from 'react-native'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { type TextKey, t } from '#/texts/texts'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { RegularText } from '#/ui/texts/RegularText'
import { TappableWords } from '../TappableWords'
import { TranslatedText } from '../TranslatedText'
import type { SubtitleWord } from './subtitleWords'
import { TapTheWordButtons } from './TapTheWordButtons'
import { TapTheWordStage, useTapTheWord } from './useTapTheWord'
import { useTextScroll } from './useTextScroll'

export interface SubtitlesHandle {
  /** Shows with the first word what a touch does. Resolves when its translation is there. */
  tapFirstWord(): Promise<void>
  close(): void
}

interface Props {
  ref?: Ref<SubtitlesHandle>
  words?: readonly SubtitleWord[]
  /** Whether these are all words of the text. */
  isWhole: boolean
  /** Why there are none. */
  failure?: TextKey
  /** The player above the text tells of the same failure. */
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
export function Subtitles({ ref, words, isWhole, failure, isFailureTold, time, isPlaying, ...others }: Props) {
  const { course, title, pause, play, skipButton } = others
  const scroll = useTextScroll()
  const tapTheWord = useTapTheWord({ words, course, title, pause, scroll })
  const { stage, block, lookUp, tap, close, canBeTapped, isMarked } = tapTheWord
  const isReading = stage === TapTheWordStage.INACTIVE

  const nextWord = words?.findIndex(({ start }) => start > time) ?? -1
  const scrollToHeardWord = () => {
    if (isReading) scroll.follow(nextWord < 0 ? undefined : Math.max(0, nextWord - 1))
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: moves on with each line
  useEffect(scrollToHeardWord, [nextWord])
  // biome-ignore lint/correctness/useExhaustiveDependencies: comes back from what was read meanwhile
  useEffect(() => {
    if (isPlaying) scrollToHeardWord()
  }, [isPlaying, isReading])

  // Words are drawn again only when they look different.
  const latestTap = useRef(tap)
  latestTap.current = tap
  const onPress = useCallback((index: number, element: View) => void latestTap.current(index, element), [])

  useImperativeHandle(ref, () => ({
    async tapFirstWord() {
      const first = scroll.elementOf(0)
      if (first) await tap(0, first)
    },
    close,
  }))
  const goOn = () => {
    close()
    play()
  }

  const colorOf = ({ start }: SubtitleWord) => (time > start ? COLORS.DARK_GREY_3 : COLORS.LIGHT_GREY_3)
  return (
    <>
      <ScrollView
        ref={scroll.scroll}
        {...scroll.view}
        style={{ flex: 1 }}
        contentContainerStyle={styles.content}
        onScrollBeginDrag={pause}
        {...(Platform.OS === 'web' && scrolledBy(pause))}
      >
        {!words && !failure && <ActivityIndicator size="large" color={COLORS.LIGHT_GREY_3} />}
        {!!failure && !isFailureTold && <RegularText center text={t(failure)} style={{ color: COLORS.DARK_GREY_1 }} />}
        <TranslatedText block={block} lookUp={lookUp} onTranslation={scroll.showTranslation} onClose={goOn}>
          {words && (
            <TappableWords
              center
              words={words.map((word, index) => ({
                text: word.word,
                color: isMarked(index) ? MARKED : colorOf(word),
                beginsLine: SPEAKER_CHANGE.test(word.word),
              }))}
              onPress={canBeTapped ? onPress : undefined}
              onPlace={scroll.onPlace}
            >
              {!isWhole && <FixedText style={{ color: colorOf(words[words.length - 1]) }}>{MORE}</FixedText>}
            </TappableWords>
          )}
        </TranslatedText>
      </ScrollView>
      {isReading ? skipButton : <TapTheWordButtons tapTheWord={tapTheWord} onClose={goOn} />}
    </>
  )
}

/** In place of `onScrollBeginDrag`, which browsers don't have: what scrolls a page there. A tap doesn't. */
const scrolledBy = (pause: () => void) => ({
  onWheel: pause,
  onTouchMove: pause,
  onKeyDown: pause,
  // Only a press on the scrollbar hits the view itself.
  onPointerDown: ({ target, currentTarget }: PointerEvent) => {
    if (target === currentTarget) pause()
  },
})

/** The first word of a turn, as in "– Hello": a dash and a no-break space. */
const SPEAKER_CHANGE = /^–\u00a0/
const MORE = '...'
const MARKED = '#ff9900'
const { COLORS, HORIZONTAL_PADDING } = StyleConstants

const styles = StyleSheet.create({ content: { padding: HORIZONTAL_PADDING } })
