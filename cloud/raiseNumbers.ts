import { readContent } from '../local-cloud/content/readContent'
import { sampleContent } from '../local-cloud/places'
import type { Collection } from './documentChanges'
import { isSame } from './isSame'
import { differFromShipped } from './newcomers'

type Tree = Record<string, unknown>
type Numbers = Record<string, number | string>

/** By the names of the numbers, the parts of the database that devices fetch again when one has risen. */
export const NUMBERED = {
  TargetLanguagesTopics: ['TargetLanguagesTopics'],
  DisplayNames: ['Translations/Courses/DisplayNames'],
  Languages: ['Translations/Courses/Languages'],
  Titles: ['Translations/Courses/Titles'],
  LocalesTranslations: ['Translations/Locales'],
  UiTranslations: ['Translations/NativeLanguages'],
  Notifications: ['ManagedNotifications'],
  Sponsors: ['Communities', 'SponsorTrikots'],
  Milestones: ['MilestonesV2'],
}

let samples: Tree | undefined
const readSamples = () => (samples ??= readContent(sampleContent).database)

const getIn = (tree: Tree, path: string) =>
  path.split('/').reduce<unknown>((node, key) => (node as Tree | null | undefined)?.[key], tree)

/**
 * The folder's own numbers, raised above those that devices know where something has changed. Those that the folder lacks
 * go on as the cloud has them: devices that have seen a higher one would miss all changes until it is reached again.
 * Newcomers wait for courses that the app hasn't brought along, or they would choose from the languages of others.
 */
export function raiseNumbers(database: Tree, published: Tree, courses: Collection): Numbers {
  const before = (published.SyncVersions ?? {}) as Numbers
  const numbers = { ...before, ...(database.SyncVersions as Numbers) }
  for (const [name, paths] of Object.entries(NUMBERED)) {
    // Until a project has a number of its own, devices have that of the samples, which the app brings along.
    const known = name in before ? published : readSamples()
    const isChanged = paths.some((path) => {
      const value = getIn(database, path)
      return value !== undefined && !isSame(value, getIn(known, path))
    })
    const last = Number((known.SyncVersions as Numbers)[name])
    if (isChanged || name in numbers) numbers[name] = Math.max(Number(numbers[name]) || 0, last + (isChanged ? 1 : 0))
  }
  if (differFromShipped(courses))
    numbers.Urgent = Math.max(Number(numbers.Urgent) || 0, Number((readSamples().SyncVersions as Numbers).Urgent) + 1)
  return numbers
}
