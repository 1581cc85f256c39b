import { useEffect, useRef, useState } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { useSelector } from 'react-redux'
import { AppConfig } from '#/core/AppConfig'
import { EVENT_NAMES } from '#/core/eventNames'
import { LanguageTables } from '#/core/LanguageTables'
import type { ScreenProps } from '#/core/routes'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { getConnectionType } from '#/platform/connectivity'
import { lockOrientation, type Orientation, onAppStateChange } from '#/platform/device'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { flagOfLanguage } from '#/ui/courses/flagOfLanguage'
import { StatusBarLook } from '#/ui/layout/AppFrame'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { useBackKey } from '#/ui/useBackKey'
import { useOnce } from '#/ui/useOnce'
import { useOpening } from '#/ui/useOpening'
import { HintHand } from './HintHand'
import { MediaPlayer } from './MediaPlayer'
import { ResolutionMenu } from './ResolutionMenu'
import { Subtitles, type SubtitlesHandle } from './Subtitles'
import { useHint } from './useHint'
import { useMedia } from './useMedia'
import { useSubtitles } from './useSubtitles'

/** Browsers turn no page; the film fills it as it is. */
const turnTo = (orientation: Orientation) => lockOrientation(orientation).catch(() => {})

/** A lesson to watch or to listen to, with its text underneath. */
export function VideoView(screen: ScreenProps<'VideoView'>) {
  return <Lesson key={useOpening(screen.route.params.URIs)} {...screen} />
}

function Lesson({ navigation, route }: ScreenProps<'VideoView'>) {
  const { params } = route
  const { URIs, title, language, subtitlesURI, thumbnailURI, videoId = 0, timeSinceLastScreen } = params
  const store = useStore()
  const { user, logger } = store
  const userLocale = useSelector((state: AppState) => state.user.user.getLocale())
  const isAudio = params.resolution === 'audio'
  const [resolution, setResolution] = useState(params.resolution)
  const [isDefaultSub, setIsDefaultSub] = useState(true)
  const [isFullscreen, setIsFullscreen] = useState(!!params.videoFullscreen)
  const isFirstPlayback = useRef(false)
  const maxTimePlayed = useRef(0)

  const course = [user.getId(), language.getLanguage(), language.getCleanedTitle()] as const
  async function log(event: string, details: object = {}) {
    logger.logEvent(event, {
      ...details,
      timeSinceLastScreen: performance.now() - timeSinceLastScreen,
      connectionType: await getConnectionType(),
      firstPlayback: isFirstPlayback.current,
    })
  }
  const media = useMedia(URIs[resolution] ?? '', 'hand', {
    onSigning: () => void log(EVENT_NAMES.URI_LOAD_STARTED, { videoResolution: resolution }),
    onSigned: () => void log(EVENT_NAMES.URI_LOAD_FINISHED, { videoResolution: resolution }),
    onStreaming: () => void log(EVENT_NAMES.STREAMING_STARTED, { videoResolution: resolution }),
    onLoaded(startTime) {
      params.onLoaded?.()
      void log(EVENT_NAMES.PLAYBACK_STARTED, { subtopicName: title, startTime, videoResolution: resolution })
    },
    onPlay: (startTime) => logger.logEvent(EVENT_NAMES.PLAYBACK_CONTINUED, { subtopicName: title, startTime }),
    onPause(startTime) {
      maxTimePlayed.current = Math.max(maxTimePlayed.current, startTime)
      logger.logEvent(EVENT_NAMES.PLAYBACK_PAUSED, { subtopicName: title, startTime })
    },
  })
  const { pause, play, position } = media
  /** A lesson that has ended begins again only by its own button. */
  const resume = () => {
    if (latest.current.media.state !== 'ended') latest.current.media.play()
  }
  const path = subtitlesURI?.[isDefaultSub ? 'default' : userLocale]
  const text = useSubtitles(path, position > 0, {
    started: () => void log(EVENT_NAMES.SUBTITLES_LOAD_STARTED),
    finished: () => void log(EVENT_NAMES.SUBTITLES_LOAD_FINISHED),
  })
  const latest = useRef({ media, text, resolution })
  latest.current = { media, text, resolution }

  useOnce(() => {
    const entries = new AsyncStorageService()
    const logWarning = (error: unknown) => logger.logWarning(error)
    async function open() {
      isFirstPlayback.current = await entries.getIsFirstPlayback(...course)
      void log(EVENT_NAMES.VIDEO_SCREEN_OPENED, { subtopicName: title, videoResolution: params.resolution })
    }
    function leave() {
      const { position, player } = latest.current.media
      latest.current.media.pause()
      if (isFirstPlayback.current) entries.setIsFirstPlaybackDone(...course).catch(logWarning)
      void log(EVENT_NAMES.VIDEO_SCREEN_CLOSED, {
        subtopicName: title,
        maxSecondsPlayed: maxTimePlayed.current,
        progress: position && player.duration ? position / player.duration : 0,
        videoResolution: latest.current.resolution,
      })
    }
    open().catch(logWarning)
    const listeners = [
      navigation.addListener('blur', leave),
      // What failed is tried again when the learner comes back to it.
      navigation.addListener('focus', () => {
        for (const load of [latest.current.media, latest.current.text]) if (load.failure) load.retry()
      }),
      onAppStateChange((state) => state !== 'active' && latest.current.media.pause()),
    ]
    return () => {
      for (const stop of listeners) stop()
      if (navigation.isFocused()) leave()
      void turnTo('portrait')
    }
  })

  // Until there is something to see, the header offers the way out.
  const fillsScreen = isFullscreen && (media.isSigned || position > 0)
  useEffect(() => {
    void turnTo(fillsScreen ? 'landscape' : 'portrait')
  }, [fillsScreen])
  useBackKey(fillsScreen ? () => setIsFullscreen(false) : undefined)
  useEffect(() => {
    if (media.state === 'ended' || media.failure) setIsFullscreen(false)
  }, [media.state, media.failure])

  const subtitles = useRef<SubtitlesHandle>(null)
  const hint = useHint(subtitles, {
    isReady: media.isSigned,
    hasText: !!text.words?.length && !isFullscreen,
    isTextSettled: !!text.failure || !!text.words || isFullscreen,
    hasBegun: position > 0,
    start: () => void (navigation.isFocused() && latest.current.media.play()),
  })

  const leaveWith = () => params.onBack(Math.max(maxTimePlayed.current, latest.current.media.position), videoId)
  function skip() {
    pause()
    leaveWith()
  }
  function close() {
    pause()
    void turnTo('portrait')
    navigation.navigate('NavigateablePopupCenter', {
      header: t(isAudio ? 'POPUP_TITLE__CANCEL_AUDIO_QUESTION' : 'POPUP_TITLE__CANCEL_VIDEO_QUESTION'),
      infoText: t(isAudio ? 'POPUP_TEXT__CANCEL_AUDIO_QUESTION' : 'POPUP_TEXT__CANCEL_VIDEO_QUESTION'),
      primaryColoredButton: 2,
      cancelable: true,
      primaryButtonText: t('GLOBAL__YES'),
      primaryButtonAfterClose() {
        // The session hears only the screen that is in front.
        leaveWith()
        goBackFrom({ navigation, route })
      },
      secondaryButtonText: t('GLOBAL__NO'),
      secondaryButtonStyle: 'secondary',
      secondaryButtonAfterClose: resume,
    })
  }

  const tools = (
    <ResolutionMenu
      resolutions={Object.keys(URIs)}
      chosen={resolution}
      onOpen={pause}
      onClose={play}
      onChoose={(key) => {
        setResolution(key)
        play()
      }}
    />
  )

  // The system's bars take some of the window.
  const [room, setRoom] = useState<{ width: number; height: number }>(useWindowDimensions())
  const width = fillsScreen ? Math.min(room.width, (room.height * 16) / 9) : 100 * vw
  const player = (
    <MediaPlayer
      player={media.player}
      loadingText={t(isAudio ? 'LOADING_TEXT__LOADING_AUDIO' : 'LOADING_TEXT__LOADING_VIDEO')}
      poster={thumbnailURI ? { uri: thumbnailURI } : isAudio ? AppConfig.MASCOT_MAP.audioThumbnail : undefined}
      isSound={isAudio}
      tools={tools}
      isFullscreen={fillsScreen}
      onFullscreen={isAudio ? undefined : () => setIsFullscreen(!isFullscreen)}
      style={{ width, height: (width * 9) / 16 }}
    />
  )
  const flags = [flagOfLanguage(LanguageTables.LLONGTOL[language.getLanguage()]), flagOfLanguage(userLocale)]
  return (
    <View
      onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout)}
      style={[styles.screen, fillsScreen && styles.fullscreen]}
    >
      {fillsScreen ? (
        <StatusBarLook light fillsWindow color="#000" />
      ) : (
        <Header
          title={t(isAudio ? 'TITLE__AUDIO' : 'TITLE__VIDEO')}
          onCloseLeft={close}
          colorPrimary={store.colorPrimary}
          flagSwitch={subtitlesURI?.[userLocale] ? flags : flags.slice(0, 1)}
          flagSwitchShowsTranslation={isDefaultSub}
          flagSwitchClicked={() => {
            pause()
            setIsDefaultSub(!isDefaultSub)
          }}
        />
      )}
      {player}
      {!fillsScreen && (
        <View style={{ flex: 1 }}>
          <Subtitles
            ref={subtitles}
            {...text}
            isFailureTold={text.failure === media.failure}
            time={position}
            isPlaying={media.state === 'playing'}
            course={isDefaultSub ? language : undefined}
            title={title}
            pause={pause}
            play={resume}
            skipButton={
              <SafeAreaContainer>
                <ButtonPrimary
                  text={t(isAudio ? 'BUTTON__SKIP_AUDIO' : 'BUTTON__SKIP_VIDEO')}
                  colorPrimary={store.colorPrimary}
                  buttonPressed={skip}
                />
              </SafeAreaContainer>
            }
          />
          {hint.isRunning && <HintHand onEnd={hint.tapWord} />}
        </View>
      )}
    </View>
  )
}

const { COLORS } = StyleConstants
const { vw } = ScreenMetrics.SafeAreaWithHeader

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  fullscreen: { alignItems: 'center', justifyContent: 'center', backgroundColor: '#000' },
})
