import path from 'node:path'
import { catalogueEntry, documentOf } from './catalogue.mts'
import {
  drawPictures,
  type Entry,
  listTopics,
  listWords,
  speakWords,
  storePackages,
  storeVersion,
} from './courseFiles.mts'
import { COURSES, courseKey } from './courses.mts'
import { contentFolder, seedFolder, store, writeJson, writeStorage } from './lib/output.mts'
import { ACCOUNTS, makePeople } from './people.mts'
import { makeSponsors } from './sponsors.mts'

/** What the app's seed data counts as; the cloud's sponsors are one newer, so that a first start fetches them. */
const VERSIONS = {
  Urgent: 2,
  DebugLevel: 4,
  DebugMinVersion: 40000000,
  TermsAndConditions: 1001,
  PrivacyPolicy: 1000,
  TermsAndConditionsTimestamp: Date.UTC(2021, 0, 1),
  TargetLanguagesTopics: 1079,
  DisplayNames: 1231,
  Languages: 1004,
  Titles: 1079,
  Notifications: 1000,
  LocalesTranslations: 1009,
  UiTranslations: 1,
  Sponsors: 4669,
  Milestones: 1,
}

const words: Record<string, Entry[]> = {}
const wordNodes: Record<string, Record<string, object>> = {}
const documents = { Courses: {}, Topics: {}, Subtopics: {} } as Record<string, Record<string, object>>
const catalogue: object[] = []

for (const course of COURSES) {
  const key = courseKey(course)
  const entries = listWords(course)
  words[key] = entries
  const pictures = drawPictures(entries)
  const sounds = await speakWords(course, entries)
  const current = storeVersion(
    course,
    course.version,
    entries.map(({ row }) => row),
    pictures,
    sounds,
  )
  const packages = course.packages && {
    PackageImagesPaths: storePackages(course, 'Images', pictures, course.packages),
    PackageSoundsPaths: storePackages(course, 'Sounds', sounds, course.packages),
  }
  wordNodes[course.language] ??= {}
  wordNodes[course.language][course.title] = {
    Versions: { current: { ...current.version, ...packages } },
    current: current.words,
  }
  const { ImagesPath, SoundsPath, WordsPath } = current.version
  const entry = catalogueEntry(course, entries, [ImagesPath, SoundsPath, WordsPath])
  catalogue.push(entry)
  documents.Courses[key] = documentOf(course, entry)
  const { topics, subtopics } = listTopics(course, entries)
  Object.assign(documents.Topics, topics)
  Object.assign(documents.Subtopics, subtopics)
  console.log(`${key}: ${entries.length} words, ${entry.size}`)
}

const { sponsors, jerseys } = makeSponsors()

writeJson(path.join(contentFolder, 'documents.json'), documents)
writeJson(path.join(contentFolder, 'accounts.json'), ACCOUNTS)
writeJson(path.join(contentFolder, 'database.json'), {
  SyncVersions: {
    ...VERSIONS,
    Communities: store('Commons/communities.json', sponsors),
    Avatars: store('Commons/avatars.json', jerseys),
  },
  Words: wordNodes,
  Communities: sponsors,
  SponsorTrikots: jerseys,
  ...makePeople(words),
})
writeJson(path.join(seedFolder, 'SeedTargetLanguages.json'), catalogue)
writeJson(path.join(seedFolder, 'SeedSponsors.json'), sponsors)
writeJson(path.join(seedFolder, 'SeedSponsorTrikots.json'), jerseys)
writeStorage()
