import fs from 'node:fs'
import path from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Handler } from './http'
import { findFile, sendFile, typeOf } from './sendFile'

/** Names that change with the content: a browser may keep these files for good. */
const NAME_WITH_HASH = /[.-][0-9a-f]{32}\.\w+$/
/** Scripts, which are sent compressed, as by real hosts: a phone's connection needs it. */
const SHRINKS = /^text/

/** The built web app. Its page stands at every address without a file ending; a missing file stays missing. */
export function webAppHandler(folder: string): Handler {
  const compressed = new Map<string, Buffer>()

  return (exchange) => {
    const { path: address, request, response } = exchange
    if (request.method !== 'GET' && request.method !== 'HEAD') return false
    const file = findFile(folder, path.extname(address) === '' ? 'index.html' : address)
    if (!file) return false
    const isLasting = NAME_WITH_HASH.test(file)
    const headers = { 'Cache-Control': isLasting ? 'public, max-age=31536000, immutable' : 'no-cache' }
    if (isLasting && SHRINKS.test(typeOf(file)) && /\bgzip\b/.test(request.headers['accept-encoding'] ?? '')) {
      const content = compressed.get(file) ?? gzipSync(fs.readFileSync(file))
      compressed.set(file, content)
      response.writeHead(200, { ...headers, 'Content-Type': typeOf(file), 'Content-Encoding': 'gzip' }).end(content)
    } else sendFile(exchange, file, headers)
    return true
  }
}
