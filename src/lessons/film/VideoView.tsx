import { useRef, useState } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { useSelector } from 'react-redux'
import { AppConfig } from '#/core/AppConfig'
import { LanguageTables } from '#/core/LanguageTables'
import type { ScreenProps } from '#/core/routes'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { flagOfLanguage } from '#/ui/courses/flagOfLanguage'
import { StatusBarLook } from '#/ui/layout/AppFrame'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { useOpening } from '#/ui/useOpening'
import type { VideoViewParams } from '../screens'
import { HintHand } from './HintHand'
import { MediaPlayer } from './MediaPlayer'
import { ResolutionMenu } from './ResolutionMenu'
import { Subtitles, type SubtitlesHandle } from './Subtitles'
import { useFullscreen } from './useFullscreen'
import { useHint } from './useHint'
import { type Media, useMedia } from './useMedia'
import { usePlaybackReport } from './usePlaybackReport'
import { useSubtitles } from './useSubtitles'
import { useVisits } from './useVisits'

const TEXTS = {
  audio: {
    title: 'TITLE__AUDIO',
    loading: 'LOADING_TEXT__LOADING_AUDIO',
    skip: 'BUTTON__SKIP_AUDIO',
    closeTitle: 'POPUP_TITLE__CANCEL_AUDIO_QUESTION',
    closeText: 'POPUP_TEXT__CANCEL_AUDIO_QUESTION',
  },
  video: {
    title: 'TITLE__VIDEO',
    loading: 'LOADING_TEXT__LOADING_VIDEO',
    skip: 'BUTTON__SKIP_VIDEO',
    closeTitle: 'POPUP_TITLE__CANCEL_VIDEO_QUESTION',
    closeText: 'POPUP_TEXT__CANCEL_VIDEO_QUESTION',
  },
} as const
const textsOf = ({ resolution }: VideoViewParams) => TEXTS[resolution === 'audio' ? 'audio' : 'video']

/** A lesson to watch or to listen to, with its text underneath. */
export function VideoView(screen: ScreenProps<'VideoView'>) {
  return <Lesson key={useOpening(screen.route.params.URIs)} {...screen} />
}

function Lesson({ navigation, route }: ScreenProps<'VideoView'>) {
  const { params } = route
  const { URIs, language, subtitlesURI, videoId = 0 } = params
  const userLocale = useSelector((state: AppState) => state.user.user.getLocale())
  const [resolution, setResolution] = useState(params.resolution)
  const [isTranslated, setIsTranslated] = useState(false)

  const report = usePlaybackReport(params, resolution)
  const media = useMedia(URIs[resolution] ?? '', 'paused', {
    ...report.ofMedia,
    onLoaded(startTime) {
      params.onLoaded?.()
      report.ofMedia.onLoaded(startTime)
    },
  })
  const { pause, play, resume, position } = media
  const text = useSubtitles(subtitlesURI?.[isTranslated ? userLocale : 'default'], position > 0, report.ofText)
  useVisits(navigation, { media, text, report })
  const { isFullscreen, fillsScreen, toggleFullscreen } = useFullscreen(!!params.videoFullscreen, media)

  const subtitles = useRef<SubtitlesHandle>(null)
  const hint = useHint(subtitles, {
    isReady: media.isSigned,
    hasText: !!text.words?.length && !isFullscreen,
    isTextSettled: !!text.failure || !!text.words || isFullscreen,
    hasBegun: position > 0,
    start: () => navigation.isFocused() && play(),
  })

  const endLesson = () => params.onBack(Math.max(report.maxSecondsPlayed.current, position), videoId)
  function skip() {
    pause()
    endLesson()
  }
  function askToClose() {
    pause()
    navigation.navigate('NavigateablePopupCenter', {
      header: t(textsOf(params).closeTitle),
      infoText: t(textsOf(params).closeText),
      primaryColoredButton: 2,
      cancelable: true,
      primaryButtonText: t('GLOBAL__YES'),
      primaryButtonAfterClose() {
        // The session listens to the focused screen only.
        endLesson()
        goBackFrom({ navigation, route })
      },
      secondaryButtonText: t('GLOBAL__NO'),
      secondaryButtonStyle: 'secondary',
      secondaryButtonAfterClose: resume,
    })
  }

  // The system's bars take some of the window.
  const [room, setRoom] = useState<Room>(useWindowDimensions())
  return (
    <View
      onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout)}
      style={[styles.screen, fillsScreen && styles.fullscreen]}
    >
      {fillsScreen ? (
        <StatusBarLook light fillsWindow color="#000" />
      ) : (
        <LessonHeader
          params={params}
          userLocale={userLocale}
          isTranslated={isTranslated}
          onTranslate={() => {
            pause()
            setIsTranslated(!isTranslated)
          }}
          onClose={askToClose}
        />
      )}
      <LessonPlayer
        params={params}
        media={media}
        resolution={resolution}
        onResolution={setResolution}
        fullscreen={fillsScreen ? room : undefined}
        onFullscreen={toggleFullscreen}
      />
      {!fillsScreen && (
        <View style={{ flex: 1 }}>
          <Subtitles
            ref={subtitles}
            {...text}
            isFailureTold={text.failure === media.failure}
            time={position}
            isPlaying={media.state === 'playing'}
            course={isTranslated ? undefined : language}
            title={params.title}
            pause={pause}
            play={resume}
            skipButton={
              <SafeAreaContainer>
                <ButtonPrimary text={t(textsOf(params).skip)} buttonPressed={skip} />
              </SafeAreaContainer>
            }
          />
          {hint.isRunning && <HintHand onEnd={hint.tapWord} />}
        </View>
      )}
    </View>
  )
}

interface HeaderProps {
  params: VideoViewParams
  userLocale: string
  /** The text is shown in the learner's language. */
  isTranslated: boolean
  onTranslate: () => void
  onClose: () => void
}

/** Has a flag for each language in which the text can be read. */
function LessonHeader({ params, userLocale, isTranslated, onTranslate, onClose }: HeaderProps) {
  const { colorPrimary } = useStore()
  const { language, subtitlesURI } = params
  const locales = [LanguageTables.LLONGTOL[language.getLanguage()], ...(subtitlesURI?.[userLocale] ? [userLocale] : [])]
  return (
    <Header
      title={t(textsOf(params).title)}
      onCloseLeft={onClose}
      colorPrimary={colorPrimary}
      flagSwitch={locales.map(flagOfLanguage)}
      flagSwitchShowsTranslation={!isTranslated}
      flagSwitchClicked={onTranslate}
    />
  )
}

interface Room {
  width: number
  height: number
}

interface PlayerProps {
  params: VideoViewParams
  media: Media
  resolution: string
  onResolution: (resolution: string) => void
  /** The whole screen, when the film fills it. */
  fullscreen?: Room
  onFullscreen: () => void
}

function LessonPlayer({ params, media, resolution, onResolution, fullscreen, onFullscreen }: PlayerProps) {
  const { URIs, thumbnailURI } = params
  const isAudio = params.resolution === 'audio'
  const width = fullscreen ? Math.min(fullscreen.width, (fullscreen.height * 16) / 9) : 100 * vw
  return (
    <MediaPlayer
      player={media.player}
      loadingText={t(textsOf(params).loading)}
      poster={thumbnailURI ? { uri: thumbnailURI } : isAudio ? AppConfig.MASCOT_MAP.audioThumbnail : undefined}
      isSound={isAudio}
      tools={
        <ResolutionMenu
          resolutions={Object.keys(URIs)}
          chosen={resolution}
          onOpen={media.pause}
          onClose={media.play}
          onChoose={(key) => {
            onResolution(key)
            media.play()
          }}
        />
      }
      isFullscreen={!!fullscreen}
      onFullscreen={isAudio ? undefined : onFullscreen}
      style={{ width, height: (width * 9) / 16 }}
    />
  )
}

const { COLORS } = StyleConstants
const { vw } = ScreenMetrics.SafeAreaWithHeader

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  fullscreen: { alignItems: 'center', justifyContent: 'center', backgroundColor: '#000' },
})
