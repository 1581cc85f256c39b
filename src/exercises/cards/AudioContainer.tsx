import { type Ref, useImperativeHandle, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { ERROR_IDS } from '#/core/errorIds'
import type { Logger } from '#/core/Logger'
import type { WordModel } from '#/core/records/WordModel'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import type { IconName } from '#/ui/pictures/icons'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import type { PlaybackReports } from '#/ui/sound/Playback'
import { usePlayback } from '#/ui/sound/usePlayback'
import { FixedText } from '#/ui/texts/FixedText'
import { useVoiceRecording } from './useVoiceRecording'
import { soundsOf } from './wordFiles'

export interface AudioContainerControls {
  /** Plays the word, unless it plays already. */
  playWord(): void
  /** Stops all sounds and forgets the learner's recording. */
  resetState(): void
}

interface Props {
  ref?: Ref<AudioContainerControls>
  word: WordModel
  /** "both" is the word and then its sentence; '' the word. */
  audio: 'both' | 'sentence' | ''
  colorPrimary: string
  hideMicro?: boolean
  logger: Logger
}

const REPORTS: PlaybackReports = {
  loading: [ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_01, ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_01],
  decoding: [ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_05, ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_02],
  left: [ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_03, 'card left before sentence was played'],
}

/** Plays a word; the learner can say it, too, and compare. */
export function AudioContainer({ ref, word, audio, colorPrimary, hideMicro, logger }: Props) {
  const [isPlaying, setIsPlaying] = useState(false)
  const voice = useVoiceRecording(logger)
  const playback = usePlayback(logger, REPORTS, fallSilent)

  function stopWord() {
    playback.stop()
    setIsPlaying(false)
  }

  function resetState() {
    stopWord()
    voice.reset()
  }

  /** The dialog that asks for the microphone puts the app into the background, too. Don't reset the recording after it. */
  function fallSilent() {
    if (voice.phase === 'none') stopWord()
    else resetState()
  }

  function playWord() {
    if (isPlaying) return stopWord()
    setIsPlaying(true)
    void playback.play(soundsOf(word, audio || 'word'), { onEnd: () => setIsPlaying(false) })
  }

  function record() {
    if (voice.phase === 'recording') return voice.stopRecording()
    if (voice.phase === 'playing') voice.stopPlaying()
    stopWord()
    void voice.record()
  }

  function playRecording() {
    stopWord()
    if (voice.phase === 'playing') voice.stopPlaying()
    else void voice.play()
  }

  useImperativeHandle(ref, () => ({
    playWord() {
      if (!isPlaying) playWord()
    },
    resetState,
  }))

  const isRecording = voice.phase === 'recording'
  return (
    <View style={styles.row}>
      <RoundButton icon="volume-up" label={t('BUTTON__PLAY')} color={isPlaying && colorPrimary} onPress={playWord} />
      {!hideMicro && (
        <RoundButton
          icon={isRecording ? 'stop' : 'microphone'}
          label={t(isRecording ? 'GLOBAL__FINISHED' : 'BUTTON__RECORD')}
          color={isRecording && colorPrimary}
          text={isRecording ? `${voice.seconds}` : undefined}
          onPress={record}
        />
      )}
      {!hideMicro && (voice.phase === 'recorded' || voice.phase === 'playing') && (
        <RoundButton
          icon="play"
          label={t('BUTTON__PLAY_RECORDING')}
          color={voice.phase === 'playing' && colorPrimary}
          onPress={playRecording}
        />
      )}
    </View>
  )
}

interface RoundButtonProps {
  icon: IconName
  label: string
  /** Fills an active button. */
  color: string | false
  text?: string
  onPress: () => void
}

function RoundButton({ icon, label, color, text, onPress }: RoundButtonProps) {
  const ink = color ? COLORS.WHITE : COLORS.DARK_GREY_2
  return (
    <Touchable
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        text !== undefined && styles.wide,
        !!color && { backgroundColor: color, borderColor: color },
        pressed && styles.pressed,
      ]}
    >
      <Icon name={icon} size={20} color={ink} />
      {text !== undefined && <FixedText style={[styles.text, { color: ink }]}>{text}</FixedText>}
    </Touchable>
  )
}

const { BORDER_RADIUS_SMALL, COLORS, FONT_FAMILIES } = StyleConstants

const styles = StyleSheet.create({
  row: { height: 100, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  button: {
    width: 50,
    height: 50,
    marginHorizontal: ScreenMetrics.SafeArea.vw,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 25,
    borderWidth: 2,
    borderColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.WHITE,
  },
  wide: { width: 75, borderRadius: BORDER_RADIUS_SMALL },
  pressed: { transform: [{ scale: 0.92 }] },
  text: { marginStart: 8, fontSize: 20, fontFamily: FONT_FAMILIES.NORMAL },
})
