import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import ESpeakNg from 'espeak-ng'
import { createMp3Encoder } from 'wasm-media-encoders'
import { canPicoSpeak, speakByPico } from './pico'

const HEADER = 44
const RATE = 22050
const BITRATE = 32
/** What the loudest tenth of a second has at least (RMS). Sentences have more by themselves. */
const LOUDNESS = 0.125
const CACHE = path.join(__dirname, '..', '..', 'node_modules', '.cache', 'speech')

/** Spoken text as mp3, kept between runs. The voice is one of the synthesiser's, the speed in words a minute. */
export async function speak(voice: string, text: string, speed = 135): Promise<Uint8Array> {
  mkdirSync(CACHE, { recursive: true })
  const engine = canPicoSpeak(voice) ? 'pico' : 'espeak'
  const name = createHash('sha1').update([engine, voice, speed, BITRATE, text].join('|')).digest('hex')
  const file = path.join(CACHE, `${name}.mp3`)
  if (!existsSync(file)) {
    // Never half written: the courses' build and running clouds share the folder.
    const written = `${file}.${process.pid}`
    writeFileSync(written, await encode(await pcm(voice, text, speed)))
    renameSync(written, file)
  }
  return new Uint8Array(readFileSync(file))
}

/** Pitch goes from 0 to 99. */
export async function pcm(voice: string, text: string, speed: number, pitch = 50): Promise<Float32Array> {
  const samples = canPicoSpeak(voice)
    ? await speakByPico(voice, text, speed, pitch, RATE)
    : await speakByESpeak(voice, text, speed, pitch)
  if (!samples.some((sample) => sample > 0.02)) throw new Error(`"${text}" was not spoken`)
  return raise(samples)
}

/** Makes a quiet text as loud as others: Pico almost whispers some short words, such as "heiß". */
function raise(samples: Float32Array): Float32Array {
  const length = RATE / 10
  let [energy, most] = [0, 0]
  for (let i = 0; i < samples.length; i++) {
    energy += samples[i] ** 2 - (samples[i - length] ?? 0) ** 2
    most = Math.max(most, energy)
  }
  const loudness = Math.sqrt(most / length)
  return loudness < LOUDNESS ? samples.map((sample) => (sample * LOUDNESS) / loudness) : samples
}

async function speakByESpeak(voice: string, text: string, speed: number, pitch: number): Promise<Float32Array> {
  const options = ['-v', voice, '-s', String(speed), '-p', String(pitch), '-w', 'out.wav']
  const synthesiser = await ESpeakNg({ arguments: [...options, text] })
  const wav: Uint8Array = synthesiser.FS.readFile('out.wav')
  const view = new DataView(wav.buffer, wav.byteOffset, wav.byteLength)
  const samples = new Float32Array((wav.byteLength - HEADER) >> 1)
  for (let i = 0; i < samples.length; i++) samples[i] = view.getInt16(HEADER + 2 * i, true) / 0x8000
  return samples
}

export async function encode(samples: Float32Array): Promise<Uint8Array> {
  const encoder = await createMp3Encoder()
  encoder.configure({ channels: 1, sampleRate: RATE, bitrate: BITRATE })
  const start = encoder.encode([samples]).slice()
  return Buffer.concat([start, encoder.finalize()])
}

export const seconds = (samples: Float32Array) => samples.length / RATE

export const silence = (duration: number) => new Float32Array(Math.round(duration * RATE))
