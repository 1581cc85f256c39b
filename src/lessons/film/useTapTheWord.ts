import { useEffect, useState } from 'react'
import type { View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { EVENT_NAMES } from '#/core/eventNames'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { useStore } from '#/core/useStore'
import { useLookUp } from '#/exercises/cards/useLookUp'
import { type MarkedRange, markedAfter, type SubtitleWord } from './subtitleWords'
import type { useTextScroll } from './useTextScroll'

export const TapTheWordStage = { INACTIVE: 0, HIGHLIGHT_MODE: 1, DISPLAY_TRANSLATION: 2 } as const
type Stage = (typeof TapTheWordStage)[keyof typeof TapTheWordStage]

interface Text {
  words?: readonly SubtitleWord[]
  /** Missing while a language is shown that the learner knows. */
  course?: UserLanguageModel
  /** For analytics. */
  title: string
  pause: () => void
  scroll: ReturnType<typeof useTextScroll>
}

/** What taps on a text do: they translate a word, or mark several that are translated together. */
export function useTapTheWord({ words, course, title, pause, scroll }: Text) {
  const { logger } = useStore()
  const [stage, setStage] = useState<Stage>(TapTheWordStage.INACTIVE)
  const [marked, setMarked] = useState<MarkedRange>()
  /** How long the hint about the limit of words is shown. A new object begins the time anew. */
  const [info, setInfo] = useState<{ ms: number }>()
  const { block, lookUp, search, close: closeBubble } = useLookUp(course?.getLanguage() ?? '', logger)

  useEffect(() => {
    if (!info) return
    const timer = setTimeout(setInfo, info.ms, undefined)
    return () => clearTimeout(timer)
  }, [info])

  const close = () => {
    closeBubble()
    setMarked(undefined)
    setStage(TapTheWordStage.INACTIVE)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: another language or lesson has other words
  useEffect(close, [course, words === undefined])

  function translate(text: string, index: number, element: View) {
    pause()
    setStage(TapTheWordStage.DISPLAY_TRANSLATION)
    logger.logEvent(EVENT_NAMES.VIDEO_SUBTITLE_WORD_CLICKED, {
      course: `${course?.getLanguage()}${course?.getTitle()}`,
      subtopicName: title,
      word: text,
    })
    return search('', { text, index, element })
  }

  return {
    stage,
    block,
    lookUp,
    close,
    canBeTapped: AppConfig.WITH_TAP_THE_WORD && !!course,
    isMarked: (index: number) => !!marked && index >= marked[0] && index <= marked[1],
    hasMarked: !!marked,
    showsInfo: !!info,
    hideInfo: () => setInfo(undefined),

    /** Ends when the word's translation is there. */
    async tap(index: number, element: View) {
      const word = words?.[index]?.word
      if (word === undefined || !course) return
      if (stage !== TapTheWordStage.HIGHLIGHT_MODE) {
        setMarked([index, index])
        return translate(word, index, element)
      }
      const next = markedAfter(marked, index)
      if (next !== 'out of range') return setMarked(next)
      scroll.showWord(marked?.[0] ?? 0)
      setInfo({ ms: 2000 })
    },

    startMarking() {
      closeBubble()
      logger.logEvent(EVENT_NAMES.VIDEO_BUTTON_HIGHLIGHT_MULTIPLE_CLICKED)
      setMarked(undefined)
      setStage(TapTheWordStage.HIGHLIGHT_MODE)
      setInfo({ ms: 5000 })
    },

    translateMarked() {
      const element = marked && scroll.elementOf(marked[1])
      if (!words || !element) return
      const phrase = words.slice(marked[0], marked[1] + 1).map(({ word }) => word)
      logger.logEvent(EVENT_NAMES.VIDEO_BUTTON_TRANSLATE_MULTIPLE_CLICKED, {
        phrase: phrase.join(' '),
        noWords: phrase.length,
      })
      setInfo(undefined)
      void translate(phrase.join(' '), marked[1], element)
    },
  }
}

export type TapTheWord = ReturnType<typeof useTapTheWord>
