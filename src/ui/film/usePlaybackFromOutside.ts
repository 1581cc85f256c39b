import { useEventListener } from 'expo'
import type { VideoPlayer } from 'expo-video'
import { useEffect, useRef } from 'react'
import { onAppStateChange } from '#/platform/device'

/** By then, the player has done what the app asked. */
const SETTLED_MS = 500

/**
 * Tells when a film pauses or goes on though the app hasn't asked for it: a call and pulled-out headphones pause it, and
 * a headset's button does both. In the background, the system may do as it likes. Returns a ref for the time of a seek,
 * which stops an iPhone's film until enough is loaded.
 */
export function usePlaybackFromOutside(player: VideoPlayer, paused: boolean, tell: (isPlaying: boolean) => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const isInFront = useRef(true)
  const soughtAt = useRef(0)
  const cancelReport = () => clearTimeout(timer.current)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change seen before `paused` changed no longer counts
  useEffect(() => cancelReport, [paused])
  useEffect(
    () =>
      onAppStateChange((state) => {
        isInFront.current = state === 'active'
        clearTimeout(timer.current)
      }),
    [],
  )
  // Loading pauses it, too; the status comes first.
  useEventListener(player, 'statusChange', cancelReport)
  useEventListener(player, 'playingChange', ({ isPlaying }) => {
    cancelReport()
    const isOwn = isPlaying !== paused || Date.now() - soughtAt.current < SETTLED_MS
    if (!isOwn && isInFront.current && player.status === 'readyToPlay')
      timer.current = setTimeout(() => tell(isPlaying), SETTLED_MS)
  })
  return soughtAt
}
