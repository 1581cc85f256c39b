import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { Resvg } from '@resvg/resvg-js'
import { pcm, seconds, silence } from '../local-cloud/functions/synthesiser.ts'
import type { Course } from './courses.mts'
import { SCENES } from './filmScenes.mts'
import { FILMS, RESOLUTIONS } from './films.mts'
import { plain, readGroup } from './lib/groups.mts'
import { contentFolder, subtitles } from './lib/output.mts'
import { drawScene } from './lib/scenes.mts'

/** Makes the sample films: the scenes of filmScenes.mts, each while its sentence is spoken. */
const [WIDTH, HEIGHT, RATE] = [1280, 720, 15]
const PAUSE = 0.9
const ENTRANCE = 0.35

const words = new Map(readGroup('people').words.map((word) => [word.key, word]))

async function makeFilm(code: Course['code']) {
  const { folder, voice } = FILMS[code]
  const out = path.join(contentFolder, 'files', folder)
  mkdirSync(out, { recursive: true })
  const sound: Float32Array[] = [silence(0.5)]
  const lines: { sentences: Record<string, string>; from: number; to: number }[] = []
  let length = 0.5
  for (const { word } of SCENES) {
    const { sentences } = words.get(word) ?? {}
    if (!sentences) throw new Error(`There is no word "${word}"`)
    const speech = await pcm(voice, plain(sentences[code]), 130, 60)
    lines.push({ sentences, from: length, to: length + seconds(speech) })
    sound.push(speech, silence(PAUSE))
    length += seconds(speech) + PAUSE
  }
  const speechFile = path.join(out, 'speech.f32')
  writeFileSync(
    speechFile,
    Buffer.concat(sound.map(({ buffer, byteOffset, byteLength }) => Buffer.from(buffer, byteOffset, byteLength))),
  )

  function frame(time: number): string {
    const index = Math.max(
      0,
      lines.findLastIndex(({ from }) => time >= from - ENTRANCE),
    )
    const { from, to } = lines[index]
    const spoken = Math.min(Math.max(time - from, 0), to - from)
    const scene = drawScene(SCENES[index], spoken, spoken / (to - from))
    // Until the film is played, its first moment stands on the screen: the first scene doesn't slide in.
    const entered = index === 0 ? 1 : Math.min(1, (time - from + ENTRANCE) / ENTRANCE)
    const shift = (1 - entered) ** 2 * 32
    const before = shift > 0 ? drawScene(SCENES[index - 1], lines[index - 1].to - lines[index - 1].from, 1) : ''
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 18" width="${WIDTH}" height="${HEIGHT}">
      ${before}<svg x="${shift}" width="32" height="18">${scene}</svg></svg>`
  }

  const heights = RESOLUTIONS.map((resolution) => Number.parseInt(resolution, 10))
  // Without `-bf 0` the stream's picture comes late.
  const codec =
    '-c:v libx264 -preset veryslow -tune animation -crf 29 -pix_fmt yuv420p -bf 0 -sc_threshold 0 -force_key_frames expr:gte(t,n_forced*4) -c:a aac -b:a 32k -ar 44100 -shortest -movflags +faststart'
  const split = `[0:v]split=${heights.length}${heights.map((height) => `[s${height}]`).join('')}`
  const scaled = heights.map((height) => `[s${height}]scale=-2:${height}:flags=lanczos[v${height}]`)
  const files = heights.map((height) => `-map [v${height}] -map 1:a ${codec} film-${height}p.mp4`)
  await ffmpeg(
    out,
    `-f rawvideo -pix_fmt rgba -s ${WIDTH}x${HEIGHT} -r ${RATE} -i - -f f32le -ar 22050 -ac 1 -i speech.f32 -filter_complex ${[split, ...scaled].join(';')} ${files.join(' ')}`,
    async (input) => {
      for (let n = 0; n < length * RATE; n++) {
        const { pixels } = new Resvg(frame(n / RATE), { font: { loadSystemFonts: false } }).render()
        if (!input.write(pixels)) await once(input, 'drain')
      }
    },
  )
  for (const resolution of RESOLUTIONS)
    await ffmpeg(
      out,
      `-i film-${resolution}.mp4 -c copy -f hls -hls_time 4 -hls_playlist_type vod -hls_segment_type fmp4 -hls_flags single_file -hls_segment_filename hls-${resolution}.mp4 hls-${resolution}.m3u8`,
    )
  rmSync(speechFile)

  for (const each of Object.keys(lines[0].sentences)) {
    const texts = lines.map(({ sentences, from, to }) => ({ from, to, text: plain(sentences[each]) }))
    writeFileSync(path.join(out, `${each}.srt`), subtitles(texts))
  }
  console.log(`${folder}: ${Math.round(length)} s`)
}

async function ffmpeg(folder: string, options: string, feed?: (input: NodeJS.WritableStream) => Promise<void>) {
  const process = spawn('ffmpeg', ['-y', '-v', 'error', ...options.split(/\s+/)], {
    cwd: folder,
    stdio: ['pipe', 'inherit', 'inherit'],
  })
  const ended = once(process, 'close')
  await feed?.(process.stdin)
  process.stdin.end()
  const [code] = await ended
  if (code !== 0) throw new Error(`ffmpeg ended with ${code}`)
}

for (const code of Object.keys(FILMS) as Course['code'][]) await makeFilm(code)
