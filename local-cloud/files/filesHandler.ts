import type { IncomingMessage } from 'node:http'
import { photoPath } from '../../src/backend/photoPath'
import type { Accounts } from '../accounts/Accounts'
import { RequestError } from '../database/Tree'
import { type Handler, HttpError, readBody, send } from '../http'
import { sendFile } from '../sendFile'
import type { Files, StoredFile } from './Files'
import { isPacked } from './packing'

const refuse = (status: number, message: string) => new HttpError(status, { error: { code: status, message } })

/** Learners upload nothing but the photo of their profile. All else belongs to the courses: read by anybody. */
const isOfLearners = (storagePath: string) => /^\/*Users\//.test(storagePath)

/** In bytes: other users load each upload. */
const LARGEST_UPLOAD = 1_000_000

/** The web interface of the file storage: metadata, download and upload. */
export function filesHandler(files: Files, accounts: Accounts): Handler {
  function userOf(request: IncomingMessage): string | null {
    const [, token] = request.headers.authorization?.match(/^Firebase (.+)$/) ?? []
    if (!token) return null
    try {
      return accounts.verify(token).sub
    } catch (error) {
      if (error instanceof RequestError) throw refuse(401, error.message)
      throw error
    }
  }

  function checkOwner(request: IncomingMessage, storagePath: string): void {
    const user = userOf(request)
    if (!user) throw refuse(401, 'Sign in first')
    if (storagePath !== photoPath(user)) throw refuse(403, 'Permission denied')
  }

  const describe = ({ file, path, size, ...rest }: StoredFile, bucket: string) => ({
    name: path,
    bucket,
    size: String(size),
    ...rest,
    updated: rest.timeCreated,
    downloadTokens: files.tokenFor(path),
  })

  return async (exchange) => {
    const { request, response, url } = exchange
    const [, bucket, name] = url.pathname.match(/^\/v0\/b\/([^/]+)\/o(?:\/(.+))?$/) ?? []
    if (!bucket) return false

    if (request.method === 'POST' && !name) {
      const storagePath = url.searchParams.get('name') ?? ''
      checkOwner(request, storagePath)
      const { content, contentType } = readUpload(request, await readBody(request))
      if (content.length > LARGEST_UPLOAD) throw refuse(403, 'Permission denied')
      files.save(storagePath, content, contentType)
      send(response, 200, describe(files.find(storagePath) as StoredFile, bucket))
      return true
    }

    if (request.method === 'DELETE' && name) {
      const storagePath = decodeURIComponent(name)
      checkOwner(request, storagePath)
      if (!files.find(storagePath)) throw refuse(404, 'Not Found.')
      files.delete(storagePath)
      send(response, 200, {})
      return true
    }

    if (!name || (request.method !== 'GET' && request.method !== 'HEAD')) throw refuse(400, 'Unknown request')
    const storagePath = decodeURIComponent(name)
    const byAddress = url.searchParams.get('token') === files.tokenFor(storagePath)
    if (!byAddress && isOfLearners(storagePath) && !userOf(request)) throw refuse(403, 'Permission denied')
    const found = files.find(storagePath)
    if (!found) throw refuse(404, 'Not Found.')
    if (url.searchParams.get('alt') !== 'media') send(response, 200, describe(found, bucket))
    else {
      const headers = {
        'Content-Type': found.contentType,
        'Cache-Control': 'no-cache',
        // The app lives at the same address: nothing that a user has uploaded may run there.
        'Content-Security-Policy': 'sandbox',
      }
      const takesPacked = isPacked(found.path) && /\bgzip\b/.test(request.headers['accept-encoding'] ?? '')
      if (takesPacked) response.writeHead(200, { ...headers, 'Content-Encoding': 'gzip' }).end(files.readPacked(found))
      else sendFile(exchange, found.file, headers)
    }
    return true
  }
}

interface Upload {
  /** Where the file goes, if its description says so. */
  name: string
  content: Buffer
  isPacked: boolean
  contentType?: string
}

/** An upload has two parts: a description, and the file. */
export function readUpload(request: IncomingMessage, body: Buffer): Upload {
  const [, boundary] = request.headers['content-type']?.match(/^multipart\/related; *boundary="?([^";]+)"?$/) ?? []
  if (!boundary) throw refuse(400, 'Only uploads of two parts are known here')
  const separator = Buffer.from(`\r\n--${boundary}`)
  const endOfHead = '\r\n\r\n'
  const descriptionStart = body.indexOf(endOfHead)
  const descriptionEnd = body.indexOf(separator, descriptionStart)
  const contentStart = body.indexOf(endOfHead, descriptionEnd)
  const contentEnd = body.lastIndexOf(separator)
  if (descriptionStart < 0 || descriptionEnd < 0 || contentStart < 0 || contentEnd < contentStart + endOfHead.length) {
    throw refuse(400, 'The upload is incomplete')
  }
  try {
    const description = body.toString('utf8', descriptionStart + endOfHead.length, descriptionEnd)
    const { name, contentType, contentEncoding } = JSON.parse(description)
    return {
      name: String(name),
      content: body.subarray(contentStart + endOfHead.length, contentEnd),
      isPacked: contentEncoding === 'gzip',
      contentType: /^[\w.+-]+\/[\w.+-]+$/.test(contentType) ? contentType : undefined,
    }
  } catch {
    throw refuse(400, 'The description can’t be read')
  }
}
