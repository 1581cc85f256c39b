import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { Resvg } from '@resvg/resvg-js'
import { pcm, seconds, silence } from '../local-cloud/functions/synthesiser.ts'
import { FILM, FILM_FOLDER, RESOLUTIONS } from './films.mts'
import { plain, readGroup } from './lib/groups.mts'
import { contentFolder, subtitles } from './lib/output.mts'
import { draw } from './lib/pictures.mts'

/** Makes the sample film: pictures of a group that fall into place and nod while their sentences are spoken. */
const [WIDTH, HEIGHT, RATE] = [1280, 720, 15]
const GROUNDS = ['#dff3ff', '#fff3d6', '#e6f7e0', '#fde7ef']
const PAUSE = 0.9
const out = path.join(contentFolder, 'files', FILM_FOLDER)
mkdirSync(out, { recursive: true })

const sound: Float32Array[] = [silence(0.5)]
const scenes: { body: string; from: number; to: number }[] = []
const words = readGroup(FILM.group).words.filter(({ key }) => FILM.words.includes(key))
let length = 0.5
for (const word of words) {
  const speech = await pcm('en-gb', plain(word.sentences.en), 130, 60)
  scenes.push({ body: draw(word.picture), from: length, to: length + seconds(speech) })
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
    scenes.findLastIndex(({ from }) => time >= from - 0.4),
  )
  const { body, from, to } = scenes[index]
  // Until the film is played, its first moment stands on the screen.
  const age = index === 0 ? 1 : Math.min(1, (time - from + 0.4) / 0.35)
  const drop = (1 - age) ** 2 * -18
  const nod = time > from && time < to ? Math.sin((time - from) * 9) * 2.5 : 0
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 18" width="${WIDTH}" height="${HEIGHT}">
    <rect width="32" height="18" fill="${GROUNDS[index % GROUNDS.length]}"/>
    <ellipse cx="16" cy="16.3" rx="${5 * age}" ry=".7" fill="#0002"/>
    <g transform="translate(9.5 ${2.6 + drop}) rotate(${nod} 6.5 13) scale(.42)">${body}</g></svg>`
}

async function ffmpeg(options: string, feed?: (input: NodeJS.WritableStream) => Promise<void>) {
  const process = spawn('ffmpeg', ['-y', '-v', 'error', ...options.split(/\s+/)], {
    cwd: out,
    stdio: ['pipe', 'inherit', 'inherit'],
  })
  const ended = once(process, 'close')
  await feed?.(process.stdin)
  process.stdin.end()
  const [code] = await ended
  if (code !== 0) throw new Error(`ffmpeg ended with ${code}`)
}

const heights = RESOLUTIONS.map((resolution) => Number.parseInt(resolution, 10))
// Without `-bf 0` the stream's picture comes late.
const codec =
  '-c:v libx264 -preset veryslow -tune animation -crf 29 -pix_fmt yuv420p -bf 0 -sc_threshold 0 -force_key_frames expr:gte(t,n_forced*4) -c:a aac -b:a 32k -ar 44100 -shortest -movflags +faststart'
const split = `[0:v]split=${heights.length}${heights.map((height) => `[s${height}]`).join('')}`
const scaled = heights.map((height) => `[s${height}]scale=-2:${height}:flags=lanczos[v${height}]`)
const files = heights.map((height) => `-map [v${height}] -map 1:a ${codec} film-${height}p.mp4`)
await ffmpeg(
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
    `-i film-${resolution}.mp4 -c copy -f hls -hls_time 4 -hls_playlist_type vod -hls_segment_type fmp4 -hls_flags single_file -hls_segment_filename hls-${resolution}.mp4 hls-${resolution}.m3u8`,
  )
rmSync(speechFile)

for (const code of Object.keys(words[0].sentences)) {
  const lines = words.map(({ sentences }, index) => ({ ...scenes[index], text: plain(sentences[code]) }))
  writeFileSync(path.join(out, `${code}.srt`), subtitles(lines))
}
console.log(`${Math.round(length)} s`)
