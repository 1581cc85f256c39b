import { useEffect, useRef } from 'react'
import type { Logger } from '#/core/Logger'
import { onAppStateChange } from '#/platform/device'
import { Playback, type PlaybackReports } from './Playback'

/** Two voices at once can't be understood: each playback stops the one before. */
let speaking: { playback: Playback | null; reset(): void } | undefined

/**
 * A playback that ends with its component, and when the app goes to the background. `reset` is called when something else
 * than the component has stopped it.
 */
export function usePlayback(logger: Logger, reports: PlaybackReports, reset?: () => void): Playback {
  const latestReset = useRef(reset)
  latestReset.current = reset
  const ref = useRef<Playback>(null)
  ref.current ??= new Playback(logger, reports, () => {
    if (speaking && speaking.playback !== ref.current) {
      speaking.playback?.stop()
      speaking.reset()
    }
    speaking = { playback: ref.current, reset: () => latestReset.current?.() }
  })
  const playback = ref.current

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
