import { useRef } from 'react'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { onAppStateChange } from '#/platform/device'
import { useOnce } from '#/ui/useOnce'
import type { Media } from './useMedia'
import type { usePlaybackReport } from './usePlaybackReport'
import type { useSubtitles } from './useSubtitles'

interface Lesson {
  media: Media
  text: ReturnType<typeof useSubtitles>
  report: ReturnType<typeof usePlaybackReport>
}

/** A lesson waits while something covers it. What it couldn't load is tried again when the learner comes back to it. */
export function useVisits(navigation: ScreenProps['navigation'], lesson: Lesson) {
  const { logger } = useStore()
  const latest = useRef(lesson)
  latest.current = lesson

  useOnce(() => {
    const log = (error: unknown) => logger.logWarning(error)
    function leave() {
      const { media, report } = latest.current
      const { position, duration } = media.player
      media.pause()
      report.left(position && duration ? position / duration : 0).catch(log)
    }
    function comeBack() {
      for (const load of [latest.current.media, latest.current.text]) if (load.failure) load.retry()
    }
    latest.current.report.opened().catch(log)
    const listeners = [
      navigation.addListener('blur', leave),
      navigation.addListener('focus', comeBack),
      onAppStateChange((state) => state !== 'active' && latest.current.media.pause()),
    ]
    return () => {
      for (const stop of listeners) stop()
      if (navigation.isFocused()) leave()
    }
  })
}
