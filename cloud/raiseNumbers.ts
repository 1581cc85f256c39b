import { isSame } from './isSame'

type Tree = Record<string, unknown>
type Numbers = Record<string, number | string>

/** By the names of the numbers, the parts of the database that devices fetch again when one has risen. */
const NUMBERED = {
  TargetLanguagesTopics: ['TargetLanguagesTopics'],
  DisplayNames: ['Translations/Courses/DisplayNames'],
  Languages: ['Translations/Courses/Languages'],
  Titles: ['Translations/Courses/Titles'],
  LocalesTranslations: ['Translations/Locales'],
  Notifications: ['ManagedNotifications'],
  Sponsors: ['Communities', 'SponsorTrikots'],
  Milestones: ['MilestonesV2'],
}

const getIn = (tree: Tree, path: string) =>
  path.split('/').reduce<unknown>((node, key) => (node as Tree | null | undefined)?.[key], tree)

/** The folder's own numbers, raised above those of the cloud where something has changed. */
export function raiseNumbers(database: Tree, published: Tree): Numbers {
  const numbers = { ...(database.SyncVersions as Numbers) }
  const before = (published.SyncVersions ?? {}) as Numbers
  for (const [name, paths] of Object.entries(NUMBERED)) {
    if (!(name in numbers && name in before)) continue
    const isChanged = paths.some((path) => !isSame(getIn(database, path), getIn(published, path)))
    numbers[name] = Math.max(Number(numbers[name]), Number(before[name]) + (isChanged ? 1 : 0))
  }
  return numbers
}
