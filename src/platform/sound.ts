import { type AudioStatus, createAudioPlayer } from 'expo-audio'
import { Platform } from 'react-native'
import { setAudioMode } from './audioMode'

export interface PlayOptions {
  /** 1 is the normal speed. */
  speed?: number
  /** From 0 to 1. */
  volume?: number
  /** How often the sound is repeated after the first time; -1 repeats it until it is stopped. */
  loops?: number
}

export interface Sound {
  /** In milliseconds. */
  readonly duration: number
  /**
   * Plays from the beginning. Tells how it ended; rejects when it couldn't start, as in a browser before the first
   * touch, or when the file turns out to be damaged.
   */
  play(options?: PlayOptions): Promise<'finished' | 'stopped'>
  setSpeed(speed: number): void
  stop(): void
  /** Stops and frees the sound; it can't be played again. */
  release(): void
}

/** One playing of a sound, until it has ended. */
export interface Run {
  resolve(how: 'finished' | 'stopped'): void
  reject(error: unknown): void
}

let isModeSet = false

/** Takes the address of a file or a required asset. Rejects when the sound can't be decoded. */
export async function loadSound(source: string | number): Promise<Sound> {
  if (!isModeSet) {
    isModeSet = true
    // It plays all the same, if not on a silenced phone.
    await setAudioMode().catch((error) => console.warn('The audio mode could not be set', error))
  }
  const madeAt = Date.now()
  // Otherwise an iPhone ends its audio session a moment after each pause, and with it a recording that has just begun.
  const player = createAudioPlayer(source, { keepAudioSessionActive: true })
  let isReleased = false
  let run: Run | undefined
  let repeats = 0

  const onStatus = ({ didJustFinish, error }: AudioStatus) => {
    if (error) run?.reject(new Error(error))
    if (!didJustFinish || player.loop) return
    if (repeats-- > 0) player.seekTo(0).then(() => run && player.play())
    else run?.resolve('finished')
  }

  /**
   * A short sound that has waited for a second is silent the first time on Android, unless it is prepared again. A seek to
   * where it is already wouldn't do that.
   */
  const rewind = async () => {
    if (Platform.OS === 'android' && Date.now() - madeAt > 500) await player.seekTo(0.001)
    await player.seekTo(0)
  }

  const stop = () => {
    run?.resolve('stopped')
    run = undefined
    if (!isReleased) player.pause()
  }

  /** `remove` alone leaves Android's decoder, of which there are few, to the garbage collection. */
  const free = () => {
    isReleased = true
    player.remove()
    player.release()
  }

  const release = () => {
    stop()
    if (!isReleased) free()
  }

  try {
    await new Promise<void>((resolve, reject) => {
      if (player.isLoaded) return resolve()
      const subscription = player.addListener('playbackStatusUpdate', ({ isLoaded, error }) => {
        if (!isLoaded && !error) return
        subscription.remove()
        if (error) reject(new Error(error))
        else resolve()
      })
    })
  } catch (error) {
    free()
    throw error
  }
  player.addListener('playbackStatusUpdate', onStatus)

  return {
    duration: player.duration * 1000,
    play({ speed = 1, volume = 1, loops = 0 }: PlayOptions = {}) {
      stop()
      player.volume = volume
      player.loop = loops < 0
      player.setPlaybackRate(speed)
      repeats = loops
      return new Promise((resolve, reject) => {
        const own = { resolve, reject }
        run = own
        const start = () => {
          // It may have been stopped meanwhile.
          if (run === own) player.play()
        }
        rewind().then(start).catch(reject)
      })
    },
    setSpeed(speed) {
      if (!isReleased) player.setPlaybackRate(speed)
    },
    stop,
    release,
  }
}
