import type { Logger } from '#/core/Logger'
import { loadSound, type Sound } from '#/platform/sound'

/** Under which ids the failures of a playback are logged, one for the first sound and one for those after it. */
export interface PlaybackReports {
  loading: readonly [first: string, next: string]
  decoding?: readonly [first: string, next?: string]
  /** A stop came after a sound had ended and before the next one was there. */
  left?: readonly [id: string, message: string]
}

interface PlaybackOptions {
  speed?: number
  /** Gets how long all sounds will take, in ms. So with it, the first plays only when every sound is loaded. */
  onStart?(duration: number): void
  /** All has been played, or can't be. Not called after a stop. */
  onEnd?(): void
}

/**
 * Plays sounds one after another, one playback at a time. Each start and each stop has a new number: a sound that was
 * loaded under an older one is freed unplayed.
 */
export class Playback {
  private number = 0
  private sounds: Sound[] = []

  constructor(
    private readonly logger: Logger,
    private readonly reports: PlaybackReports,
    private readonly beforePlay = () => {},
  ) {}

  /** Stops and frees all sounds. */
  stop(): void {
    this.number++
    const sounds = this.sounds
    this.sounds = []
    for (const sound of sounds) sound.release()
  }

  /** Resolves when the first sound plays or none will. */
  async play(addresses: readonly string[], options: PlaybackOptions = {}): Promise<void> {
    this.beforePlay()
    this.stop()
    const { number } = this
    const loads = addresses.map((address, index) => this.load(address, index, number))
    const [first, ...others] = options.onStart ? await Promise.all(loads) : [await loads[0]]
    if (number !== this.number) return
    if (!first) {
      this.stop()
      return options.onEnd?.()
    }
    const { speed = 1 } = options
    options.onStart?.([first, ...others].reduce((sum, sound) => sum + (sound?.duration ?? 0), 0) / speed)
    void this.run(loads, options, number)
  }

  private async load(address: string, index: number, number: number): Promise<Sound | undefined> {
    try {
      if (!address) throw new Error('The word has no such sound')
      const sound = await loadSound(address)
      if (number === this.number) this.sounds.push(sound)
      else sound.release()
      return sound
    } catch (error) {
      this.logger.logInfo(error, this.reports.loading[Math.min(index, 1)])
    }
  }

  private async run(loads: Promise<Sound | undefined>[], { speed, onEnd }: PlaybackOptions, number: number) {
    const { decoding, left } = this.reports
    for (const [index, load] of loads.entries()) {
      const sound = await load
      if (number !== this.number) {
        if (left && index > 0) this.logger.logInfo(new Error(left[1]), left[0])
        return
      }
      if (!sound) break
      try {
        if ((await sound.play({ speed })) === 'stopped') return
      } catch (cause) {
        const id = decoding?.[Math.min(index, 1)]
        if (id) this.logger.logInfo(new Error('playback failed due to audio decoding errors', { cause }), id)
        break
      }
    }
    if (number !== this.number) return
    this.stop()
    onEnd?.()
  }
}
