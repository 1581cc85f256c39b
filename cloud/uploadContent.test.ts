/** @jest-environment node */
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { readContent } from '../local-cloud/content/readContent'
import { sampleContent } from '../local-cloud/places'
import { startTemporaryCloud } from '../local-cloud/server'
import { uploadContent } from './uploadContent'

type Value = Record<string, never>
type Fields = Record<string, Value>

const fieldsOf = (fields: Fields) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, read(value)]))

/** A value of the document store, as its own documentation describes it. */
function read(value: Value): unknown {
  const [[type, content]] = Object.entries<never>(value)
  if (type === 'mapValue') return fieldsOf((content as { fields: Fields }).fields)
  if (type === 'arrayValue') return (content as { values: Value[] }).values.map(read)
  return type === 'integerValue' ? Number(content) : content
}

const TOKEN = 'a-secret'
const project = { id: 'mine', databaseUrl: 'https://mine.example/', bucket: 'mine.bucket', token: TOKEN }
const { fetch } = globalThis

/** Keeps what arrives as a folder of content, and refuses what isn't sent by the project's owner. */
function fakeServices(folder: string) {
  const documents: Record<string, Record<string, object>> = {}
  const arrived: string[] = []
  const save = (name: string, content: object) => fs.writeFileSync(path.join(folder, name), JSON.stringify(content))
  const answer = async (request: Request) => {
    const { host, pathname } = new URL(request.url)
    if (request.headers.get('authorization') !== `Bearer ${TOKEN}`) return new Response('Who are you?', { status: 401 })
    arrived.push(host)
    if (host === 'storage.googleapis.com') {
      const parts = Buffer.from(await request.arrayBuffer())
        .toString('latin1')
        .split(/\r?\n?--a-part-of-this-upload/)
      const [description, content] = parts.slice(1).map((part) => part.slice(part.indexOf('\r\n\r\n') + 4))
      const file = path.join(folder, 'files', JSON.parse(Buffer.from(description, 'latin1').toString()).name)
      fs.mkdirSync(path.dirname(file), { recursive: true })
      fs.writeFileSync(file, Buffer.from(content, 'latin1'))
    } else if (pathname === '/v1/projects/mine/databases/(default)/documents:commit') {
      const { writes } = (await request.json()) as { writes: { update: { name: string; fields: Fields } }[] }
      for (const { update } of writes) {
        const [collection, id] = update.name.split('/').slice(-2)
        documents[collection] = { ...documents[collection], [id]: fieldsOf(update.fields) }
      }
      save('documents.json', documents)
    } else if (request.method === 'PATCH' && pathname === '/.json') save('database.json', await request.json())
    else return new Response('No such service', { status: 404 })
    return new Response('{}')
  }
  globalThis.fetch = (url, options) => answer(new Request(url, options))
  return arrived
}

let folder: string
beforeEach(() => {
  folder = fs.mkdtempSync(path.join(os.tmpdir(), 'project-'))
})
afterEach(() => {
  globalThis.fetch = fetch
  fs.rmSync(folder, { recursive: true })
})

test('a project gets all that learners share, and no sample people; devices are told of it last', async () => {
  const arrived = fakeServices(folder)
  await uploadContent(project, () => {})
  expect(arrived.indexOf('mine.example')).toBe(arrived.length - 1)

  const [sent, samples] = [folder, sampleContent].map((each) => readContent(each))
  expect(sent.documents).toEqual(samples.documents)
  const { SyncVersions, Words, Communities, Translations } = samples.database
  expect(sent.database).toMatchObject({ SyncVersions, Words, Communities, Translations })
  for (const part of ['users', 'publicInformation', 'registrations', 'hallOfFame'])
    expect(sent.database).not.toHaveProperty(part)
  const contentOf = ({ filesFolder }: typeof sent) =>
    fs
      .readdirSync(filesFolder, { recursive: true, encoding: 'utf8' })
      .filter((name) => /\.\w+$/.test(name))
      .map((name) => [name, fs.readFileSync(path.join(filesFolder, name), 'base64')])
      .sort()
  expect(contentOf(sent)).toEqual(contentOf(samples))

  globalThis.fetch = fetch
  const cloud = await startTemporaryCloud({ contentFolder: folder })
  expect(cloud.database.read('SyncVersions')).toEqual(SyncVersions)
  await cloud.close()
})

test('a refusal is told, without the secret', async () => {
  fakeServices(folder)
  const upload = uploadContent({ ...project, token: 'outdated' }, () => {})
  await expect(upload).rejects.toThrow(/^storage.googleapis.com answered 401: Who are you\?$/)
})
