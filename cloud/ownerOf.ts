import { createHash } from 'node:crypto'
import { setTimeout as pause } from 'node:timers/promises'
import { decodeFields, encodeFields, type Fields } from '../local-cloud/documentValues'
import { isPacked, pack } from '../local-cloud/files/packing'
import { typeOf } from '../local-cloud/sendFile'
import type { Owner } from './Owner'

export interface Project {
  id: string
  databaseUrl: string
  bucket: string
  /** Of a user who may write everything. It is asked for again when it is refused: Google's expire after an hour. */
  getToken: () => string
  /** Where a cloud of this machine answers in place of Google. */
  localUrl?: string
}

export const localProject = (url: string, token: string): Project => ({
  id: 'local',
  bucket: 'local',
  databaseUrl: url,
  localUrl: url,
  getToken: () => token,
})

const DOCUMENTS_AT_ONCE = 200

/** After these, a service that was too busy for a request is asked again. The database takes 64 MB in a minute. */
const PAUSES_MS = [1000, 5000, 20_000, 60_000]
const isBusy = ({ status }: Response) => status === 429 || status >= 500

interface FoundDocument {
  /** The last of many answers names none. */
  document?: { name: string; fields?: Record<string, never> }
}

interface FoundFiles {
  items?: { name: string; md5Hash?: string }[]
  nextPageToken?: string
}

interface FoundAccounts {
  users?: { localId: string }[]
  nextPageToken?: string
}

/** Talks to a project's services as its owner. */
export function ownerOf({ id, databaseUrl, bucket, getToken, localUrl }: Project): Owner {
  let token: string | undefined
  async function send(method: string, url: string, body?: string | Blob, headers: Record<string, string> = {}) {
    token ??= getToken()
    const used = token
    const request = async ([next, ...later] = PAUSES_MS): Promise<Response> => {
      const response = await fetch(url, {
        method,
        body,
        headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json', ...headers },
      }).catch((error: Error) => {
        const host = new URL(url).host
        throw new Error(`No connection to ${host} (${error.message}). Begin again: that brings what is missing.`)
      })
      if (!next || !isBusy(response)) return response
      await pause(next)
      return request(later)
    }
    let response = await request()
    if (response.status === 401) {
      // Another request may have asked meanwhile.
      if (token === used) token = getToken()
      response = await request()
    }
    if (!response.ok) throw new Error(`${new URL(url).host} answered ${response.status}: ${await response.text()}`)
    return response.text()
  }
  const addressOf = (service: string) => localUrl ?? `https://${service}.googleapis.com`
  /** Google's own tools sign in for no project in particular, so this one is named. */
  const header = { 'X-Goog-User-Project': id }
  const database = databaseUrl.replace(/\/$/, '')
  const store = `projects/${id}/databases/(default)/documents`
  const askStore = (method: string, body: object) =>
    send('POST', `${addressOf('firestore')}/v1/${store}:${method}`, JSON.stringify(body), header)

  return {
    async readDatabase(path, range) {
      const [startAt, endAt] = [JSON.stringify(range?.first), JSON.stringify(range?.last)]
      const query = range ? `?${new URLSearchParams({ orderBy: '"$key"', startAt, endAt })}` : ''
      // The path may hold names that learners chose.
      const address = path.split('/').map(encodeURIComponent).join('/')
      return JSON.parse(await send('GET', `${database}/${address}.json${query}`))
    },

    async writeDatabase(values) {
      await send('PATCH', `${database}/.json?print=silent`, JSON.stringify(values))
    },

    async readDocuments(collection) {
      const query = { structuredQuery: { from: [{ collectionId: collection }] } }
      const found: FoundDocument[] = JSON.parse(await askStore('runQuery', query))
      const documents: Record<string, Fields> = {}
      for (const { document } of found)
        if (document)
          documents[document.name.slice(document.name.lastIndexOf('/') + 1)] = decodeFields(document.fields ?? {})
      return documents
    },

    async writeDocuments(changes) {
      const writes = changes.map(({ collection, id, fields }) => ({
        update: { name: `${store}/${collection}/${id}`, fields: encodeFields(fields) },
      }))
      for (let start = 0; start < writes.length; start += DOCUMENTS_AT_ONCE)
        await askStore('commit', { writes: writes.slice(start, start + DOCUMENTS_AT_ONCE) })
    },

    async readChecksums(start) {
      const checksums: Record<string, string> = {}
      const query = new URLSearchParams({ prefix: start, fields: 'items(name,md5Hash),nextPageToken' })
      let page: string | undefined
      do {
        if (page) query.set('pageToken', page)
        const answer = await send('GET', `${addressOf('storage')}/storage/v1/b/${bucket}/o?${query}`, undefined, header)
        const { items = [], nextPageToken }: FoundFiles = JSON.parse(answer)
        for (const { name, md5Hash = '' } of items) checksums[name] = md5Hash
        page = nextPageToken
      } while (page)
      return checksums
    },

    async writeFile(name, content) {
      const description = {
        name,
        contentType: typeOf(name),
        contentEncoding: isPacked(name) ? 'gzip' : undefined,
        cacheControl: 'no-cache',
        // A part of the file's address, which is to stay the same. It is no secret, as everybody may read these files.
        metadata: { firebaseStorageDownloadTokens: createHash('sha256').update(name).digest('hex') },
      }
      const boundary = 'a-part-of-this-upload'
      const head = `--${boundary}\r\nContent-Type: application/json\r\n\r\n${JSON.stringify(description)}\r\n`
      const body = new Blob([
        `${head}--${boundary}\r\nContent-Type: ${description.contentType}\r\n\r\n`,
        pack(name, content) as Uint8Array<ArrayBuffer>,
        `\r\n--${boundary}--`,
      ])
      await send('POST', `${addressOf('storage')}/upload/storage/v1/b/${bucket}/o?uploadType=multipart`, body, {
        ...header,
        'Content-Type': `multipart/related; boundary=${boundary}`,
      })
    },

    async readAccounts() {
      const ids = new Set<string>()
      const query = new URLSearchParams({ maxResults: '1000' })
      for (;;) {
        const address = `${addressOf('identitytoolkit')}/v1/projects/${id}/accounts:batchGet?${query}`
        const { users = [], nextPageToken }: FoundAccounts = JSON.parse(await send('GET', address, undefined, header))
        for (const { localId } of users) ids.add(localId)
        // The last page may name another one, which is empty.
        if (users.length === 0 || !nextPageToken) return ids
        query.set('nextPageToken', nextPageToken)
      }
    },
  }
}
