import { useRef } from 'react'
import { EVENT_NAMES } from '#/core/eventNames'
import { useStore } from '#/core/useStore'
import { getConnectionType } from '#/platform/connectivity'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import type { VideoViewParams } from '../screens'

/** What analytics hear of a film or a sound while it is played in this resolution. */
export function usePlaybackReport(params: VideoViewParams, videoResolution: string) {
  const { user, logger } = useStore()
  /** The learner hasn't played any film or sound of this course before. */
  const isFirstPlayback = useRef(false)
  /** The furthest place at which it was paused, in seconds. */
  const maxSecondsPlayed = useRef(0)
  const { title: subtopicName, language, timeSinceLastScreen } = params
  const course = [user.getId(), language.getLanguage(), language.getCleanedTitle()] as const

  async function log(event: string, details: object = {}) {
    logger.logEvent(event, {
      ...details,
      timeSinceLastScreen: performance.now() - timeSinceLastScreen,
      connectionType: await getConnectionType(),
      firstPlayback: isFirstPlayback.current,
    })
  }

  return {
    maxSecondsPlayed,

    async opened() {
      isFirstPlayback.current = await new AsyncStorageService().getIsFirstPlayback(...course)
      await log(EVENT_NAMES.VIDEO_SCREEN_OPENED, { subtopicName, videoResolution })
    },
    /** The lesson is over, or something covers it. `progress` is the share that was played. */
    async left(progress: number) {
      const played = { maxSecondsPlayed: maxSecondsPlayed.current, progress }
      await log(EVENT_NAMES.VIDEO_SCREEN_CLOSED, { subtopicName, ...played, videoResolution })
      if (isFirstPlayback.current) await new AsyncStorageService().setIsFirstPlaybackDone(...course)
    },

    ofMedia: {
      onSigning: () => void log(EVENT_NAMES.URI_LOAD_STARTED, { videoResolution }),
      onSigned() {
        void log(EVENT_NAMES.URI_LOAD_FINISHED, { videoResolution })
        void log(EVENT_NAMES.STREAMING_STARTED, { videoResolution })
      },
      onLoaded: (startTime: number) =>
        void log(EVENT_NAMES.PLAYBACK_STARTED, { subtopicName, startTime, videoResolution }),
      onPlay: (startTime: number) => logger.logEvent(EVENT_NAMES.PLAYBACK_CONTINUED, { subtopicName, startTime }),
      onPause(startTime: number) {
        maxSecondsPlayed.current = Math.max(maxSecondsPlayed.current, startTime)
        logger.logEvent(EVENT_NAMES.PLAYBACK_PAUSED, { subtopicName, startTime })
      },
    },
    ofText: {
      started: () => void log(EVENT_NAMES.SUBTITLES_LOAD_STARTED),
      finished: () => void log(EVENT_NAMES.SUBTITLES_LOAD_FINISHED),
    },
  }
}
