import { useEffect, useRef, useState } from 'react'
import { AppConfig } from '#/core/AppConfig'
import { useStore } from '#/core/useStore'
import type { TextKey } from '#/texts/texts'
import { useReconnection } from '#/ui/useReconnection'
import { failureText } from './failureText'
import { loadSubtitles, type SubtitleWord } from './subtitleWords'

const { INITIAL_WORDS_DISPLAYED, LOADING_STEPS_WORDS, LOADING_INTERVAL_MS } = AppConfig.SUBTITLES_STREAMING

interface Loads {
  started(): void
  finished(): void
}

/** The words of a file; long texts come in steps once the lesson plays, so that they don't hold up its start. */
export function useSubtitles(path: string | undefined, hasStarted: boolean, loads: Loads) {
  const { logger } = useStore()
  const [words, setWords] = useState<SubtitleWord[]>()
  const [failure, setFailure] = useState<TextKey>()
  const [attempt, setAttempt] = useState(0)
  const [shown, setShown] = useState(INITIAL_WORDS_DISPLAYED)
  const isShown = useRef(false)

  // biome-ignore lint/correctness/useExhaustiveDependencies: what it tells is told once for each load
  useEffect(() => {
    let isWanted = true
    setWords(undefined)
    setFailure(undefined)
    loads.started()
    const load = path ? loadSubtitles(path) : Promise.reject(new Error('The lesson has no subtitles'))
    load.then(
      (loaded) => {
        if (!isWanted) return
        // Whoever changes the language reads on where they were.
        if (isShown.current) setShown(Number.POSITIVE_INFINITY)
        isShown.current = true
        setWords(loaded)
        loads.finished()
      },
      async (error) => {
        logger.logWarning(error, 'error_fetching_subtitle_array')
        const text = await failureText()
        if (isWanted) setFailure(text)
      },
    )
    return () => {
      isWanted = false
    }
  }, [path, attempt, logger])

  const total = words?.length ?? 0
  const isFed = !words || shown >= total
  useEffect(() => {
    if (!hasStarted || isFed) return
    const timer = setInterval(() => setShown((count) => count + LOADING_STEPS_WORDS), LOADING_INTERVAL_MS)
    return () => clearInterval(timer)
  }, [hasStarted, isFed])

  const retry = () => setAttempt((number) => number + 1)
  useReconnection(!!failure, retry)
  return { words: words?.slice(0, shown), isWhole: isFed, failure, retry }
}
