import { readFileSync } from 'node:fs'
import path from 'node:path'
import { catalogueEntry, documentOf } from './catalogue.mts'
import { CHALLENGES, makeQuizWords } from './challenges.mts'
import { drawPictures, type Entry, listTopics, listWords, speakWords, storeCourse } from './courseFiles.mts'
import { COURSES, courseKey } from './courses.mts'
import { forAll } from './lib/languages.mts'
import { contentFolder, readable, repository, seedFolder, store, writeJson, writeStorage } from './lib/output.mts'
import { MILESTONES } from './milestones.mts'
import { displayNames, titleNames } from './names.mts'
import { NEWS } from './news.mts'
import { ACCOUNTS, makePeople, REGISTRATIONS } from './people.mts'
import { makePlacementTests } from './placementTests.mts'
import { makeSponsors } from './sponsors.mts'
import { countTopics } from './topicCounts.mts'

/** To questions about the app, by interface language. */
const ANSWERS = JSON.parse(readFileSync(new URL('tables/answers.json', import.meta.url), 'utf8'))

const { comeBack } = JSON.parse(readFileSync(new URL('tables/messages.json', import.meta.url), 'utf8'))

/** What the app's seed data counts as; sponsors and notifications are one newer, so that a first start fetches them. */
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
  Notifications: 1001,
  LocalesTranslations: 1009,
  Sponsors: 4669,
  Milestones: 2,
}

/** `fireDate` is in hours. Each use of the app plans it anew, so it reaches only those who stay away. */
const NOTIFICATIONS = [
  {
    notificationId: 1,
    fireDate: 72,
    title: forAll(comeBack.title),
    text: forAll(comeBack.text),
    imageUrl: 'none',
    logValue: 'notification1',
    fireCriteria: { countTrainings: { operator: '>', value: '10' } },
    notificationTrigger: { type: 'startTraining', language: 'English', title: 'Beginner' },
  },
]

/** German came to these languages after the app's seed data: the first sync of the catalogue brings it. */
const LATER: Record<string, string[]> = { Deutsch: ['bs', 'id', 'jj', 'ps', 'sq', 'th', 'vi'] }

const words: Record<string, Entry[]> = {}
const courseNodes: Record<string, Record<string, object>> = {}
const documents = { Courses: {}, Topics: {}, Subtopics: {} } as Record<string, Record<string, object>>
const catalogue: ReturnType<typeof catalogueEntry>[] = []

for (const course of COURSES) {
  const key = courseKey(course)
  const entries = listWords(course)
  words[key] = entries
  const stored = storeCourse(course, entries, drawPictures(entries), await speakWords(course, entries))
  courseNodes[course.language] ??= {}
  courseNodes[course.language][course.title] = stored
  const entry = catalogueEntry(course, entries, stored.Versions.current)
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
writeJson(path.join(contentFolder, 'news.json'), NEWS)
writeJson(path.join(contentFolder, 'answers.json'), ANSWERS)
writeJson(path.join(contentFolder, 'database.json'), {
  SyncVersions: {
    ...VERSIONS,
    Communities: store('Commons/communities.json', readable(sponsors)),
    Avatars: store('Commons/avatars.json', readable(jerseys)),
  },
  Words: { ...courseNodes, ...(await makeQuizWords()) },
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
  SeedTargetLanguages: catalogue.map((entry) => ({
    ...entry,
    available: entry.available.filter((code) => !LATER[entry.language]?.includes(code)),
  })),
  SeedCoursesTitlesTranslations: titleNames,
  SeedCoursesDisplayNamesTranslations: displayNames,
  SeedSponsors: sponsors,
  SeedSponsorTrikots: jerseys,
  SeedTargetLanguagesTopics: topicCounts,
  SeedNotifications: NOTIFICATIONS.map((rule) => ({ ...rule, fireDate: 2 })),
}
for (const [name, rows] of Object.entries(seeds)) writeJson(path.join(seedFolder, `${name}.json`), rows)
writeStorage()

function readNames(file: string): object {
  const { version: _, ...names } = JSON.parse(readFileSync(path.join(repository, 'src/core/seeds', file), 'utf8'))
  return names
}
