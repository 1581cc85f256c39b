import { type Ref, useImperativeHandle } from 'react'
import { ERROR_IDS } from '#/core/errorIds'
import type { Logger } from '#/core/Logger'
import type { WordModel } from '#/core/records/WordModel'
import type { PlaybackReports } from '#/ui/sound/Playback'
import { usePlayback } from '#/ui/sound/usePlayback'
import { soundsOf } from './wordFiles'

export interface AudioPlayContainerInvisibleControls {
  /** From the beginning, also while it plays. */
  playWord(): void
  resetState(): void
}

interface Props {
  ref?: Ref<AudioPlayContainerInvisibleControls>
  word: WordModel
  audio?: 'word' | 'sentence' | 'both'
  logger: Logger
}

const REPORTS: PlaybackReports = {
  loading: [ERROR_IDS.AUDIOPLAYCONTAINERINVISIBLE_PLAY_WORD_01, ERROR_IDS.AUDIOPLAYCONTAINERINVISIBLE_PLAY_WORD_02],
  decoding: [ERROR_IDS.AUDIOPLAYCONTAINERINVISIBLE_PLAY_WORD_04],
  left: [ERROR_IDS.AUDIOPLAYCONTAINERINVISIBLE_PLAY_WORD_03, 'card left before sentence was played'],
}

/** Plays a word without showing a button for it. */
export function AudioPlayContainerInvisible({ ref, word, audio = 'word', logger }: Props) {
  const playback = usePlayback(logger, REPORTS)
  useImperativeHandle(ref, () => ({
    playWord: () => void playback.play(soundsOf(word, audio)),
    resetState: () => playback.stop(),
  }))
  return null
}
