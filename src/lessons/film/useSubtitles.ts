import { useEffect, useRef, useState } from 'react'
import { AppConfig } from '#/core/AppConfig'
import { loadSubtitles } from './subtitleWords'
import { useLessonFile } from './useLessonFile'

const { INITIAL_WORDS_DISPLAYED, LOADING_STEPS_WORDS, LOADING_INTERVAL_MS } = AppConfig.SUBTITLES_STREAMING

interface Loads {
  started(): void
  finished(): void
}

/** The words of a file; long texts come in steps once the lesson plays, so that they don't hold up its start. */
export function useSubtitles(path: string | undefined, hasStarted: boolean, loads: Loads) {
  const [shownCount, setShownCount] = useState(INITIAL_WORDS_DISPLAYED)
  const isShown = useRef(false)

  const {
    file: words,
    failure,
    retry,
  } = useLessonFile(path, {
    async load() {
      return path ? await loadSubtitles(path) : []
    },
    warningId: 'error_fetching_subtitle_array',
    started: loads.started,
    finished() {
      // A change of language keeps the place in the text.
      if (isShown.current) setShownCount(Number.POSITIVE_INFINITY)
      isShown.current = true
      loads.finished()
    },
  })

  const total = words?.length ?? 0
  const isWhole = !words || shownCount >= total
  useEffect(() => {
    if (!hasStarted || isWhole) return
    const timer = setInterval(() => setShownCount((count) => count + LOADING_STEPS_WORDS), LOADING_INTERVAL_MS)
    return () => clearInterval(timer)
  }, [hasStarted, isWhole])

  return { words: words?.slice(0, shownCount), isWhole, failure, retry }
}
