import path from 'node:path'
import type { Handler } from './http'
import { findFile, sendFile } from './sendFile'

/** Names that change with the content: a browser may keep these files for good. */
const NAME_WITH_HASH = /[.-][0-9a-f]{32}\.\w+$/

/** The built web app. Its page stands at every address without a file ending; a missing file stays missing. */
export function webAppHandler(folder: string): Handler {
  return (exchange) => {
    const { path: address, request } = exchange
    if (request.method !== 'GET' && request.method !== 'HEAD') return false
    const file = findFile(folder, path.extname(address) === '' ? 'index.html' : address)
    if (!file) return false
    const caching = NAME_WITH_HASH.test(file) ? 'public, max-age=31536000, immutable' : 'no-cache'
    sendFile(exchange, file, { 'Cache-Control': caching })
    return true
  }
}
