/** @jest-environment node */
import '../local-cloud/nodeFetch'
import fs from 'node:fs'
import path from 'node:path'
import { unzipSync, zipSync } from 'fflate'
import { readContent } from '../local-cloud/content/readContent'
import { sampleContent } from '../local-cloud/places'
import { type Cloud, startTemporaryCloud } from '../local-cloud/server'
import { newFolder } from '../local-cloud/testFolder'
import type { Differences } from './differences'
import { isSame } from './isSame'
import { ownerOf } from './ownerOf'
import { rowOf, writeCourse } from './testCourse'
import { uploadContent } from './uploadContent'

const { fetch } = globalThis
let cloud: Cloud
let folder: string
/** How many further writes succeed. */
let writesLeft: number
let writes: number

/** Google's services, played by a cloud of this machine that has nothing yet. */
beforeEach(async () => {
  folder = newFolder()
  const contentFolder = newFolder()
  const empty = { 'database.json': { SyncVersions: {}, Translations: {} }, 'documents.json': {} }
  for (const [name, content] of Object.entries(empty))
    fs.writeFileSync(path.join(contentFolder, name), JSON.stringify(content))
  cloud = await startTemporaryCloud({ contentFolder })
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
  getToken: () => cloud.ownerToken,
})

/** What the last upload would do to learners. */
let told: Differences
const upload = (from = folder, isApproved = true) =>
  uploadContent(ownerOf(project()), from, {
    approve: async (differences) => {
      told = differences
      return isApproved
    },
  })
const read = (collection: string) => ownerOf(project()).readDocuments(collection)
const hasFile = async (name: string) => (await fetch(`${cloud.url}/v0/b/mine/o/${encodeURIComponent(name)}`)).ok

type Versions = Record<string, { Number: number; WordsPath: string; ImagesPath: string; SoundsPath: string }>
const versionsOf = (title: string) => cloud.database.read(`Words/English/${title}/Versions`) as Versions

test('an upload sends all shared content, and no sample users', async () => {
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

test('devices get a new version only when all of it is uploaded, wherever an upload breaks off', async () => {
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
  await expect(upload()).rejects.toThrow('words.json: "hen" has the ID of "cow", which is gone, 3')
})

test('the first package has the files of the first words, and lists of words are stored compressed', async () => {
  writeCourse(folder, { title: 'Small', words: words(['pig', 'Schwein'], ['dog', 'Hund'], ['cat', 'Katze']) })
  await upload()
  // Of a course that is there already, too.
  edit('database.json', ({ Words }) => {
    const { current } = Words.English.Small.Versions
    for (const kind of ['Images', 'Sounds']) current[`Package${kind}Paths`] = { one: '', two: '', three: '' }
  })
  await upload()
  const download = (name: string) => fetch(`${cloud.url}/v0/b/mine/o/${encodeURIComponent(name)}?alt=media`)
  const namesIn = async (name: string) =>
    Object.keys(unzipSync(new Uint8Array(await (await download(name)).arrayBuffer())))
  const { current } = cloud.database.read('Words/English/Small/Versions') as {
    current: { WordsPath: string; PackageImagesPaths: object; PackageSoundsPaths: object }
  }
  const packages = [current.PackageImagesPaths, current.PackageSoundsPaths].map(Object.values)
  expect(await Promise.all(packages.map(([name]) => namesIn(name)))).toEqual([['pig.png'], ['pig.mp3', 'pig_s.mp3']])
  const file = await download(current.WordsPath)
  expect([file.headers.get('content-encoding'), (await file.json()).length]).toEqual(['gzip', 3])
})

/** "niño.mp3" and "niño_s.mp3" of a Mac, by the command `zip`: accents stand apart, and nothing tells that it is UTF-8. */
const soundsOfMac = Buffer.from(
  'UEsDBAoAAAAAALKOnV1Fz2zpAQAAAAEAAAAKAAAAbmluzINvLm1wMyBQSwMECgAAAAAAso6dXUXPbOkBAAAAAQAAAAwAAABuaW7M' +
    'g29fcy5tcDMgUEsBAh4DCgAAAAAAso6dXUXPbOkBAAAAAQAAAAoAAAAAAAAAAAAAAKSBAAAAAG5pbsyDby5tcDNQSwECHgMKAAAA' +
    'AACyjp1dRc9s6QEAAAABAAAADAAAAAAAAAAAAAAApIEpAAAAbmluzINvX3MubXAzUEsFBgAAAAACAAIAcgAAAFQAAAAAAA==',
  'base64',
)

test('an upload finds files with accents in their names, even if a Mac has written or packed them', async () => {
  writeCourse(folder, { title: 'Small', words: words(['niño', 'Junge']) })
  fs.writeFileSync(path.join(folder, 'files/sounds.zip'), soundsOfMac)
  const picturesOfFinder = Object.fromEntries(
    ['niño.png', '__MACOSX/._niño.png', '.DS_Store'].map((name) => [name, new Uint8Array(3)]),
  )
  fs.writeFileSync(path.join(folder, 'files/pictures.zip'), zipSync(picturesOfFinder))
  fs.writeFileSync(path.join(folder, 'files', 'niño.png'.normalize('NFD')), 'a boy')
  edit('documents.json', ({ Courses }) => {
    Courses.EnglishSmall.image = 'niño.png'
  })
  await upload()
  expect(await hasFile('niño.png')).toBe(true)
  const { SoundsPath, ImagesPath } = versionsOf('Small').current
  const namesIn = async (name: string) => {
    const file = await fetch(`${cloud.url}/v0/b/mine/o/${encodeURIComponent(name)}?alt=media`)
    return Object.keys(unzipSync(new Uint8Array(await file.arrayBuffer())))
  }
  expect(await namesIn(SoundsPath)).toEqual(['niño.mp3', 'niño_s.mp3'])
  expect(await namesIn(ImagesPath)).toEqual(['niño.png'])
})

test('an upload takes removed words out of subtopics, withdraws removed and empty subtopics, and renames topics', async () => {
  const listed = ['1', '2', '3']
  writeCourse(folder, { title: 'Small', words: first, subtopics: { tame: listed, wild: ['3'], large: ['3'] } })
  await upload()
  const { 3: _, ...others } = first
  writeCourse(folder, { title: 'Small', words: others, subtopics: { tame: listed, large: ['3'] }, topic: 'Pets' })
  await upload()
  const changes = Object.values(cloud.database.read('Words/English/Small/version2') as object)
  const places = changes.map(({ ID, Topic, Subtopic }) => [ID, Topic, Subtopic])
  expect(places).toEqual([
    [1, 'Pets', 'tame'],
    [2, 'Pets', 'tame'],
    [3, undefined, undefined],
  ])
  const { tame, wild, large } = await read('Subtopics')
  expect([tame.words, wild.outdated, large.outdated]).toEqual([['1', '2'], true, true])
  // Devices ask for what is newer than the newest that they have.
  expect(Number(wild.lastModified)).toBeGreaterThan(Number(tame.lastModified))
})

test('a course that is removed from the folder keeps its words in the cloud, but is no longer offered', async () => {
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
  // Devices knew the samples' names at first.
  const { SyncVersions } = readContent(sampleContent).database as { SyncVersions: { DisplayNames: number } }
  expect(cloud.database.read('SyncVersions/DisplayNames')).toBe(SyncVersions.DisplayNames + 2)
})

/** Changes a file of the folder, as its editors do. */
// biome-ignore lint/suspicious/noExplicitAny: each file has a form of its own
function edit(name: string, change: (content: any) => unknown) {
  const file = path.join(folder, name)
  const content = JSON.parse(fs.readFileSync(file, 'utf8'))
  fs.writeFileSync(file, JSON.stringify(change(content) ?? content))
}

describe('an upload sends nothing and names each mistake in', () => {
  const refusal = async () => {
    writes = 0
    const lines = await upload().catch((error: Error) => error.message.split('\n'))
    expect(writes).toBe(0)
    return lines
  }

  test('words', async () => {
    writeCourse(folder, { title: 'Small', words: words(...Object.values(first), ['ewe', 'Aue']) })
    await upload()
    // The last word has gone, and comes back under the next number.
    writeCourse(folder, { title: 'Small', words: { ...first, 5: ['ewe', 'Aue'] } })
    const others = [
      { Word: 'pig', Transde: 'Schwein' },
      { ID: 2, Word: 'hen', Transde: 'Henne' },
      { ID: 9, Word: 'cat', Transde: 'Katze', Phrase: 'A #cat#.' },
      { ID: 10, Word: 'owl', Transde: 'Eule', Picture: 'owl.png' },
      { ID: 11, Word: ' ', Transde: 'Ziege' },
      { ID: 12, Word: 'fox' },
      { ID: '13', Word: 'rat', Transde: 'Ratte' },
      { ID: 14, Word: 100, Transde: 'hundert' },
      { ID: 15, Word: 'bear', Transde: 'BÃ¤r' },
      { ID: 16, Word: 'elk', Transde: 'Elch', Package: 'A1', 'Note.de': 'large' },
      { ID: '', Word: '', Transde: 'x' },
    ]
    edit('files/words.json', (rows) => [...rows, ...others.map((row) => ({ Package: 1, ...row }))])
    expect(await refusal()).toEqual([
      'words.json: "ewe" has the ID 5, and had 4 so far',
      'words.json: "pig" has no number as its ID',
      'words.json: "hen" has the ID of "cat", 2',
      'words.json: "cat" stands there twice with the same sentence, as 2 and 9',
      'words.json: "cat" has the ID 9, and had 2 so far',
      `words.json: "owl" lacks owl.png in the course's archives`,
      'words.json: the word 11 has no text',
      'words.json: "fox" lacks its translation into de',
      'words.json: "rat" has the ID "13", which must be a number without quotation marks',
      'words.json: "100" needs quotation marks around its Word',
      'words.json: "bear" has lost letters in Transde: save the file with the encoding "UTF-8"',
      'words.json: "elk" has one of the signs . # $ / [ ] in the name of a column, or none: "Note.de"',
      'words.json: "elk" has no number as its Package, by which its turn comes',
      'words.json: row 15 has no text',
      'words.json: row 15 has no number as its ID',
    ])
    edit('documents.json', ({ Courses }) => void Object.assign(Courses.EnglishSmall, { monoLingual: true }))
    edit('files/words.json', (rows) => [{ ...rows[0], Definition: 'It barks.' }, rows[1]])
    expect(await refusal()).toEqual(['words.json: "cat" lacks its definition'])
    // Users don't see the draft of a course.
    edit('documents.json', ({ Courses }) => void Object.assign(Courses.EnglishSmall, { version: 0.5 }))
    await upload()
  })

  test('the names of subtopics', async () => {
    writeCourse(folder, { title: 'Small', words: first, subtopics: { tame: ['1'], wild: ['2'], film: [] } })
    const rename = (names: Record<string, object>) =>
      edit('documents.json', ({ Subtopics }) => {
        for (const [id, name] of Object.entries(names)) Subtopics[id].name = name
      })
    rename({ tame: { default: 'Verbs' }, wild: { default: 'Verbs' }, film: { default: 'Verbs' } })
    expect(await refusal()).toEqual([
      'documents.json, Subtopics: "wild" has the same name ("default") as "tame", "Verbs": only in other languages may parts share one',
    ])
    rename({ wild: { default: 'Verbs 2', en: 'Verbs' } })
    await upload()
  })

  test('files that cannot be read', async () => {
    writeCourse(folder, { title: 'Small', words: first })
    const file = path.join(folder, 'files/words.json')
    const cases: [content: string | Buffer, message: string][] = [
      ['[\n{"ID": 1,\n}]', 'bracket is missing or too many (Expected double-quoted property name in line 3)'],
      ['[\n{"a": "{", "b": {"a": 1},\n"a" : 2}]', 'line 3: "a" stands there for the second time'],
      [Buffer.from('[{"Word": "Bär"}]', 'latin1'), 'save it with the encoding "UTF-8"'],
    ]
    for (const [content, message] of cases) {
      fs.writeFileSync(file, content)
      expect(`${await refusal()}`).toContain(message)
    }
    fs.rmSync(file)
    expect(await refusal()).toEqual([`${file} isn't there`])
  })

  test('courses, topics and sponsors', async () => {
    writeCourse(folder, { title: 'Small', words: first, subtopics: { tame: ['1'] } })
    edit('documents.json', ({ Courses, Topics, Subtopics }) => {
      Courses.EnglishLarge = { ...Courses.EnglishSmall }
      Courses['EnglishA1.1'] = { ...Courses.EnglishSmall, title: 'A1.1', category: 'A1', available: ['de', 'ptbr'] }
      delete Courses.EnglishSmall.available
      Topics.plants = { ...Topics.animals, imagePath: 'Images/Topics/pants.png' }
      Subtopics.wild = Subtopics.tame
      Subtopics['first/second'] = { ...Subtopics.tame, id: 'first/second' }
      Subtopics.film = { ...Subtopics.tame, id: 'film', video: { path: { '480p': 'Films/gone.mp4' } } }
      Subtopics.lost = { id: 'lost', languageTitle: 'EnglishSmall', topicId: 'fish', name: {} }
    })
    const sponsor = { SponsorID: 7, ExpirationDate: 1 }
    const jerseys = { m: ['a.png'], w: ['b.png'] }
    edit('database.json', (database) => ({
      ...database,
      Communities: { 0: { SponsorID: 0 }, 7: sponsor, 8: sponsor, 9: { SponsorID: 9 } },
      SponsorTrikots: { 0: jerseys, 7: jerseys, 8: jerseys, 9: { m: ['a.png'] } },
      Translations: { Courses: { DisplayNames: { 'EnglishA1.1': { default: 'A1.1' } } } },
    }))
    expect(await refusal()).toEqual([
      'documents.json, Courses: "EnglishSmall" lacks "available", the languages of those who are offered it',
      'documents.json, Courses: "EnglishLarge" is English Small, so its key must be "EnglishSmall"',
      'documents.json, Courses: "EnglishA1.1" has one of the signs . # $ / [ ] in its language or title, or lacks one of them',
      'documents.json, Courses: "EnglishA1.1" needs one of these as its category, or nobody finds it: beginner, advanced, topics, business',
      'documents.json, Courses: "EnglishA1.1" is "available" in ptbr, which nobody can choose as their language',
      'documents.json, Topics: "plants" has the id "animals", which must be its key',
      `documents.json, Topics: "plants" names the picture Images/Topics/pants.png, which isn't there`,
      'documents.json, Subtopics: "wild" has the id "tame", which must be its key',
      'documents.json, Subtopics: "first/second" has one of the signs . # $ / [ ] in its id, below which learners\' results are stored',
      `documents.json, Subtopics: "film" plays Films/gone.mp4, which isn't there`,
      'documents.json, Subtopics: "lost" lacks its name ("default")',
      `documents.json, Subtopics: "lost" is of the topic "fish", which EnglishSmall doesn't have`,
      'communities.json: "0" lacks its ExpirationDate',
      'communities.json: "8" has the SponsorID 7, which must be its key',
      'communities.json: "9" has no jerseys "m" and "w" in avatars.json',
      'database.json, Translations/Courses/DisplayNames: "EnglishA1.1" has one of the signs . # $ / [ ]',
    ])
  })
})

test('an upload lists what users would lose, and sends nothing unless that is approved', async () => {
  const picture = 'Images/Topics/animals.png'
  const draw = (content: string) => {
    fs.mkdirSync(path.join(folder, 'files', path.dirname(picture)), { recursive: true })
    fs.writeFileSync(path.join(folder, 'files', picture), content)
  }
  const [past, future] = [1, Date.now() + 1e9]
  /** By their ids, when they end. */
  const sponsors = (ends: Record<number, number>) =>
    edit('database.json', (database) => ({
      ...database,
      Communities: Object.fromEntries(
        Object.entries(ends).map(([id, end]) => [id, { SponsorID: Number(id), Active: true, ExpirationDate: end }]),
      ),
      SponsorTrikots: Object.fromEntries(Object.keys(ends).map((id) => [id, { m: ['a.png'], w: ['b.png'] }])),
    }))
  writeCourse(folder, { title: 'Small', words: first, subtopics: { tame: ['1', '3'], wild: ['2'] } })
  sponsors({ 0: future, 7: future, 8: future })
  draw('a dog')
  await upload()
  expect(told).toEqual({
    news: [
      'new courses (1): EnglishSmall',
      'new topics (1): animals',
      'new parts of topics (2): tame, wild',
      'new sponsors (3): 0, 7, 8',
      'English Small, new words (3): dog, cat, cow',
    ],
    losses: [],
  })

  // One word is corrected, one goes, and the number of the third gets another word.
  const second = { 1: ['dog', 'der Hund'], 3: ['hen', 'Henne'] } as typeof first
  writeCourse(folder, { title: 'Small', words: second, subtopics: { tame: ['1'] } })
  sponsors({ 0: future, 8: past })
  edit('database.json', ({ SponsorTrikots }) => void SponsorTrikots[0].m.unshift('c.png'))
  draw('a cat')
  writes = 0
  await expect(upload(folder, false)).rejects.toThrow('Nothing was sent')
  expect(writes).toBe(0)
  expect(told).toEqual({
    news: ['English Small, changed words (2): dog, hen'],
    losses: [
      'parts of topics that are withdrawn (1): wild',
      'sponsors that are withdrawn (2): 7, 8',
      'sponsors with jerseys that have another place, so that learners wear another one (1): 0',
      'English Small, words that go, with what was learnt in them (1): cat',
      'English Small, numbers that get another word, which learners of the former one seem to know (1): 3 "cow" → "hen"',
      'English Small, words that nobody meets, as no entry of "Subtopics" lists their IDs (1): hen',
      `files that devices keep as they were, until they get new names (1): ${picture}`,
    ],
  })
  // Only the column of the words has moved by a row.
  writeCourse(folder, { title: 'Small', words: first, subtopics: { tame: ['1', '3'], wild: ['2'] } })
  edit('files/words.json', (rows) =>
    rows.map((row: object, index: number) => ({ ...row, Word: rows.at(index - 1).Word })),
  )
  await expect(upload(folder, false)).rejects.toThrow('Nothing was sent')
  expect(told.losses.join()).toContain('(3): 1 "dog" → "cow", 2 "cat" → "dog", 3 "cow" → "cat"')
  // From a copy of the app that has later texts.
  cloud.database.write('Translations/NativeLanguages/checksum', 'another')
  cloud.database.write('SyncVersions/UiTranslations', Date.now())
  await expect(upload(folder, false)).rejects.toThrow('Nothing was sent')
  expect(told.losses[0]).toMatch(/^newer texts of the app's screens/)
  writeCourse(folder, { title: 'Other', words: first })
  sponsors({ 0: future, 7: future, 8: future })
  await expect(upload(folder, false)).rejects.toThrow('Nothing was sent')
  expect(told.losses[0]).toBe('courses that are withdrawn (1): EnglishSmall')
})

test('an upload warns of courses that no newcomer finds, and of sponsors without any for newcomers, until that is approved', async () => {
  const jerseys = { m: ['a.png'], w: ['b.png'] }
  /** By their ids, the titles of the courses that they list. */
  const offer = (lists: Record<number, string[]>) =>
    edit('database.json', (database) => {
      const describe = ([id, titles]: [string, string[]]) => {
        const CoursesV2 = titles.map((Title) => ({ Language: 'English', Title }))
        return [id, { SponsorID: Number(id), Active: true, ExpirationDate: Date.now() + 1e9, CoursesV2 }]
      }
      const Communities = Object.fromEntries(Object.entries(lists).map(describe))
      return { ...database, Communities, SponsorTrikots: { 0: jerseys, 7: jerseys, 8: jerseys, 100001: jerseys } }
    })
  const asked = async (isApproved = false) => {
    await upload(folder, isApproved).catch(() => {})
    return told.losses.map((line) => line.replace(/:.*(?=\()/, ' '))
  }
  writeCourse(folder, { title: 'Small', words: first })
  offer({ 0: [], 7: ['Sample'], 8: ['Sample'] })
  const both = ['courses that no newcomer finds (1): EnglishSmall', 'sponsors whose newcomers find no course (2): 7, 8']
  expect(await asked()).toEqual(both)
  expect(await asked(true)).toEqual(both)
  expect(await asked()).toEqual([])
  offer({ 0: [], 7: ['Small'], 8: ['Sample'], 100001: ['Sample'] })
  expect(await asked()).toEqual(['sponsors whose newcomers find no course (1): 100001'])

  // Users without a sponsor are offered what is open to all.
  offer({ 0: [] })
  expect(await asked()).toEqual(['sponsors that are withdrawn (2): 7, 8'])
  edit('documents.json', ({ Courses }) => void Object.assign(Courses.EnglishSmall, { community: false }))
  expect(await asked()).toContain('sponsors whose newcomers find no course (1): 0')
})

test('a file that the storage has lost comes back with the next upload', async () => {
  writeCourse(folder, { title: 'Small', words: first })
  await upload()
  const { current } = versionsOf('Small')
  expect(await hasFile(current.ImagesPath)).toBe(true)
  cloud.database.write('Words/English/Small/Versions/current/ImagesPath', 'Images/English/Packages/Small/gone.zip')
  await upload()
  const { current: next } = versionsOf('Small')
  expect([next.Number, await hasFile(next.ImagesPath)]).toEqual([2, true])
  writes = 0
  await upload()
  expect(writes).toBe(0)
})

test('an upload warns of columns that were sorted or moved alone, and of languages that a course loses', async () => {
  const many = words(...'abcdefgh'.split('').map((word): [string, string] => [word, `${word}-de`]))
  writeCourse(folder, { title: 'Many', words: many })
  await upload()
  // Empty cells and "-" belong to no word.
  edit('files/words.json', (rows) =>
    rows.map((row: object, index: number) => {
      const [Transde, Phrase] = [rows.at(index - 1).Transde, index < 4 ? rows.at(index - 1).Phrase : '-']
      return { ...row, Transde, Phrase }
    }),
  )
  await expect(upload(folder, false)).rejects.toThrow('Nothing was sent')
  expect(told.losses).toEqual([
    'English Many, columns in which words have got what belongs elsewhere, as if they had been sorted or moved alone (1): ' +
      'Transde, as of "a": "a-de" → "h-de"',
  ])
  // Its learners there keep it.
  writeCourse(folder, { title: 'Many', words: many })
  edit('documents.json', ({ Courses }) => void Object.assign(Courses.EnglishMany, { available: ['fr', 'de'] }))
  edit('files/words.json', (rows) =>
    rows.map((row: Record<string, string>) => ({ ...row, Transfr: `${row.Word}-fr`, Transes: row.Transde })),
  )
  await upload()
  expect(told.losses).toEqual([])
  edit('files/words.json', (rows) =>
    rows.map((row: Record<string, string>) => ({ ...row, Transde: row.Transfr, Transfr: row.Transde })),
  )
  await expect(upload(folder, false)).rejects.toThrow('Nothing was sent')
  expect(told.losses.join()).toContain('(2): Transde, as of "a": "a-de" → "a-fr", Transfr, as of "a"')
  // One was copied over the other.
  edit('files/words.json', (rows) => rows.map((row: Record<string, string>) => ({ ...row, Transde: row.Transfr })))
  await expect(upload(folder, false)).rejects.toThrow('Nothing was sent')
  expect(told.losses.join()).toContain('(1): Transfr, as of "a": "a-fr" → "a-de"')
  edit('files/words.json', (rows) => rows.map((row: Record<string, string>) => ({ ...row, Word: row.Transes })))
  await expect(upload(folder, false)).rejects.toThrow('Nothing was sent')
  expect(told.losses.join()).toContain('Word, as of "a-de": "a" → "a-de"')
  writeCourse(folder, { title: 'Many', words: many })
  await expect(upload(folder, false)).rejects.toThrow('Nothing was sent')
  expect(told.losses).toEqual([
    'courses that lose a language, whose learners then get cards without a meaning (1): EnglishMany in fr',
  ])
})

test('an upload warns of words that no user meets because their course has no subtopics', async () => {
  writeCourse(folder, { title: 'Small', words: first })
  await upload()
  expect(told.losses).toEqual([])
  edit('documents.json', ({ Courses }) => void Object.assign(Courses.EnglishSmall, { topics: true }))
  await expect(upload(folder, false)).rejects.toThrow('Nothing was sent')
  expect(told.losses.join()).toMatch(/^English Small, words that nobody meets, .*\(3\): dog, cat, cow$/)
})

test('lessons that ask for removed words are reported, and refused only when nothing is left to play', async () => {
  writeCourse(folder, { title: 'Small', words: first, subtopics: { tame: ['1', '3'], quiz: [] } })
  const ask = (...content: object[]) =>
    edit('documents.json', ({ Subtopics }) => void Object.assign(Subtopics.quiz, { exercise: { content } }))
  ask({ type: 'WRITE_WORD', word: '3' }, { type: 'WRITE_WORD', word: 2 })
  await upload()
  expect(told.news.join()).not.toContain('left out')
  edit('files/words.json', (rows) => rows.slice(0, 2))
  await upload()
  expect(told.news).toContain(
    'English Small, IDs in "Subtopics" that no word has, and that are left out (2): 3 in "tame", 3 in "quiz"',
  )
  ask({ type: 'WRITE_WORD', word: '3' })
  await expect(upload()).rejects.toThrow(
    /^documents.json, Subtopics: "quiz" has nothing to play: its exercises ask for/,
  )
  const question = (...distractors: string[]) => ({
    ...{ type: 'MC_QUESTION_CHOOSE_ANSWER', question: { default: 'Who barks?' }, answer: { default: 'A dog' } },
    distractors: distractors.map((text) => ({ default: text })),
  })
  ask(question('A cat', 'A cow'))
  await expect(upload()).rejects.toThrow(/"quiz" has nothing to play: no device shows its questions, which need three/)
  ask(question('A cat', 'A cow', 'A pig'), question('A cat', 'A cow'))
  await upload()
  expect(told.news.join()).toContain('questions in "Subtopics" that no device shows')
  expect(told.news.join()).toContain('(1): number 2 of "quiz"')

  const fill = (lesson: object) =>
    edit('documents.json', ({ Subtopics }) => {
      const { words, exercise, ...quiz } = Subtopics.quiz
      Subtopics.quiz = { ...quiz, ...lesson }
    })
  fill({})
  await expect(upload()).rejects.toThrow(/"quiz" has neither "words" nor a lesson$/)
  fill({ article: { content: { default: 'Dogs bark.' } } })
  await expect(upload()).rejects.toThrow(/"quiz" has an article without a list/)
})

test('version numbers that the folder has lost go on from those in the cloud', async () => {
  const numberOfNames = () => Number(cloud.database.read('SyncVersions/DisplayNames'))
  writeCourse(folder, { title: 'Small', words: first })
  await upload()
  const before = numberOfNames()
  const rename = (name: string) =>
    edit('database.json', ({ Translations, ...database }) => {
      Translations.Courses.DisplayNames.EnglishSmall.default = name
      return { ...database, Translations, SyncVersions: {} }
    })
  rename('Small')
  await upload()
  expect(numberOfNames()).toBe(before)
  rename('Tiny')
  await upload()
  expect(numberOfNames()).toBe(before + 1)
})

test('the first upload counts up the versions only of what differs from the sample content', async () => {
  await fs.promises.cp(sampleContent, folder, { recursive: true })
  edit('database.json', ({ Translations }) => {
    Translations.Courses.DisplayNames.DeutschBeginner.default = 'German for us'
  })
  await upload()
  const { SyncVersions } = readContent(sampleContent).database as { SyncVersions: Record<string, number> }
  expect(cloud.database.read('SyncVersions')).toEqual({ ...SyncVersions, DisplayNames: SyncVersions.DisplayNames + 1 })

  // Nothing is sent twice.
  writes = 0
  await upload()
  expect([writes, told]).toEqual([0, { news: [], losses: [] }])

  // Newcomers wait for courses that the app doesn't bring along.
  edit('documents.json', ({ Courses }) => {
    delete Courses.DeutschTourism
  })
  await upload()
  expect(cloud.database.read('SyncVersions/Urgent')).toBe(SyncVersions.Urgent + 1)
})

test('an outdated token is replaced, and a repeated refusal is reported', async () => {
  writeCourse(folder, { title: 'Small', words: first })
  const tokens = ['outdated', cloud.ownerToken]
  const approve = async () => true
  await uploadContent(ownerOf({ ...project(), getToken: () => tokens.shift() as string }), folder, { approve })
  expect(versionsOf('Small').current.Number).toBe(1)
  const refused = uploadContent(ownerOf({ ...project(), getToken: () => 'outdated' }), folder, { approve })
  await expect(refused).rejects.toThrow(/answered 401: Only the owner of this cloud may do that$/)
})
