import { type Ref, useImperativeHandle, useRef } from 'react'
import { ERROR_IDS } from '#/core/errorIds'
import type { Logger } from '#/core/Logger'
import { loadSound, type Sound } from '#/platform/sound'
import { useOnce } from '#/ui/useOnce'

const SOUNDS = {
  'right_answer_4_correct_1.mp3': require('../../../assets/sounds/right_answer_4_correct_1.mp3'),
  'right_answer_4_correct_2.mp3': require('../../../assets/sounds/right_answer_4_correct_2.mp3'),
  'wrong_answer2.mp3': require('../../../assets/sounds/wrong_answer2.mp3'),
  'bonus.mp3': require('../../../assets/sounds/bonus.mp3'),
}

export interface AudioComponentControls {
  /**
   * Plays from the beginning and returns whether it could. `release` frees the sound at its end: it can't be played
   * again. `loops` is how often it is repeated. With -1, it is loaded anew, repeats until it is stopped, and `play` returns
   * nothing.
   */
  play(release?: boolean, volume?: number, loops?: number): boolean | undefined
  resetState(): void
}

interface Props {
  ref?: Ref<AudioComponentControls>
  soundfile: keyof typeof SOUNDS
  logger: Logger
}

/** Ids of the log entries at the end of a playback: released, completed, failed. */
const ONCE = [
  ERROR_IDS.AUDIOCOMPONENT_PLAY_05,
  ERROR_IDS.AUDIOCOMPONENT_PLAY_06,
  ERROR_IDS.AUDIOCOMPONENT_PLAY_07,
] as const
const ENDLESS = [
  ERROR_IDS.AUDIOCOMPONENT_PLAY_02,
  ERROR_IDS.AUDIOCOMPONENT_PLAY_03,
  ERROR_IDS.AUDIOCOMPONENT_PLAY_04,
] as const

/** One of the short sounds that the app itself has. It is loaded when the component appears, so that it plays at once. */
export function AudioComponent({ ref, soundfile, logger }: Props) {
  const held = useRef<Sound>(undefined)
  // A sound that was still loading at a reset is released.
  const latestLoad = useRef(0)

  function resetState() {
    latestLoad.current++
    const sound = held.current
    held.current = undefined
    try {
      sound?.release()
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.AUDIOCOMPONENT_RESET_STATE_01)
    }
  }

  async function load(failureId: string) {
    resetState()
    const thisLoad = latestLoad.current
    try {
      const sound = await loadSound(SOUNDS[soundfile])
      if (thisLoad !== latestLoad.current) return sound.release()
      held.current = sound
      return sound
    } catch (error) {
      logger.logInfo(error, failureId)
    }
  }

  async function run(
    sound: Sound,
    release: boolean,
    options: { volume: number; loops: number },
    [releasedId, completedId, failedId]: typeof ONCE | typeof ENDLESS,
  ) {
    try {
      if ((await sound.play(options)) === 'stopped') return
      logger.logInfo(new Error('playback completed'), completedId)
    } catch (cause) {
      resetState()
      return logger.logInfo(new Error('playback failed due to audio decoding errors', { cause }), failedId)
    }
    if (!release) return
    resetState()
    logger.logInfo(new Error('sound released'), releasedId)
  }

  function play(release = true, volume = 1, loops = 0): boolean | undefined {
    if (loops === -1) {
      void load(ERROR_IDS.AUDIOCOMPONENT_PLAY_01).then(
        (sound) => sound && run(sound, release, { volume, loops }, ENDLESS),
      )
      return
    }
    if (!held.current) {
      logger.logInfo(new Error('soundfile not loaded'), ERROR_IDS.AUDIOCOMPONENT_PLAY_08)
      return false
    }
    void run(held.current, release, { volume, loops }, ONCE)
    return true
  }

  useImperativeHandle(ref, () => ({ play, resetState }))
  useOnce(() => {
    void load(ERROR_IDS.AUDIOCOMPONENT_COMPONENT_WILL_MOUNT_01)
    return resetState
  })
  return null
}
