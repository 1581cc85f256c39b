/** @jest-environment node */
import './nodeFetch'
import fs from 'node:fs'
import http from 'node:http'
import path from 'node:path'
import { createUserWithEmailAndPassword } from 'firebase/auth'
import { collection, getDocs, query, where } from 'firebase/firestore/lite'
import { httpsCallable } from 'firebase/functions'
import { deleteObject, getDownloadURL, getMetadata, ref, uploadBytes } from 'firebase/storage'
import { WebSocket } from 'ws'
import { localProject, ownerOf } from '../cloud/ownerOf'
import { writeCourse } from '../cloud/testCourse'
import { uploadContent } from '../cloud/uploadContent'
import { startCloud } from './server'
import { startTestCloud, type TestClient } from './testClient'
import { newFolder } from './testFolder'

/** A small course of its own, so that no test depends on what the sample courses say. */
function makeContent(): string {
  const folder = newFolder()
  const hound = {
    id: 'dog',
    pos: 'noun',
    names: { de: 'der Hund', en: 'dog' },
    forms: { de: 'Hunde, Hunden' },
    picture: true,
  }
  const files: Record<string, unknown> = {
    'accounts.json': [{ uid: 'sample', email: 'sample@example.com', password: 'secret', displayName: 'S', note: '' }],
    'database.json': {
      SyncVersions: {},
      Translations: {},
      Words: {},
    },
    'documents.json': {
      Topics: {
        one: { languageTitle: 'EnglishA', lastModified: 5, names: ['x'], open: true, share: 0.5, by: { id: null } },
        two: { languageTitle: 'EnglishB', lastModified: 7 },
        three: { languageTitle: 'EnglishC', lastModified: 9 },
      },
    },
    'dictionary/senses.json': [
      hound,
      { id: 'dog-food', pos: 'noun', names: { en: 'dog food', de: 'Süßes für Hunde' }, dictionary: 'Business' },
      { id: 'ask', pos: 'verb', names: { en: 'ask', de: 'fragen' }, forms: { de: 'frage' } },
      { id: 'question', pos: 'noun', names: { en: 'question', de: 'die Frage' } },
      { id: 'lake', pos: 'noun', names: { en: 'lake', de: 'der See' } },
      { id: 'sea', pos: 'noun', names: { en: 'sea', de: 'die See' } },
      { id: 'them', pos: 'pronoun', names: { en: 'them', de: 'sie' }, forms: { de: 'ihnen' } },
      { id: 'you', pos: 'pronoun', names: { en: 'you', de: 'Sie' }, forms: { de: 'Ihnen' } },
      { id: 'please', pos: 'exclamation', names: { en: 'please', de: 'bitte' } },
      { id: 'request', pos: 'noun', names: { en: 'request', de: 'die Bitte' } },
      { id: 'o-clock', pos: 'adverb', names: { en: 'o’clock', fr: "aujourd'hui" } },
      { id: 'beautiful', pos: 'adjective', names: { en: 'beautiful', de: 'schön' } },
      { id: 'already', pos: 'adverb', names: { en: 'already', de: 'schon' } },
      { id: 'to', pos: 'preposition', names: { en: 'to', de: 'zu' }, forms: { de: 'zum, nach' } },
      { id: 'after', pos: 'preposition', names: { en: 'after', de: 'nach' } },
      { id: 'e-question', pos: 'noun', names: { en: 'question', de: 'die Frage' } },
      { id: 'hello', pos: 'exclamation', names: { en: 'good day', de: 'guten Tag' } },
      { id: 'fish', pos: 'noun', names: { en: 'fish', vi: 'con cá' } },
      { id: 'apple', pos: 'noun', names: { en: 'apple', vi: 'quả táo' } },
      { id: 'sand', pos: 'noun', names: { en: 'sand', vi: 'cát' } },
      { id: 'sunday', pos: 'noun', names: { en: 'Sunday', fa: 'یک\u200cشنبه' } },
      { id: 'school', pos: 'noun', names: { en: 'school', ar: 'مدرسة', ur: 'مدرسہ' } },
      { id: 'stepmother', pos: 'noun', names: { en: 'stepmother', ar: 'زوجة الأب' } },
      { id: 'daughter-in-law', pos: 'noun', names: { en: 'daughter-in-law', ar: 'زوجة الابن' } },
      { id: 'phone', pos: 'noun', names: { en: 'phone', hi: 'फ़ोन' } },
      { id: 'moon', pos: 'noun', names: { en: 'moon', hi: 'चाँद' } },
      { id: 'teacher', pos: 'noun', names: { en: 'teacher', uk: 'учитель' } },
      { id: 'cold', pos: 'adjective', names: { en: 'cold', hi: 'ठंडा' } },
    ],
    'dictionary/sentences.json': [{ de: 'Guten Tag, Hund!', en: 'Hello, dog!' }],
    'dictionary/pictures/dog.png': 'a picture',
    'files/Words/a.json': [hound],
    'files/Videos/a/list.m3u8': '#EXTM3U\n#EXT-X-KEY:METHOD=AES-128,URI="key"\n#EXTINF:9,\npart 1.ts\n',
    'app/index.html': '<!doctype html>',
    [`app/_expo/static/js/web/index-${'a'.repeat(32)}.js`]: '',
    'secret.txt': 'nobody’s',
  }
  for (const [name, content] of Object.entries(files)) {
    fs.mkdirSync(path.dirname(path.join(folder, name)), { recursive: true })
    fs.writeFileSync(path.join(folder, name), typeof content === 'string' ? content : JSON.stringify(content))
  }
  return folder
}

let cloud: Awaited<ReturnType<typeof startTestCloud>>
let client: TestClient
let uid: string

beforeAll(async () => {
  const contentFolder = makeContent()
  cloud = await startTestCloud({ contentFolder, appFolder: path.join(contentFolder, 'app') })
  client = cloud.connect()
  uid = (await createUserWithEmailAndPassword(client.auth, 'a@example.com', 'secret')).user.uid
})

afterAll(() => cloud.close())

test('each start renews shared data from the sample content, and keeps the data of users', async () => {
  const contentFolder = makeContent()
  const dataFolder = path.join(contentFolder, 'data')
  const first = await startCloud({ contentFolder, dataFolder })
  const texts = first.database.read('SyncVersions/UiTranslations')
  first.database.write('SyncVersions', { UiTranslations: 1 })
  first.database.write('Translations/Dropped', 1)
  first.database.write('users/a', 'kept')
  await first.close()
  const second = await startCloud({ contentFolder, dataFolder })
  expect(texts).toBeGreaterThan(1)
  expect(second.database.read('SyncVersions')).toEqual({ UiTranslations: texts })
  expect(second.database.read('Translations/Dropped')).toBeNull()
  expect(second.database.read('users/a')).toBe('kept')
  await second.close()
})

test('uploaded content survives a restart', async () => {
  const [contentFolder, uploaded] = [makeContent(), newFolder()]
  const dataFolder = path.join(contentFolder, 'data')
  const first = await startCloud({ contentFolder, dataFolder })
  writeCourse(uploaded, { title: 'Small', words: { 1: ['dog', 'Hund'] } })
  await uploadContent(ownerOf(localProject(first.url, first.ownerToken)), uploaded, { approve: async () => true })
  await first.close()
  const second = await startCloud({ contentFolder, dataFolder })
  const { WordsPath } = second.database.read('Words/English/Small/Versions/current') as { WordsPath: string }
  const file = await fetch(`${second.url}/v0/b/local/o/${encodeURIComponent(WordsPath)}?alt=media`)
  expect(await file.json()).toMatchObject([{ Word: 'dog' }])
  const { EnglishSmall } = await ownerOf(localProject(second.url, second.ownerToken)).readDocuments('Courses')
  expect(EnglishSmall).toMatchObject({ available: ['de'] })
  await second.close()
})

test('documents can be queried by time and by courses, and get new times in a new cloud', async () => {
  const topics = collection(client.documents, 'Topics')
  const [one] = (await getDocs(query(topics, where('languageTitle', '==', 'EnglishA')))).docs
  const { lastModified } = one.data()
  expect(lastModified).toBeGreaterThan(Date.now() - 600_000)
  const since = where('lastModified', '>', lastModified)
  const find = async (...conditions: Parameters<typeof query>[1][]) =>
    (await getDocs(query(topics, ...(conditions as [])))).docs.map((found) => found.id)
  expect(await find(since)).toEqual(['two', 'three'])
  expect(await find(since, where('languageTitle', 'in', ['EnglishA', 'EnglishC']))).toEqual(['three'])
  expect(await find(where('lastModified', '>', lastModified + 4))).toEqual([])
  expect(one.data()).toEqual({
    languageTitle: 'EnglishA',
    lastModified,
    names: ['x'],
    open: true,
    share: 0.5,
    by: { id: null },
  })
})

test('users can upload only their own profile photo, of at most 1 MB, and download it whole or in parts', async () => {
  const picture = new Uint8Array([0, 13, 10, 45, 45, 255])
  const own = ref(client.files, `Users/${uid}/profile-picture.jpg`)
  await uploadBytes(own, picture, { contentType: 'image/jpeg' })
  expect(await getMetadata(own)).toMatchObject({ size: 6, contentType: 'image/jpeg', timeCreated: expect.any(String) })
  const address = await getDownloadURL(own)
  expect(new Uint8Array(await (await fetch(address)).arrayBuffer())).toEqual(picture)
  const part = await fetch(address, { headers: { Range: 'bytes=1-2' } })
  expect([part.status, part.headers.get('Content-Range')]).toEqual([206, 'bytes 1-2/6'])

  for (const [place, content] of [
    ['ben/profile-picture.jpg', picture],
    [`${uid}/another.jpg`, picture],
    [`${uid}/profile-picture.jpg`, new Uint8Array(1_000_001)],
  ] as const)
    await expect(uploadBytes(ref(client.files, `Users/${place}`), content)).rejects.toMatchObject({
      code: 'storage/unauthorized',
    })
  await expect(getMetadata(ref(client.files, 'Images/none.png'))).rejects.toMatchObject({
    code: 'storage/object-not-found',
  })

  await expect(deleteObject(ref(client.files, 'Users/ben/profile-picture.jpg'))).rejects.toMatchObject({
    code: 'storage/unauthorized',
  })
  await deleteObject(own)
  await expect(getMetadata(own)).rejects.toMatchObject({ code: 'storage/object-not-found' })
})

test('askPolly creates the sound of a word', async () => {
  const spoken = ref(client.files, '/pollyAudio/fr/Ça va?.mp3')
  await expect(getMetadata(spoken)).rejects.toMatchObject({ code: 'storage/object-not-found' })
  await fetch(`${cloud.url}/askPolly?word=${encodeURIComponent('Ça va?')}&lang=fr&sex=w`)
  const sound = await fetch(await getDownloadURL(spoken))
  expect(sound.headers.get('Content-Type')).toBe('audio/mpeg')
  expect((await sound.arrayBuffer()).byteLength).toBeGreaterThan(1000)
})

test('media get signed addresses, and so do the parts of a playlist', async () => {
  const sign = (name: string, data: object) =>
    httpsCallable<object, Record<string, string>>(client.functions, name)(data)
  const { signedUrl } = (await sign('getSignedUrlFromApp', { path: 'Words/a.json' })).data
  expect(await (await fetch(signedUrl)).json()).toHaveLength(1)
  await expect(sign('getSignedUrlFromApp', { path: 'Videos/none.mp4' })).rejects.toMatchObject({
    code: 'functions/not-found',
  })
  const { signedM3u8File } = (await sign('getSignedM3u8FileFromApp', { m3u8Path: 'Videos/a/list.m3u8' })).data
  const playlist = await (await fetch(signedM3u8File)).text()
  const address = (piece: string) => `/v0/b/local/o/Videos%2Fa%2F${piece}\\?alt=media&token=[\\w-]+`
  expect(playlist).toMatch(new RegExp(`^#EXTM3U\n.*URI="${address('key')}"\n#EXTINF:9,\n${address('part%201.ts')}\n$`))
})

test('the outbox shows push notifications', async () => {
  const notification = JSON.stringify({ title: 'Zoë <b>', body: 'invites you' })
  const body = JSON.stringify({ message: { token: 'device', data: { notification } } })
  expect((await fetch(`${cloud.url}/sendFcm?token=`, { method: 'POST', body })).status).toBe(200)
  expect(await (await fetch(`${cloud.url}/outbox`)).text()).toContain('Zoë &#60;b&#62;')
})

const askDictionary = (name: string, body: object) =>
  fetch(`${cloud.url}/api-dictionary-v1-${name}-new`, { method: 'POST', body: JSON.stringify(body) })

test.each([
  ['Hund', 'GERMAN', { ENGLISH: ['dog'], GERMAN: ['der Hund'] }],
  ['alle Hunde fragen', 'GERMAN', { ENGLISH: ['alle · dog · ask'] }],
  ['alle Katzen', 'GERMAN', undefined],
  ['Guten Tag Hund', 'GERMAN', { ENGLISH: ['Hello, dog!'] }],
  ['den Hunden', 'GERMAN', { ENGLISH: ['dog'], GERMAN: ['der Hund'] }],
  ['the dog', 'ENGLISH', { ENGLISH: ['dog'], GERMAN: ['der Hund'] }],
  ['See', 'GERMAN', { ENGLISH: ['lake'], GERMAN: ['der See'] }],
  ['die See', 'GERMAN', { ENGLISH: ['sea'], GERMAN: ['die See'] }],
  ['Ihnen', 'GERMAN', { ENGLISH: ['you'], GERMAN: ['Sie'] }],
  ['ihnen', 'GERMAN', { ENGLISH: ['them'], GERMAN: ['sie'] }],
  ['Bitte', 'GERMAN', { ENGLISH: ['please'], GERMAN: ['bitte'] }],
  ['Katze', 'GERMAN', undefined],
  ['28', 'GERMAN', { ENGLISH: ['28'], FRENCH: ['28'] }],
  ["o'clock", 'ENGLISH', { ENGLISH: ['o’clock'], FRENCH: ["aujourd'hui"] }],
])('the dictionary knows %s (%s) as %j', async (word, language, translations) => {
  const answer = await askDictionary('sensessearch', { word, language, translations: ['ENGLISH', 'GERMAN', 'FRENCH'] })
  expect((await answer.json()).response.senses[0]?.translations).toEqual(translations)
})

test.each([
  ['Frage', ['question', 'ask']],
  ['Nach', ['after', 'to']],
  ['frage', ['ask']],
])('the German word "%s" means %j', async (word, meanings) => {
  const answer = await askDictionary('sensessearch', { word, language: 'GERMAN', translations: ['ENGLISH'] })
  const { senses } = (await answer.json()).response
  expect(senses.map(({ id }: { id: string }) => id)).toEqual(meanings)
})

test.each([
  ['schon', ['schon', 'schön']],
  ['schön', ['schön']],
  ['schö', ['schön']],
  ['ihnen', ['sie', 'Sie']],
  ['ihne', ['sie', 'Sie']],
  ['gutentag', ['guten Tag']],
  ["'", []],
])('a search for "%s" finds %j', async (inputText, words) => {
  const { response } = await (await askDictionary('wordsearch', { inputText, languages: ['GERMAN'] })).json()
  expect(response.map(({ word }: { word: string }) => word)).toEqual(words)
})

test.each([
  ['VIETNAMESE', 'cá', 'con cá'],
  ['VIETNAMESE', 'con ca', 'con cá'],
  ['VIETNAMESE', 'qua tao', 'quả táo'],
  ['FARSI', 'يك شنبه', 'یک\u200cشنبه'],
  ['FARSI', 'یکشنبه', 'یک\u200cشنبه'],
  ['ARABIC', 'مدرسه', 'مدرسة'],
  ['ARABIC', 'زوجة الاب', 'زوجة الأب'],
  ['URDU', 'مدرسه', 'مدرسہ'],
  ['HINDI', 'फोन', 'फ़ोन'],
  ['HINDI', 'चांद', 'चाँद'],
  ['HINDI', 'ठण्डा', 'ठंडा'],
  ['UKRAINIAN', 'вчитель', 'учитель'],
])('a search in %s for "%s" finds "%s" first', async (language, inputText, word) => {
  const { response } = await (await askDictionary('wordsearch', { inputText, languages: [language] })).json()
  expect(response[0]).toMatchObject({ word })
})

test('the dictionary finds words by their beginnings, the whole word first, and has their files', async () => {
  const found = async (body: object) =>
    (await (await askDictionary('wordsearch', body)).json()).response.map(({ word }: { word: string }) => word)
  expect(await found({ inputText: 'dog', languages: ['GERMAN', 'ENGLISH'] })).toEqual(['dog', 'dog food'])
  for (const inputText of ['hunde', 'Der Hund', 'der Hund!']) {
    const { response } = await (await askDictionary('wordsearch', { inputText, languages: ['GERMAN'] })).json()
    expect(response[0]).toMatchObject({ word: 'der Hund', contentLink: 'https://de.wikipedia.org/wiki/Hund' })
  }
  expect(await found({ inputText: 'see', languages: ['GERMAN'] })).toEqual(['der See', 'die See'])
  expect(await found({ inputText: 'frage', languages: ['GERMAN'] })).toEqual(['die Frage', 'fragen'])
  expect(await found({ inputText: 'do', languages: ['ENGLISH'], dictionaries: ['Business'] })).toEqual(['dog food'])
  expect(await found({ inputText: 'og', languages: ['ENGLISH'] })).toEqual([])
  expect(await found({ inputText: 'susses fur', languages: ['GERMAN'] })).toEqual(['Süßes für Hunde'])
  for (const inputText of ['oclock', 'o’clock', "O'clock"])
    expect(await found({ inputText, languages: ['ENGLISH'] })).toEqual(['o’clock'])
  expect(await found({ inputText: 'aujourdhui', languages: ['FRENCH'] })).toEqual(["aujourd'hui"])

  const { response } = await (await askDictionary('sensesearch', { senseId: 'dog', translations: ['GERMAN'] })).json()
  expect(await (await askDictionary('images', { fileId: response.imageFileId })).text()).toBe('a picture')
  const sound = await askDictionary('audios', { fileId: response.phonetics[0].audioFileId })
  expect(sound.headers.get('Content-Type')).toBe('audio/mpeg')
  expect((await askDictionary('images', { fileId: '../../secret.txt' })).status).toBe(404)
})

test('the app is served at every address without a file extension, and browsers keep its unchanging files', async () => {
  const page = await fetch(`${cloud.url}/some/route`)
  expect([await page.text(), page.headers.get('Cache-Control')]).toEqual(['<!doctype html>', 'no-cache'])
  const script = await fetch(`${cloud.url}/_expo/static/js/web/index-${'a'.repeat(32)}.js`)
  expect(script.headers.get('Cache-Control')).toContain('immutable')
  expect((await fetch(`${cloud.url}/missing.js`)).status).toBe(404)
})

test('a browser that has given WebSockets up is brought back to them', async () => {
  const script = await (await fetch(`${cloud.url}/.lp?start=t&ser=1&cb=7&v=5&ns=x`)).text()
  const parent = { localStorage: { removeItem: jest.fn() }, pLPCommand7: jest.fn() }
  new Function('parent', script)(parent)
  expect(parent.localStorage.removeItem).toHaveBeenCalledWith('firebase:previous_websocket_failure')
  expect(parent.pLPCommand7).toHaveBeenCalledWith('close')
})

describe('a malformed or hostile request gets an error, and the cloud goes on', () => {
  beforeAll(() => void jest.spyOn(console, 'error').mockImplementation())
  afterEach(async () => expect((await fetch(`${cloud.url}/outbox`)).status).toBe(200))

  const accounts = '/identitytoolkit.googleapis.com/v1/accounts'
  const documents = '/v1/projects/local/databases/(default)/documents:runQuery'
  test.each([
    ['GET', '/../secret.txt', ''],
    ['GET', '/%2e%2e%2fsecret.txt', ''],
    ['GET', '/v0/b/local/o/..%2Fsecret.txt?alt=media', ''],
    ['GET', '/%E0%A4%A', ''],
    ['GET', '/v0/b/local/o/%E0%A4%A', ''],
    ['GET', '/playlists/%E0%A4%A', ''],
    ['GET', '/index.html%00.js', ''],
    ['POST', `${accounts}:signUp`, '{'],
    ['POST', `${accounts}:signInWithIdp`, '{"postBody":{"a":1}}'],
    ['POST', `${accounts}:update`, '{"idToken":"a.b.c"}'],
    ['POST', `${accounts}:constructor`, '{}'],
    ['POST', documents, '{"structuredQuery":{"from":[{"collectionId":"Topics"}],"where":{"fieldFilter":{}}}}'],
    ['POST', documents, '{"structuredQuery":{"from":[{}]}}'],
    ['POST', '/local/europe-west1/constructor', '{}'],
    ['POST', '/sendFcm', 'null'],
    ['GET', '/.lp?start=t&cb=7;alert(1)', ''],
  ])('%s %s %s', async (method, address, body) => {
    // Unlike fetch, this leaves the address as it is.
    const status = await new Promise<number | undefined>((resolve, reject) => {
      const options = { method, path: address, port: cloud.port, host: '127.0.0.1' }
      http
        .request(options, (response) => resolve(response.resume().statusCode))
        .on('error', reject)
        .end(body)
    })
    expect(status).toBeGreaterThanOrEqual(400)
  })

  const request = (a: string, b: unknown) => JSON.stringify({ t: 'd', d: { r: 1, a, b } })
  const deep = `${'{"a":'.repeat(5000)}1${'}'.repeat(5000)}`
  test.each([
    ['no JSON', '{'],
    ['null', 'null'],
    ['an invalid path', request('p', { p: { a: 1 }, d: 1 })],
    ['a key with “../”', request('m', { p: `/publicInformation`, d: { '../users/x': 1 } })],
    ['a value too deep', `{"t":"d","d":{"r":1,"a":"p","b":{"p":"/x","d":${deep}}}}`],
    ['an unknown action', request('constructor', {})],
    ['an invalid query', request('q', { p: '/Words', q: 7, t: 1, h: '' })],
    ['an onDisconnect write without the right to it', request('o', { p: '/users/x', d: 1 })],
    ['the end of onDisconnect writes at an invalid path', request('oc', { p: 'a.b' })],
    ['a forged token', request('auth', { cred: 'eyJhbGciOiJub25lIn0.eyJzdWIiOiJ4In0.' })],
  ])('to the database: %s', async (_, message) => {
    const socket = new WebSocket(`ws://127.0.0.1:${cloud.port}/.ws?v=5&ns=x`)
    const outcome = await new Promise((resolve) => {
      socket.on('open', () => socket.send(message))
      socket.on('close', () => resolve('closed'))
      socket.on('message', (data) => {
        const { t, d } = JSON.parse(String(data))
        if (t === 'd') resolve(d.b.s)
      })
    })
    expect(outcome).not.toBe('ok')
    socket.close()
  })
})
