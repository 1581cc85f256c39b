import { useEffect, useRef, useState } from 'react'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import type { Logger } from '#/core/Logger'
import { alert } from '#/platform/alerts'
import { getMicrophonePermission, requestMicrophone, startRecording } from '#/platform/recording'
import { loadSound, type Sound } from '#/platform/sound'
import { type TextKey, t } from '#/texts/texts'

type Recorder = Awaited<ReturnType<typeof startRecording>>

const explain = (title: TextKey, message: TextKey) =>
  new Promise<void>((resolve) =>
    alert(t(title), t(message, { forkName: AppConfig.FORK_NAME }), [{ text: t('ALERT__OK'), onPress: resolve }]),
  )

/** Explains what the microphone is for before the system asks, and says why nothing happens after a refusal. */
async function askForMicrophone(): Promise<boolean> {
  const permission = await getMicrophonePermission()
  if (permission === 'granted') return true
  if (permission === 'undetermined') {
    await explain('ALERT__ASK_PERMISSION_RECORD_AUDIO_TITLE', 'ALERT__ASK_PERMISSION_RECORD_AUDIO_MESSAGE')
    if (await requestMicrophone()) return true
  }
  void explain('ALERT__NO_PERMISSION_RECORD_AUDIO_TITLE', 'ALERT__NO_PERMISSION_RECORD_AUDIO_MESSAGE')
  return false
}

const tellOfMissingMicrophone = () => void explain('ALERT__ERROR_TITLE', 'ALERT_RECORDING__NO_MICROPHONE')

/** Records the learner's voice and plays it back. There is one recording at most, and it goes with the component. */
export function useVoiceRecording(logger: Logger) {
  const [phase, setPhase] = useState<'none' | 'recording' | 'recorded' | 'playing'>('none')
  const [seconds, setSeconds] = useState(0)
  const recorder = useRef<Promise<Recorder>>(undefined)
  const recording = useRef<Promise<string>>(undefined)
  const player = useRef<Sound>(undefined)
  // Counts up when an earlier step, which may still wait for the device or the learner, has become pointless.
  const latestStep = useRef(0)

  useEffect(() => {
    if (phase !== 'recording') return
    const timer = setInterval(() => setSeconds((last) => last + 1), 1000)
    return () => clearInterval(timer)
  }, [phase])

  async function record() {
    const step = ++latestStep.current
    if (!(await askForMicrophone()) || step !== latestStep.current) return
    recording.current = undefined
    setSeconds(0)
    setPhase('recording')
    logger.logEvent('microphone_button_pressed')
    const starting = startRecording()
    recorder.current = starting
    try {
      await starting
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.AUDIOCONTAINER_RECORD_01)
      if (recorder.current !== starting) return
      recorder.current = undefined
      setPhase('none')
      tellOfMissingMicrophone()
    }
  }

  /** The recorder goes on for a moment, so that the last sound isn't cut off. */
  function endRecording() {
    const running = recorder.current
    if (!running) return
    recorder.current = undefined
    const own = new Promise((resolve) => setTimeout(resolve, 100)).then(() => running).then((started) => started.stop())
    recording.current = own
    own.catch((error) => {
      logger.logWarning(error, 'error_stopping_recording')
      if (recording.current !== own) return
      // The learner may be waiting to hear it already.
      latestStep.current++
      setPhase('none')
      tellOfMissingMicrophone()
    })
  }

  function stopRecording() {
    endRecording()
    setPhase('recorded')
  }

  async function play() {
    const step = ++latestStep.current
    setPhase('playing')
    try {
      const sound = await loadSound((await recording.current) ?? '')
      if (step === latestStep.current) {
        player.current = sound
        await sound.play()
      }
      sound.release()
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.AUDIOCONTAINER_PLAY_RECORDING_01)
    }
    if (step === latestStep.current) setPhase('recorded')
  }

  function stopPlaying() {
    latestStep.current++
    player.current?.stop()
    player.current = undefined
    setPhase('recorded')
  }

  /** Stops everything and forgets the recording. */
  function reset() {
    stopPlaying()
    endRecording()
    recording.current = undefined
    setPhase('none')
  }

  const latestReset = useRef(reset)
  latestReset.current = reset
  useEffect(() => () => latestReset.current(), [])

  return { phase, seconds, record, stopRecording, play, stopPlaying, reset }
}
