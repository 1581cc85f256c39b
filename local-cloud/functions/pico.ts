import { execFile } from 'node:child_process'
import path from 'node:path'
import { promisify } from 'node:util'

const LANGUAGES = ['de', 'en', 'es', 'fr', 'it']
const PROGRAM = path.join(__dirname, 'picoProcess.mjs')
const RATE = 16000
const TIMEOUT = 30_000

const languageOf = (voice: string) => voice.slice(0, 2)

export const canPicoSpeak = (voice: string) => LANGUAGES.includes(languageOf(voice))

/** Speaks by SVOX Pico as fast, as high and as loud as eSpeak would. */
export async function speakByPico(voice: string, text: string, speed: number, pitch: number, rate: number) {
  const levels = [speed * 0.63, 100 * 2 ** ((pitch - 50) / 50), 37].map((level) => level.toFixed())
  const { stdout } = await promisify(execFile)(process.execPath, [PROGRAM, languageOf(voice), text, ...levels], {
    encoding: 'buffer',
    maxBuffer: Number.POSITIVE_INFINITY,
    timeout: TIMEOUT,
  })
  const samples = new Int16Array(new Uint8Array(stdout).buffer)
  return resample(
    Float32Array.from(samples, (sample) => sample / 0x8000),
    rate,
  )
}

/** Raises the rate by a windowed sinc, which keeps an "s" clear. */
function resample(samples: Float32Array, rate: number): Float32Array {
  const reach = 16
  return new Float32Array(Math.floor((samples.length * rate) / RATE)).map((_, index) => {
    const at = (index * RATE) / rate
    let sum = 0
    for (let i = Math.max(0, Math.ceil(at - reach)); i < Math.min(samples.length, at + reach); i++) {
      const x = Math.PI * (at - i)
      sum += samples[i] * (x === 0 ? 1 : (Math.sin(x) / x) * Math.cos(x / reach / 2) ** 2)
    }
    return sum
  })
}
