/** @jest-environment node */
import '../local-cloud/nodeFetch'
import fs from 'node:fs'
import path from 'node:path'
import { unzipSync } from 'fflate'
import { readContent } from '../local-cloud/content/readContent'
import { sampleContent } from '../local-cloud/places'
import { type Cloud, startTemporaryCloud } from '../local-cloud/server'
import { newFolder } from '../local-cloud/testFolder'
import { isSame } from './isSame'
import { ownerOf } from './ownerOf'
import { rowOf, writeCourse } from './testCourse'
import { uploadContent } from './uploadContent'

const { fetch } = globalThis
let cloud: Cloud
let folder: string
/** How many further writes the line bears. */
let writesLeft: number
let writes: number

/** Google's services, played by a cloud of this machine that has nothing yet. */
beforeEach(async () => {
  folder = newFolder()
  const empty = { 'database.json': { SyncVersions: {}, Translations: {} }, 'documents.json': {} }
  for (const [name, content] of Object.entries(empty))
    fs.writeFileSync(path.join(folder, name), JSON.stringify(content))
  cloud = await startTemporaryCloud({ contentFolder: folder })
  writesLeft = Infinity
  writes = 0
  globalThis.fetch = async (input, init) => {
    const address = String(input).replace(
      /^https:\/\/(mine\.example|(storage|firestore)\.googleapis\.com)(?=\/)/,
      cloud.url,
    )
    if (init?.method !== 'GET' && !address.endsWith(':runQuery')) {
      writes++
      if (writesLeft-- <= 0) throw new TypeError('The connection was lost')
    }
    return fetch(address, init)
  }
})
afterEach(async () => {
  globalThis.fetch = fetch
  await cloud.close()
})

const project = () => ({
  id: 'mine',
  databaseUrl: 'https://mine.example/',
  bucket: 'mine.bucket',
  token: cloud.ownerToken,
})
const upload = (from = folder) => uploadContent(ownerOf(project()), () => {}, from)
const read = (collection: string) => ownerOf(project()).readDocuments(collection)
const hasFile = async (name: string) => (await fetch(`${cloud.url}/v0/b/mine/o/${encodeURIComponent(name)}`)).ok

type Versions = Record<string, { Number: number; WordsPath: string; ImagesPath: string; SoundsPath: string }>
const versionsOf = (title: string) => cloud.database.read(`Words/English/${title}/Versions`) as Versions

test('a project gets all that learners share, and no sample people', async () => {
  await upload(sampleContent)
  const { documents, database, filesFolder } = readContent(sampleContent)
  for (const [name, entries] of Object.entries(documents)) expect(await read(name)).toEqual(entries)
  for (const part of ['SyncVersions', 'Communities', 'Translations'])
    expect(isSame(cloud.database.read(part), database[part])).toBe(true)
  for (const part of ['users', 'publicInformation', 'registrations', 'hallOfFame'])
    expect(cloud.database.read(part)).toBeNull()
  const words = JSON.parse(fs.readFileSync(path.join(filesFolder, 'Words/Deutsch/Beginner.json'), 'utf8'))
  expect(isSame(cloud.database.read('Words/Deutsch/Beginner/current'), words)).toBe(true)
  expect(cloud.database.read('Words/sampleWordCup/quiz/current/0/Word')).toBe('dog')
  const { current } = versionsOf('Beginner')
  const { PackageImagesPaths, ImagesPath } = current as unknown as { PackageImagesPaths: object; ImagesPath: string }
  for (const name of [...Object.values(PackageImagesPaths), ImagesPath, 'Images/Milestones/trophy.png'])
    expect([name, await hasFile(name)]).toEqual([name, true])
})

const words = (...texts: [string, string][]) => Object.fromEntries(texts.map((each, index) => [index + 1, each]))
const first = words(['dog', 'Hund'], ['cat', 'Katze'], ['cow', 'Kuh'])

test('an upload may break off anywhere: no device hears of a version before all of it is there', async () => {
  writeCourse(folder, { title: 'Small', words: first })
  await upload()
  // A correction, a word that goes, one that comes, and another picture.
  const second = { 1: ['dog', 'der Hund'], 2: ['cat', 'Katze'], 4: ['pig', 'Schwein'] } as typeof first
  writeCourse(folder, { title: 'Small', words: second, pictures: { cat: 'a black one' } })

  let isDone = false
  for (let line = 0; !isDone; line++) {
    writesLeft = line
    isDone = await upload().then(
      () => true,
      () => false,
    )
    const { version } = (await read('Courses')).EnglishSmall
    expect(version).toBe(isDone ? 2 : 1)
    const { current, ...changes } = versionsOf('Small')
    expect(Object.keys(changes)).toEqual(current.Number === 2 ? ['version2'] : [])
    for (const { Number: _, ...files } of [current, ...Object.values(changes)])
      for (const name of Object.values(files)) expect([name, await hasFile(`${name}`)]).toEqual([name, true])
  }
  const changes = Object.values(cloud.database.read('Words/English/Small/version2') as object)
  expect(changes).toEqual([rowOf(1, second[1]), rowOf(4, second[4]), { ID: 3, Word: 'cow', Deleted: true }])
  const { ImagesPath } = versionsOf('Small').version2
  const archive = await (
    await fetch(`${cloud.url}/v0/b/mine/o/${encodeURIComponent(ImagesPath)}?alt=media`)
  ).arrayBuffer()
  expect(Object.keys(unzipSync(new Uint8Array(archive)))).toEqual(['cat.png', 'pig.png'])

  // Nothing has changed since.
  writesLeft = Infinity
  await upload()
  expect(Object.keys(versionsOf('Small'))).toEqual(['current', 'version2'])

  // Learners of the word that has gone would seem to know the other one.
  writeCourse(folder, { title: 'Small', words: { ...second, 3: ['hen', 'Henne'] } })
  await expect(upload()).rejects.toThrow('English Small: "hen" has the ID of "cow", which is gone, 3')
})

test('subtopics lose the words that are gone, and go themselves; a topic’s new name reaches its words', async () => {
  const listed = ['1', '2', '3']
  writeCourse(folder, { title: 'Small', words: first, subtopics: { tame: listed, wild: ['3'] } })
  await upload()
  const { 3: _, ...others } = first
  writeCourse(folder, { title: 'Small', words: others, subtopics: { tame: listed }, topic: 'Pets' })
  await upload()
  const changes = Object.values(cloud.database.read('Words/English/Small/version2') as object)
  const places = changes.map(({ ID, Topic, Subtopic }) => [ID, Topic, Subtopic])
  expect(places).toEqual([
    [1, 'Pets', 'tame'],
    [2, 'Pets', 'tame'],
    [3, undefined, undefined],
  ])
  const { tame, wild } = await read('Subtopics')
  expect([tame.words, wild.outdated]).toEqual([['1', '2'], true])
  // Devices ask for what is newer than the newest that they have.
  expect(Number(wild.lastModified)).toBeGreaterThan(Number(tame.lastModified))
})

test('a course that is gone from the folder stays with its words, and is offered to nobody', async () => {
  writeCourse(folder, { title: 'Small', words: first })
  await upload()
  const before = (await read('Courses')).EnglishSmall
  writeCourse(folder, { title: 'Other', words: first })
  await upload()
  const { EnglishSmall, EnglishOther, DeutschBeginner } = await read('Courses')
  expect(EnglishSmall).toEqual({ ...before, available: [], lastModified: expect.any(Number) })
  expect(EnglishSmall.lastModified).toBeGreaterThan(Number(before.lastModified))
  expect(cloud.database.read('Words/English/Small/current')).not.toBeNull()
  // One that ships with the app, and was never here.
  expect([EnglishOther.available, DeutschBeginner.available]).toEqual([['de'], []])
  expect(cloud.database.read('SyncVersions/DisplayNames')).toBe(2)
})

test('words that would cost learners their progress are named, and nothing is sent', async () => {
  writeCourse(folder, { title: 'Small', words: first })
  const file = path.join(folder, 'files/words.json')
  const added = [
    { Word: 'pig' },
    { ID: 2, Word: 'hen' },
    { ID: 9, Word: 'cat', Phrase: 'A #cat#.' },
    { ID: 10, Word: 'owl', Picture: 'owl.png' },
  ]
  fs.writeFileSync(file, JSON.stringify([...JSON.parse(fs.readFileSync(file, 'utf8')), ...added]))
  const failure = await upload().catch((error: Error) => error.message.split('\n'))
  expect(failure).toEqual([
    'English Small: "pig" has no number as its ID',
    'English Small: "hen" has the ID of "cat", 2',
    'English Small: "cat" stands there twice with the same sentence, as 2 and 9',
    `English Small: "owl" lacks owl.png in the course's archives`,
  ])
  expect(writes).toBe(0)
})

test('a refusal is told, without the secret', async () => {
  const refused = uploadContent(ownerOf({ ...project(), token: 'outdated' }), () => {}, folder)
  await expect(refused).rejects.toThrow(/^mine.example answered 401: Only the owner of this cloud may do that$/)
})
