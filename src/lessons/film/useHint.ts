import { type RefObject, useEffect, useRef, useState } from 'react'
import { AppConfig } from '#/core/AppConfig'
import { bestEffort } from '#/core/bestEffort'
import { useStore } from '#/core/useStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { useOnce } from '#/ui/useOnce'
import type { SubtitlesHandle } from './Subtitles'

interface Film {
  /** The film has a signed address and could start. */
  isReady: boolean
  /** There are words on the screen. */
  hasText: boolean
  /** It is known whether there will be words on the screen. */
  isTextSettled: boolean
  hasBegun: boolean
  start(): void
}

const SHOWN_MS = 2000
/** How long a film waits for its text, and for the word's translation. */
const PATIENCE_MS = 4000

/**
 * Once, before a first film starts, the learner is shown that words can be tapped. That needs a word on the screen:
 * without one the film starts by itself, and the next one shows the hint.
 */
export function useHint(subtitles: RefObject<SubtitlesHandle | null>, film: Film) {
  const { logger } = useStore()
  const [hint, setHint] = useState<'unknown' | 'due' | 'runs' | 'done'>('unknown')
  const { isReady, hasText, isTextSettled, start } = film
  const latest = useRef(film)
  latest.current = film

  useOnce(() => {
    let isOpen = true
    new AsyncStorageService()
      .getVideoHintWasShown()
      .catch((error) => {
        logger.logWarning(error)
        return true
      })
      .then((wasShown) => isOpen && setHint(wasShown || !AppConfig.WITH_TAP_THE_WORD ? 'done' : 'due'))
    return () => {
      isOpen = false
    }
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: it starts once
  useEffect(() => {
    if (!isReady || hint === 'unknown' || hint === 'runs') return
    const begin = () => {
      setHint('done')
      if (!latest.current.hasBegun) latest.current.start()
    }
    if (hint === 'due' && !isTextSettled) {
      const timer = setTimeout(begin, PATIENCE_MS)
      return () => clearTimeout(timer)
    }
    if (hint === 'due' && hasText) return setHint('runs')
    begin()
  }, [isReady, hint === 'unknown', isTextSettled])

  async function tapWord() {
    await bestEffort(logger, () => subtitles.current?.tapFirstWord(), PATIENCE_MS)
    await new AsyncStorageService().setVideoHintWasShown(true).catch((error) => logger.logWarning(error))
    setTimeout(() => {
      subtitles.current?.close()
      setHint('done')
      start()
    }, SHOWN_MS)
  }
  return { isRunning: hint === 'runs', tapWord }
}
