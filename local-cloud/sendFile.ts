import fs from 'node:fs'
import path from 'node:path'
import { pipeline } from 'node:stream'
import type { Exchange } from './http'

const TYPES: Record<string, string> = {
  css: 'text/css; charset=utf-8',
  gif: 'image/gif',
  html: 'text/html; charset=utf-8',
  ico: 'image/x-icon',
  jpeg: 'image/jpeg',
  jpg: 'image/jpeg',
  js: 'text/javascript; charset=utf-8',
  json: 'application/json; charset=utf-8',
  m3u8: 'application/vnd.apple.mpegurl',
  m4a: 'audio/mp4',
  map: 'application/json; charset=utf-8',
  mp3: 'audio/mpeg',
  mp4: 'video/mp4',
  otf: 'font/otf',
  png: 'image/png',
  srt: 'text/plain; charset=utf-8',
  svg: 'image/svg+xml',
  ts: 'video/mp2t',
  ttf: 'font/ttf',
  txt: 'text/plain; charset=utf-8',
  wasm: 'application/wasm',
  wav: 'audio/wav',
  webm: 'video/webm',
  webp: 'image/webp',
  woff: 'font/woff',
  woff2: 'font/woff2',
  zip: 'application/zip',
}

export function typeOf(file: string): string {
  return TYPES[path.extname(file).slice(1).toLowerCase()] ?? 'application/octet-stream'
}

/** The file's place below the folder, or null when there is no such file or the name leaves the folder. */
export function findFile(folder: string, name: string): string | null {
  if (name.includes('\0')) return null
  const file = path.resolve(folder, `./${name}`)
  if (!file.startsWith(path.resolve(folder) + path.sep)) return null
  return fs.statSync(file, { throwIfNoEntry: false })?.isFile() ? file : null
}

/** Sends a file or the part asked for; players of sound and video rely on parts. */
export function sendFile({ request, response }: Exchange, file: string, headers: Record<string, string>): void {
  const { size, mtimeMs } = fs.statSync(file)
  const etag = `"${size.toString(36)}-${Math.floor(mtimeMs).toString(36)}"`
  const all = { 'Content-Type': typeOf(file), 'Accept-Ranges': 'bytes', ETag: etag, ...headers }
  if (request.headers['if-none-match'] === etag) {
    response.writeHead(304, all).end()
    return
  }
  const range = readRange(request.headers.range, size)
  if (range && range.start > range.end) {
    response.writeHead(416, { 'Content-Range': `bytes */${size}` }).end()
    return
  }
  const { start, end } = range ?? { start: 0, end: size - 1 }
  response.writeHead(range ? 206 : 200, {
    ...all,
    'Content-Length': end - start + 1,
    ...(range && { 'Content-Range': `bytes ${start}-${end}/${size}` }),
  })
  if (request.method === 'HEAD' || size === 0) response.end()
  // A client that goes away in the middle is no failure of ours.
  else pipeline(fs.createReadStream(file, { start, end }), response, () => {})
}

function readRange(header: string | undefined, size: number): { start: number; end: number } | null {
  const [, first, last] = header?.match(/^bytes=(\d*)-(\d*)$/) ?? []
  if (!first && !last) return null
  if (!first) return { start: Math.max(0, size - Number(last)), end: size - 1 }
  return { start: Number(first), end: last ? Math.min(Number(last), size - 1) : size - 1 }
}
