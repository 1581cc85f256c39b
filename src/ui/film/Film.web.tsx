import { useEffect, useImperativeHandle, useRef } from 'react'
import { onAppStateChange } from '#/platform/device'
import type { FilmProps } from './filmProps'

const playsStreams = (video: HTMLVideoElement) => video.canPlayType('application/vnd.apple.mpegurl') !== ''

export function Film({ uri, isStream, paused, volume = 1, speed = 1, ref, ...events }: FilmProps) {
  const video = useRef(null as unknown as HTMLVideoElement)
  const latest = useRef(events)
  latest.current = events

  useEffect(() => {
    const own = video.current
    if (!isStream || playsStreams(own)) {
      own.src = uri
      return () => {
        own.removeAttribute('src')
        own.load()
      }
    }
    let isGone = false
    let close = () => {}
    const fail = (error: unknown) => latest.current.onError(String(error))
    import('hls.js/light').then(({ default: Hls }) => {
      if (isGone) return
      const hls = new Hls()
      close = () => hls.destroy()
      hls.on(Hls.Events.ERROR, (_, { fatal, details }) => fatal && fail(details))
      hls.loadSource(uri)
      hls.attachMedia(own)
    }, fail)
    return () => {
      isGone = true
      close()
    }
  }, [uri, isStream])

  const playOrPause = () => {
    // Pause in a hidden page, even if the film loads only then.
    if (paused || document.hidden) video.current.pause()
    else if (video.current.readyState > 0)
      video.current.play().catch((error) => error.name === 'NotAllowedError' && latest.current.onPlayback(false))
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: `playOrPause` changes with `paused`
  useEffect(() => {
    playOrPause()
    return onAppStateChange(playOrPause)
  }, [paused])
  // Keep the phone awake, as browsers do only for films: otherwise it locks itself, and a sound waits.
  useEffect(() => {
    if (paused) return
    const keepAwake = () => navigator.wakeLock?.request('screen').catch(() => {})
    let lock = keepAwake()
    // A page that is hidden loses the lock.
    const unsubscribe = onAppStateChange((state) => {
      if (state === 'active') lock = keepAwake()
    })
    return () => {
      unsubscribe()
      void lock?.then((held) => held?.release())
    }
  }, [paused])
  useEffect(() => {
    video.current.volume = volume
    // An iPhone's browser has no other volume than the phone's.
    video.current.muted = volume === 0
    video.current.defaultPlaybackRate = speed
    video.current.playbackRate = speed
  }, [volume, speed])
  useImperativeHandle(ref, () => ({
    seek(seconds) {
      video.current.currentTime = seconds
      // At its end a film pauses by itself.
      playOrPause()
    },
  }))

  return (
    // biome-ignore lint/a11y/useMediaCaption: the lesson draws the subtitles
    <video
      ref={video}
      // Streams of byte ranges from another server need it.
      crossOrigin={isStream ? 'anonymous' : undefined}
      playsInline
      style={{ width: '100%', height: '100%', objectFit: 'cover' }}
      onLoadedMetadata={() => {
        events.onLoad(video.current.duration)
        playOrPause()
      }}
      onTimeUpdate={() => events.onProgress(video.current.currentTime)}
      onPlay={() => paused && !video.current.paused && events.onPlayback(true)}
      onPause={() => {
        const { paused: isPaused, ended, error } = video.current
        if (!paused && isPaused && !ended && !error && !document.hidden) events.onPlayback(false)
      }}
      onEnded={() => events.onEnd()}
      onError={() =>
        video.current.getAttribute('src') && events.onError(video.current.error?.message || 'The film can’t be played')
      }
    />
  )
}
