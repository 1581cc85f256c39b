import { type Ref, useImperativeHandle, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { ERROR_IDS } from '#/core/errorIds'
import type { Logger } from '#/core/Logger'
import type { WordModel } from '#/core/records/WordModel'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { AppIcon } from '#/ui/pictures/AppIcon'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import type { PlaybackReports } from '#/ui/sound/Playback'
import { usePlayback } from '#/ui/sound/usePlayback'
import { SoundRing, type SoundRingControls } from './SoundRing'
import { soundsOf } from './wordFiles'

export interface AudioPlayControls {
  /** Resolves when the sound plays, or can't. One that plays already goes on. */
  playWord(): Promise<void>
  /** Stops. */
  resetState(): void
  /** Stops and frees the sounds; the next playback loads them again. */
  releaseAudio(): void
}

interface Props {
  ref?: Ref<AudioPlayControls>
  word: WordModel
  /** "both" is the word and then its sentence. */
  audio: 'word' | 'sentence' | 'both'
  type?: 'slow'
  /** The diameter. */
  size: number
  color: string
  /** A thin ring and a small icon. */
  isSmall?: boolean
  logger: Logger
}

const SLOW = 0.6

const reportsOf = (audio: Props['audio']): PlaybackReports => ({
  loading: [ERROR_IDS.AUDIOPLAYCONTAINER_PLAY_WORD_01, ERROR_IDS.AUDIOPLAYCONTAINER_PLAY_WORD_01],
  decoding:
    audio === 'both'
      ? [ERROR_IDS.AUDIOPLAYCONTAINER_PLAY_WORD_02, ERROR_IDS.AUDIOPLAYCONTAINER_PLAY_WORD_02]
      : undefined,
  left: [ERROR_IDS.AUDIOPLAYCONTAINER_PLAY_WORD_04, 'Should not play'],
})

/** The round button with which an exercise asks by ear. Its ring fills while the sound plays. */
export function AudioPlay({ ref, word, audio, type, size, color, isSmall, logger }: Props) {
  const ring = useRef<SoundRingControls>(null)
  const isPlaying = useRef(false)
  const playback = usePlayback(logger, reportsOf(audio), resetState)

  function resetState() {
    playback.stop()
    isPlaying.current = false
    ring.current?.hold()
  }

  async function playWord() {
    ring.current?.empty()
    await playback.play(soundsOf(word, audio), {
      speed: type === 'slow' ? SLOW : 1,
      onStart(duration) {
        isPlaying.current = true
        ring.current?.fill(duration)
      },
      onEnd() {
        isPlaying.current = false
      },
    })
  }

  useImperativeHandle(ref, () => ({
    async playWord() {
      if (!isPlaying.current) await playWord()
    },
    resetState,
    releaseAudio: resetState,
  }))

  const iconSize = isSmall ? 24 : 48
  return (
    <Touchable
      aria-label={t(type === 'slow' ? 'BUTTON__PLAY_SLOWLY' : 'BUTTON__PLAY')}
      onPress={() => (isPlaying.current ? resetState() : playWord())}
      style={({ pressed }) => [
        styles.disc,
        { width: size, height: size, borderRadius: size / 2 },
        pressed && styles.pressed,
      ]}
    >
      <View style={StyleSheet.absoluteFill}>
        <SoundRing ref={ring} size={size} lineWidth={isSmall ? 4 : 10} color={color} />
      </View>
      {type === 'slow' ? (
        <AppIcon name="slug" style={{ color, fontSize: iconSize * 0.75 }} />
      ) : (
        <Icon name="volume-up" size={iconSize} color={color} />
      )}
    </Touchable>
  )
}

const styles = StyleSheet.create({
  disc: { alignItems: 'center', justifyContent: 'center', backgroundColor: StyleConstants.COLORS.WHITE },
  pressed: { transform: [{ scale: 0.94 }] },
})
