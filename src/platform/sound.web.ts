import { Asset } from 'expo-asset'
import type { PlayOptions, Run, Sound } from './sound'

const errorOf = (audio: HTMLAudioElement) => new Error(audio.error?.message || 'The sound can’t be decoded')

const waitForEvent = (audio: HTMLAudioElement, event: 'canplay' | 'timeupdate') =>
  new Promise<void>((resolve, reject) => {
    audio[`on${event}`] = () => resolve()
    audio.onerror = () => reject(errorOf(audio))
  })

/**
 * Safari only plays players that were once told to load during a tap. Most sounds come later, so some players are kept
 * ready for them, and come back after their sound: a user who swipes cards away may not tap for a whole round.
 */
const players: HTMLAudioElement[] = []
const READY = 8

function keepReady() {
  while (players.length < READY) players.push(new Audio())
  for (const audio of players) audio.load()
}
// Not at the end of a touch: that of a swipe is no tap.
for (const tap of ['click', 'keydown']) window.addEventListener(tap, keepReady, true)

export async function loadSound(source: string | number): Promise<Sound> {
  const audio = players.pop() ?? new Audio()
  audio.src = typeof source === 'string' ? source : Asset.fromModule(source).uri
  audio.preload = 'auto'
  audio.load()
  await waitForEvent(audio, 'canplay')
  if (!Number.isFinite(audio.duration)) {
    // A browser's recording has no duration until a seek to its end.
    audio.currentTime = Number.MAX_SAFE_INTEGER
    await waitForEvent(audio, 'timeupdate')
  }

  let run: Run | undefined
  let repeats = 0
  const start = () => {
    const started = run
    audio.play().catch((error) => started?.reject(error))
  }

  audio.onended = () => {
    if (repeats-- > 0) start()
    else run?.resolve('finished')
  }
  audio.onerror = () => run?.reject(errorOf(audio))

  const stop = () => {
    // Once released, the player may have another sound.
    if (!run) return
    run.resolve('stopped')
    run = undefined
    audio.pause()
  }

  return {
    duration: audio.duration * 1000,
    play({ speed = 1, volume = 1, loops = 0 }: PlayOptions = {}) {
      stop()
      audio.currentTime = 0
      audio.defaultPlaybackRate = speed
      audio.playbackRate = speed
      audio.volume = volume
      audio.loop = loops < 0
      repeats = loops
      return new Promise((resolve, reject) => {
        run = { resolve, reject }
        start()
      })
    },
    setSpeed(speed) {
      audio.playbackRate = speed
    },
    stop,
    release() {
      stop()
      audio.onended = null
      audio.onerror = null
      audio.removeAttribute('src')
      audio.load()
      players.push(audio)
    },
  }
}
