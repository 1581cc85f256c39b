import { useRef, useState } from 'react'
import { useStore } from '#/core/useStore'
import { useUserSettings } from '#/core/useUserSettings'
import type { FilmHandle } from '#/ui/film/filmProps'
import { signMedia } from './signMedia'
import { useLessonFile } from './useLessonFile'

type PlayerState = 'playing' | 'paused' | 'ended'

interface Listeners {
  onSigning?(): void
  onSigned?(): void
  onLoaded?(position: number): void
  /** The learner goes on after a pause. */
  onPlay?(position: number): void
  /** By the learner's or the screen's wish. */
  onPause?(position: number): void
  onError?(message: string): void
}

/**
 * Signs and plays one film or sound. A new path is another resolution, and continues at the same position.
 * `player` is for `MediaPlayer`.
 */
export function useMedia(path: string, initialState: 'playing' | 'paused', listeners: Listeners = {}) {
  const { logger } = useStore()
  const isSilent = useUserSettings().getSilentMode()
  const [state, setState] = useState<PlayerState>(initialState)
  const [reached, setReached] = useState(0)
  /** Where the learner's finger is on the bar. The film plays on meanwhile. */
  const [draggedTo, setDraggedTo] = useState<number>()
  const position = draggedTo ?? reached
  const [duration, setDuration] = useState(0)
  const [isLoading, setIsLoading] = useState(true)
  const [hasSound, setHasSound] = useState(!isSilent)
  const film = useRef<FilmHandle>(null)
  /** Where it last broke off, in seconds. */
  const brokeOffAt = useRef(Number.NEGATIVE_INFINITY)
  const latest = useRef({ listeners, state, position })
  latest.current = { listeners, state, position }
  const signed = useLessonFile(path, {
    load: () => signMedia(path),
    warningId: 'error_fetching_signed_url',
    started() {
      setDraggedTo(undefined)
      setIsLoading(true)
      listeners.onSigning?.()
    },
    finished: () => listeners.onSigned?.(),
  })
  const { file: source, failure, retry } = signed

  function pause() {
    if (latest.current.state !== 'playing') return
    setState('paused')
    latest.current.listeners.onPause?.(latest.current.position)
  }
  function play() {
    if (latest.current.state === 'ended') {
      setReached(0)
      film.current?.seek(0)
    }
    setState('playing')
  }
  /** Ended media restart only by their own button. */
  function resume() {
    if (latest.current.state !== 'ended') play()
  }

  return {
    position,
    state,
    failure,
    isSigned: !!source,
    pause,
    play,
    resume,
    retry,
    player: {
      source,
      failure,
      state,
      position,
      isHeld: draggedTo !== undefined,
      duration,
      isLoading,
      hasSound,
      pause,
      play() {
        if (failure) retry()
        else if (latest.current.state !== 'ended') latest.current.listeners.onPlay?.(latest.current.position)
        play()
      },
      toggleSound: () => setHasSound((value) => !value),
      dragged: setDraggedTo,
      seek(seconds: number) {
        setDraggedTo(undefined)
        setReached(seconds)
        if (state === 'ended') setState('paused')
        film.current?.seek(seconds)
      },
      film: {
        ref: film,
        onLoad(seconds: number) {
          setDuration(seconds)
          setIsLoading(false)
          if (latest.current.position > 0) film.current?.seek(latest.current.position)
          latest.current.listeners.onLoaded?.(latest.current.position)
        },
        onProgress(seconds: number) {
          if (!isLoading && latest.current.state === 'playing') setReached(seconds)
        },
        onEnd: () => setState('ended'),
        onPlayback: (isPlaying: boolean) => (isPlaying ? play() : pause()),
        onError(message: string) {
          logger.logError(new Error(message), 'ERROR_DURING_VIDEO_PLAYBACK')
          // A part of a long film was lost, or its signed address has expired: continue where it was.
          const { position } = latest.current
          const hasGoneOn = Math.abs(position - brokeOffAt.current) > 1
          brokeOffAt.current = position
          if (hasGoneOn) return signed.retry()
          void signed.fail()
          latest.current.listeners.onError?.(message)
        },
      },
    },
  }
}

export type Media = ReturnType<typeof useMedia>
export type Player = Media['player']
