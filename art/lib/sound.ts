// Short sounds of struck bars, like a small marimba: notes in, mp3 out.
import { createMp3Encoder } from 'wasm-media-encoders'

const RATE = 44100

export interface Note {
  /** Seconds from the beginning. */
  at: number
  /** "C5" is 523 Hz. */
  pitch: string
  level: number
  /** Seconds until it has faded to a third. */
  ring?: number
}

/** What a bar of wood sounds like: overtones, how loud they are, and how much of its ring they last. */
type Timbre = readonly (readonly [overtone: number, level: number, ring: number])[]

export const BRIGHT: Timbre = [
  [1, 1, 1],
  [2, 0.1, 0.7],
  [4, 0.2, 0.25],
  [9.8, 0.05, 0.08],
]
/** Struck with a soft mallet and held: small speakers hear its second and third overtone. */
export const MUTED: Timbre = [
  [1, 1, 1],
  [2, 0.34, 0.9],
  [3, 0.16, 0.6],
]

const SEMITONES: Record<string, number> = { C: -9, D: -7, E: -5, F: -4, G: -2, A: 0, B: 2 }
const frequency = (pitch: string) => 440 * 2 ** (SEMITONES[pitch[0]] / 12 + Number(pitch[1]) - 4)

/** No click at the beginning: the mallet takes a moment to press. */
const ATTACK = 0.004

function strike({ at, pitch, level, ring = 0.16 }: Note, timbre: Timbre, samples: Float32Array) {
  const start = Math.round(at * RATE)
  for (let i = start; i < samples.length; i++) {
    const time = (i - start) / RATE
    const press = time < ATTACK ? Math.sin((time / ATTACK) * (Math.PI / 2)) ** 2 : 1
    for (const [overtone, loudness, share] of timbre)
      samples[i] +=
        level *
        press *
        loudness *
        Math.exp(-time / (ring * share)) *
        Math.sin(2 * Math.PI * frequency(pitch) * overtone * time)
  }
}

/** A little of a room: four soft reflections, so that notes don't end dry. */
function room(samples: Float32Array): Float32Array {
  const result = Float32Array.from(samples)
  for (const [delay, level] of [
    [0.023, 0.13],
    [0.041, 0.1],
    [0.067, 0.07],
    [0.103, 0.045],
  ]) {
    const distance = Math.round(delay * RATE)
    for (let i = distance; i < result.length; i++) result[i] += samples[i - distance] * level
  }
  return result
}

/** `peak` is the loudest sample, of 1. */
export async function sound(notes: readonly Note[], timbre: Timbre, length: number, peak: number): Promise<Uint8Array> {
  const dry = new Float32Array(Math.round(length * RATE))
  for (const note of notes) strike(note, timbre, dry)
  const samples = room(dry)
  const loudest = samples.reduce((most, value) => Math.max(most, Math.abs(value)), 0)
  const fade = 0.06 * RATE
  for (let i = 0; i < samples.length; i++) samples[i] *= (peak / loudest) * Math.min(1, (samples.length - 1 - i) / fade)

  const encoder = await createMp3Encoder()
  encoder.configure({ channels: 1, sampleRate: RATE, vbrQuality: 3 })
  const parts = [Uint8Array.from(encoder.encode([samples])), Uint8Array.from(encoder.finalize())]
  return Buffer.concat(parts)
}
