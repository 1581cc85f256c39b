import { useEffect, useRef } from 'react'
import type { Logger } from '#/core/Logger'
import { onAppStateChange } from '#/platform/device'
import { Playback, type PlaybackReports } from './Playback'

/**
 * A playback that ends with its component, and when the app goes to the background. A component that shows it gives
 * its own `reset`.
 */
export function usePlayback(logger: Logger, reports: PlaybackReports, reset?: () => void): Playback {
  const ref = useRef<Playback>(null)
  ref.current ??= new Playback(logger, reports)
  const playback = ref.current

  const latestReset = useRef(reset)
  latestReset.current = reset
  useEffect(() => {
    const unsubscribe = onAppStateChange((state) => {
      if (state !== 'background') return
      playback.stop()
      latestReset.current?.()
    })
    return () => {
      unsubscribe()
      playback.stop()
    }
  }, [playback])
  return playback
}
