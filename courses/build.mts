import { readFileSync } from 'node:fs'
import path from 'node:path'
import { catalogueEntry, documentOf } from './catalogue.mts'
import { CHALLENGES, makeQuizWords } from './challenges.mts'
import {
  drawPictures,
  type Entry,
  listTopics,
  listWords,
  speakWords,
  storePackages,
  storeVersion,
} from './courseFiles.mts'
import { COURSES, type Course, courseKey } from './courses.mts'
import { contentFolder, repository, seedFolder, store, writeJson, writeStorage } from './lib/output.mts'
import { MILESTONES } from './milestones.mts'
import { displayNames, titleNames } from './names.mts'
import { ACCOUNTS, makePeople, REGISTRATIONS } from './people.mts'
import { makePlacementTests } from './placementTests.mts'
import { makeSponsors } from './sponsors.mts'
import { countTopics } from './topicCounts.mts'
import { earlierWords, newerWords } from './versions.mts'

/** What the app's seed data counts as; the sponsors are one newer, so that a first start fetches them. */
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
  Sponsors: 4669,
  Milestones: 2,
}

const NOTIFICATIONS = [
  {
    notificationId: 1,
    fireDate: 2,
    title: { default: 'Come back!', de: 'Komm zurück!' },
    text: {
      default: "You haven't trained in a while, please come back soon!",
      de: 'Du hast schon lange nicht mehr trainiert, komm bitte bald zurück!',
    },
    imageUrl: 'none',
    logValue: 'notification1',
    fireCriteria: { countTrainings: { operator: '>', value: '10' } },
    notificationTrigger: { type: 'startTraining', language: 'English', title: 'Beginner' },
  },
]

const words: Record<string, Entry[]> = {}
const wordNodes: Record<string, Record<string, object>> = {}
const documents = { Courses: {}, Topics: {}, Subtopics: {} } as Record<string, Record<string, object>>
const catalogue: object[] = []

for (const course of COURSES) {
  const key = courseKey(course)
  const entries = listWords(course)
  words[key] = entries
  const { nodes, archives } = await storeWords(course, entries)
  wordNodes[course.language] ??= {}
  wordNodes[course.language][course.title] = nodes
  const entry = catalogueEntry(course, entries, archives)
  catalogue.push(entry)
  documents.Courses[key] = documentOf(course, entry)
  const { topics, subtopics } = await listTopics(course, entries)
  Object.assign(documents.Topics, topics)
  Object.assign(documents.Subtopics, subtopics)
  console.log(`${key}: ${entries.length} words, ${entry.size}`)
}

const { sponsors, jerseys } = makeSponsors()
const topicCounts = countTopics(words)

writeJson(path.join(contentFolder, 'documents.json'), documents)
writeJson(path.join(contentFolder, 'accounts.json'), ACCOUNTS)
writeJson(path.join(contentFolder, 'database.json'), {
  SyncVersions: {
    ...VERSIONS,
    Communities: store('Commons/communities.json', sponsors),
    Avatars: store('Commons/avatars.json', jerseys),
  },
  Words: { ...wordNodes, ...(await makeQuizWords()) },
  Communities: sponsors,
  SponsorTrikots: jerseys,
  TargetLanguagesTopics: topicCounts,
  Translations: {
    Courses: { DisplayNames: displayNames, Titles: titleNames, Languages: readNames('courseLanguageNames.json') },
    Locales: readNames('localeNames.json'),
  },
  MilestonesV2: MILESTONES,
  ManagedNotifications: NOTIFICATIONS,
  languageTests: await makePlacementTests(),
  registrations: REGISTRATIONS,
  challenges: CHALLENGES,
  ...makePeople(words, topicCounts),
})

const seeds = {
  SeedTargetLanguages: catalogue,
  SeedCoursesTitlesTranslations: titleNames,
  SeedCoursesDisplayNamesTranslations: displayNames,
  SeedSponsors: sponsors,
  SeedSponsorTrikots: jerseys,
  SeedTargetLanguagesTopics: topicCounts,
  SeedNotifications: NOTIFICATIONS,
}
for (const [name, rows] of Object.entries(seeds)) writeJson(path.join(seedFolder, `${name}.json`), rows)
writeStorage()

/** Every version of a course's words: "current" for new devices, the others for those that have an older one. */
async function storeWords(course: Course, entries: Entry[]) {
  const first = course.before ? earlierWords(course, course.before, entries) : entries
  const pictures = drawPictures(first)
  const sounds = await speakWords(course, first)
  const rows = first.map(({ row }) => row)
  const current = storeVersion(course, course.before?.version ?? course.version, rows, pictures, sounds)
  const packages = course.packages && {
    PackageImagesPaths: storePackages(course, 'Images', pictures, course.packages),
    PackageSoundsPaths: storePackages(course, 'Sounds', sounds, course.packages),
  }
  const versions: Record<string, object> = { current: { ...current.version, ...packages } }
  const nodes: Record<string, object> = { Versions: versions, current: current.words }
  if (course.before) {
    const { added, rows } = newerWords(course.before, entries)
    const newer = storeVersion(course, course.version, rows, drawPictures(added), await speakWords(course, added))
    const name = `version${course.version}`
    versions[name] = newer.version
    nodes[name] = newer.words
  }
  const { ImagesPath, SoundsPath, WordsPath } = current.version
  return { nodes, archives: [ImagesPath, SoundsPath, WordsPath] }
}

function readNames(file: string): object {
  const { version: _, ...names } = JSON.parse(readFileSync(path.join(repository, 'src/core/seeds', file), 'utf8'))
  return names
}
