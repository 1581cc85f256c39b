import { createHash } from 'node:crypto'
import fs from 'node:fs'
import path from 'node:path'
import { OF_PEOPLE, readContent } from '../local-cloud/content/readContent'
import { encodeFields } from '../local-cloud/documentsHandler'
import { rulesFile, sampleContent } from '../local-cloud/places'
import { Rules } from '../local-cloud/rules/Rules'
import { typeOf } from '../local-cloud/sendFile'

export interface Project {
  id: string
  databaseUrl: string
  bucket: string
  /** Of somebody who may write everything; it is good for an hour. */
  token: string
}

const FILES_AT_ONCE = 10
const DOCUMENTS_AT_ONCE = 200

const inParts = <Item>(items: Item[], size: number) =>
  Array.from({ length: Math.ceil(items.length / size) }, (_, part) => items.slice(part * size, (part + 1) * size))

/**
 * Brings a folder of content into a project: what all learners share, and nobody can write from a device. The database
 * comes last and in one step, as it tells devices what there is to fetch; so whatever breaks off is just done again.
 */
export async function uploadContent(project: Project, report: (done: string) => void, folder = sampleContent) {
  const { database, documents, filesFolder } = readContent(folder)

  async function send(method: string, url: string, body: string | Blob, headers: Record<string, string> = {}) {
    const response = await fetch(url, {
      method,
      body,
      headers: { Authorization: `Bearer ${project.token}`, 'Content-Type': 'application/json', ...headers },
    })
    if (!response.ok) throw new Error(`${new URL(url).host} answered ${response.status}: ${await response.text()}`)
  }
  /** Google's own tools sign in for no project in particular, so this one is named. */
  const billed = { 'X-Goog-User-Project': project.id }

  async function sendFile(name: string) {
    const description = {
      name,
      contentType: typeOf(name),
      cacheControl: 'no-cache',
      // A part of the file's address, which is to stay the same. It is no secret, as everybody may read these files.
      metadata: { firebaseStorageDownloadTokens: createHash('sha256').update(name).digest('hex') },
    }
    const boundary = 'a-part-of-this-upload'
    const head = `--${boundary}\r\nContent-Type: application/json\r\n\r\n${JSON.stringify(description)}\r\n`
    const body = new Blob([
      `${head}--${boundary}\r\nContent-Type: ${description.contentType}\r\n\r\n`,
      fs.readFileSync(path.join(filesFolder, name)),
      `\r\n--${boundary}--`,
    ])
    const address = `https://storage.googleapis.com/upload/storage/v1/b/${project.bucket}/o?uploadType=multipart`
    await send('POST', address, body, {
      ...billed,
      'Content-Type': `multipart/related; boundary=${boundary}`,
    })
  }

  const files = fs
    .readdirSync(filesFolder, { withFileTypes: true, recursive: true })
    .filter((entry) => entry.isFile() && !entry.name.startsWith('.'))
    .map((entry) => path.relative(filesFolder, path.join(entry.parentPath, entry.name)).split(path.sep).join('/'))
  for (const part of inParts(files, FILES_AT_ONCE)) await Promise.all(part.map(sendFile))
  report(`${files.length} files`)

  const store = `projects/${project.id}/databases/(default)/documents`
  const writes = Object.entries(documents).flatMap(([collection, entries]) =>
    Object.entries(entries).map(([id, fields]) => ({
      update: { name: `${store}/${collection}/${id}`, fields: encodeFields(fields as Record<string, unknown>) },
    })),
  )
  for (const part of inParts(writes, DOCUMENTS_AT_ONCE))
    await send('POST', `https://firestore.googleapis.com/v1/${store}:commit`, JSON.stringify({ writes: part }), billed)
  report(`${writes.length} documents`)

  const rules = new Rules(rulesFile)
  const shared = Object.entries(database).filter(([key]) => !rules.isWritten(key) && !OF_PEOPLE.includes(key))
  const databaseUrl = `${project.databaseUrl.replace(/\/$/, '')}/.json?print=silent`
  await send('PATCH', databaseUrl, JSON.stringify(Object.fromEntries(shared)))
  report(`${shared.length} parts of the database`)
}
