import fs from 'node:fs'
import path from 'node:path'
import { unzipSync } from 'fflate'
import { MilestoneModel } from '#/core/records/MilestoneModel'
import { WordModel } from '#/core/records/WordModel'
import { readContent } from './readContent'

type Row = Record<string, string | number | boolean>
interface Version {
  Number: number
  WordsPath: string
  ImagesPath: string
  SoundsPath: string
  PackageImagesPaths?: Record<string, string>
  PackageSoundsPaths?: Record<string, string>
}
interface Course {
  language: string
  title: string
  version: number
  items: number
  image: string
  publisherLogo?: string
  available: string[]
  monoLingual?: boolean
}
interface Media {
  path: Record<string, string>
  subtitlesPath: Record<string, string>
}
interface Lesson {
  id: string
  topicId: string
  languageTitle: string
  name: { default: string }
  imagePath: string
  words?: string[]
  audio?: Media
  video?: Media
  article?: { content: { image?: string }[] }
}

const { database, documents, accounts, news, dictionary, filesFolder } = readContent(__dirname)
// biome-ignore lint/suspicious/noExplicitAny: a tree of many forms, each named where it is read
const tree = database as any
const courses = Object.values(documents.Courses) as Course[]
const keyOf = ({ language, title }: Course) => language + title

const fileOf = (storagePath: string) => path.join(filesFolder, storagePath)
const exists = (storagePath: string) => fs.existsSync(fileOf(storagePath))
const readJson = (storagePath: string) => JSON.parse(fs.readFileSync(fileOf(storagePath), 'utf8'))
const namesIn = (archive: string) => Object.keys(unzipSync(new Uint8Array(fs.readFileSync(fileOf(archive)))))

/** What a device gets of a course. */
function install({ language, title }: Course) {
  const { Number: number, WordsPath, ImagesPath, SoundsPath }: Version = tree.Words[language][title].Versions.current
  const words: Row[] = readJson(WordsPath)
  return { words, files: new Set([ImagesPath, SoundsPath].flatMap(namesIn)), number }
}

test.each(courses.map((course) => [keyOf(course), course] as const))('the course %s is complete', (_, course) => {
  const { words, files, number } = install(course)
  expect(number).toBe(course.version)
  expect(words).toHaveLength(course.items)
  for (const picture of [course.image, course.publisherLogo ?? course.image]) expect(exists(picture)).toBe(true)

  const faults: string[] = []
  const seen = new Set<string>()
  for (const row of words) {
    const word = WordModel.createFromObject(row, 'en')
    const marks = word.getPhrase().split('#')
    if (marks.length !== 3 || marks[1] !== word.getPhraseWord()) faults.push(`marks: ${word.getPhrase()}`)
    if (seen.has(word.getWord())) faults.push(`twice: ${word.getWord()}`)
    seen.add(word.getWord())
    for (const file of [word.getPicture(), word.getSoundfile(), word.getSoundfileSentence()])
      if (!files.has(file)) faults.push(`no file: ${file}`)
    for (const code of course.available) {
      const meaning = WordModel.createFromObject(row, code).getTranslationOrDefinition()
      if (!meaning || /[#|]/.test(meaning)) faults.push(`${code}: ${word.getWord()} is "${meaning}"`)
    }
    const sentences = Object.keys(row).filter((key) => /^Phrase[a-z]/.test(key) && row[key])
    if (!course.monoLingual && sentences.length < 6) faults.push(`few translations: ${word.getPhrase()}`)
  }
  expect(faults).toEqual([])
})

test('the packages of a course have the same files as its complete archives', () => {
  const parts = courses.flatMap(({ language, title }) => {
    const { current } = tree.Words[language][title].Versions
    return current.PackageImagesPaths ? [current as Version] : []
  })
  expect(parts).not.toEqual([])
  for (const { ImagesPath, SoundsPath, PackageImagesPaths = {}, PackageSoundsPaths = {} } of parts) {
    expect(Object.values(PackageImagesPaths).flatMap(namesIn).sort()).toEqual(namesIn(ImagesPath).sort())
    expect(Object.values(PackageSoundsPaths).flatMap(namesIn).sort()).toEqual(namesIn(SoundsPath).sort())
  }
})

test('every word has its place in a topic and a subtopic, which have names in all languages, and every lesson its files', () => {
  const topics = documents.Topics as Record<string, Lesson>
  const subtopics = Object.values(documents.Subtopics) as Lesson[]
  for (const course of courses) {
    const own = subtopics.filter(({ languageTitle }) => languageTitle === keyOf(course))
    const places = install(course).words.map(({ ID, Topic, Subtopic }) => `${ID} ${Topic} ${Subtopic}`)
    const listed = own.flatMap(({ words = [], topicId, name }) =>
      words.map((id) => `${id} ${topics[topicId].name.default} ${name.default}`),
    )
    expect(listed.sort()).toEqual(places.sort())
    const isNamed = ({ name }: Lesson) => course.available.every((code) => code in name)
    expect(own.filter((subtopic) => !isNamed(subtopic)).map(({ id }) => id)).toEqual([])
  }
  const files = [...Object.values(topics), ...subtopics].map(({ imagePath }) => imagePath)
  for (const { audio, video, article } of subtopics) {
    for (const media of [audio, video])
      if (media) files.push(...Object.values(media.path), ...Object.values(media.subtitlesPath))
    for (const { image } of article?.content ?? []) if (image) files.push(image)
  }
  expect(files.filter((file) => /^(Lessons|Films|Images.Lessons)/.test(file))).not.toEqual([])
  expect(files.filter((file) => !exists(file))).toEqual([])
})

test('sponsors have logos, and jerseys in all sizes', () => {
  const sponsors = readJson(tree.SyncVersions.Communities)
  const jerseys: Record<string, { m: string[]; w: string[] }> = readJson(tree.SyncVersions.Avatars)
  expect([sponsors, jerseys]).toEqual([tree.Communities, tree.SponsorTrikots])
  expect(Object.keys(jerseys)).toEqual(Object.keys(sponsors))
  const files = Object.values(sponsors as Record<string, { ImgPath: string }>).map(({ ImgPath }) => ImgPath)
  for (const { m, w } of Object.values(jerseys))
    for (const size of ['', 'Medium', 'Small'])
      files.push(...[...m, ...w].map((name) => `Images/SponsorTrikots${size}/${name}`))
  expect(files.filter((file) => !exists(file))).toEqual([])
})

test('the sample people know words that exist and wear jerseys that exist', () => {
  for (const { uid } of accounts) {
    // They haven't begun yet.
    if (tree.registrations[uid]) continue
    const { user, wordsProgress } = tree.users[uid]
    const [sponsor, gender, index] = user.Character.split('-')
    expect(tree.SponsorTrikots[sponsor][gender][index]).toMatch(/\.png$/)
    for (const course of courses) {
      const ids = new Set(install(course).words.map(({ ID }) => ID))
      const known: { WordID: number }[] = wordsProgress[course.language]?.[course.title] ?? []
      expect(known.filter(({ WordID }) => !ids.has(WordID))).toEqual([])
    }
  }
})

test('a replaced name leads to the word of the dictionary, unless it is wrong or means another word', () => {
  const formsOf = (id: string, code: string) =>
    dictionary.senses.find((sense) => sense.id === id)?.forms?.[code]?.split(', ') ?? []
  expect(formsOf('e-motorcycle', 'en')).toEqual(expect.arrayContaining(['motorcycle', 'motorcycles']))
  expect(formsOf('wound-wunde', 'fr')).toContain('plaie')
  // "Fiscal" is a prosecutor, and a mate is a friend.
  expect(formsOf('e-judge', 'es')).not.toContain('fiscal')
  expect(formsOf('e-mate', 'en')).not.toContain('mate')
})

test('milestones can be read by the app, each under its own id', () => {
  const milestones = Object.values(tree.MilestonesV2).flatMap((list) =>
    MilestoneModel.createFromObjectMultiple(list as []),
  )
  const ids = milestones.map((milestone) => milestone.getMilestoneId())
  expect(new Set(ids).size).toBe(ids.length)
  expect(ids.length).toBeGreaterThan(0)
})

test('a milestone and its buttons speak the same languages', () => {
  type Said = { title: object; text: object; trigger: { text: object }[] }
  const milestones = Object.values(tree.MilestonesV2).flatMap((list) => list as { milestoneId: number; data: Said }[])
  const languages = Object.keys(milestones[0].data.title).sort()
  expect(languages).toContain('es')
  for (const { milestoneId, data } of milestones)
    for (const said of [data.title, data.text, ...data.trigger.map(({ text }) => text)])
      expect([milestoneId, Object.keys(said).sort()]).toEqual([milestoneId, languages])
})

test('the news of all communities and the notifications speak the same languages', () => {
  const notifications = tree.ManagedNotifications as { title: object; text: object }[]
  const said = [...Object.values(news).flat(), ...notifications].map(({ text }) => text)
  const languages = Object.keys(said[0]).sort()
  expect(languages).toContain('es')
  for (const text of [...said, ...notifications.map(({ title }) => title)])
    expect([text, Object.keys(text).sort()]).toEqual([text, languages])
})
