import type { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import type { AsyncStorageService } from '#/storage/AsyncStorageService'
import type { CommonsLoader } from '../CommonsLoader'

type Accessor<Prefix extends string, Name> = Name extends `${Prefix}${infer Rest}` ? Rest : never
type EntryName = Accessor<'set', keyof AsyncStorageService>

/** One kind of data that is replaced as a whole by that of a newer version. */
interface Kind {
  /** Under which names the device keeps the data and their version. */
  entry: EntryName
  versionEntry: EntryName
  /** The version that the seed stands for, whatever the seed itself says. */
  minimum: number
  /** Loaded only when it is to be stored. */
  seed(): Promise<unknown>
  /** The name of its version in the cloud. */
  remoteName?: string
  read?(cloud: FirebaseDatabaseService): Promise<unknown>
}

export const kinds = {
  locales: {
    entry: 'Locales',
    versionEntry: 'LocalesVersion',
    minimum: AppConfig.MIN_LOCALES,
    seed: async () => (await import('#/core/seeds/SeedLocales')).SeedLocales,
  },
  localeNames: {
    entry: 'LocalesTranslations',
    versionEntry: 'LocalesTranslationVersion',
    minimum: AppConfig.MIN_LOCALES_TRANSLATIONS,
    seed: async () => (await import('#/core/seeds/SeedLocalesTranslations')).SeedLocalesTranslations,
    remoteName: 'LocalesTranslations',
    read: (cloud) => cloud.getLocalesTranslations(),
  },
  courseNames: {
    entry: 'CoursesDisplayNamesTranslations',
    versionEntry: 'CoursesDisplayNamesTranslationsVersion',
    minimum: AppConfig.MIN_COURSES_TRNSLATIONS,
    seed: async () => (await import('../seeds/SeedCoursesDisplayNamesTranslations.json')).default,
    remoteName: 'DisplayNames',
    read: (cloud) => cloud.getCoursesTranslationsDisplayNames(),
  },
  courseLanguageNames: {
    entry: 'CoursesLanguagesTranslations',
    versionEntry: 'CoursesLanguagesTranslationsVersion',
    minimum: AppConfig.MIN_LANGUAGE_TRNSLATIONS,
    seed: async () => (await import('#/core/seeds/SeedCoursesLanguagesTranslations')).SeedCoursesLanguagesTranslations,
    remoteName: 'Languages',
    read: (cloud) => cloud.getCoursesTranslationsLanguages(),
  },
  courseTitleNames: {
    entry: 'CoursesTitlesTranslations',
    versionEntry: 'CoursesTitlesTranslationsVersion',
    minimum: AppConfig.MIN_TITLE_TRNSLATIONS,
    seed: async () => (await import('../seeds/SeedCoursesTitlesTranslations.json')).default,
    remoteName: 'Titles',
    read: (cloud) => cloud.getCoursesTranslationsTitles(),
  },
  topics: {
    entry: 'TargetLanguagesTopics',
    versionEntry: 'TargetLanguagesTopicsVersion',
    minimum: AppConfig.MIN_TOPICS,
    seed: async () => (await import('../seeds/SeedTargetLanguagesTopics.json')).default,
    remoteName: 'TargetLanguagesTopics',
    read: (cloud) => cloud.getTargetLanguagesTopics(),
  },
  notifications: {
    entry: 'Notifications',
    versionEntry: 'NotificationsVersion',
    minimum: AppConfig.MIN_NOTIFICATIONS,
    seed: async () => (await import('../seeds/SeedNotifications.json')).default,
    remoteName: 'Notifications',
    read: (cloud) => cloud.getNotifications(),
  },
} satisfies Record<string, Kind>

/** Stores data and then their version: after an interruption, they are stored again. */
async function storeIfNewer(
  { asyncStorageService }: CommonsLoader,
  { entry, versionEntry }: Kind,
  version: number,
  load: () => Promise<unknown>,
) {
  const entries = asyncStorageService as unknown as Record<string, (value?: unknown) => Promise<unknown>>
  if (!(Number(await entries[`get${versionEntry}`]()) < version)) return
  await entries[`set${entry}`](await load())
  await entries[`set${versionEntry}`](version)
}

export const installSeed = (loader: CommonsLoader, kind: Kind): Promise<void> =>
  storeIfNewer(loader, kind, kind.minimum, kind.seed)

export async function syncKind(loader: CommonsLoader, kind: Required<Kind>): Promise<void> {
  const version = await loader.getRemoteVersion(kind.remoteName)
  await storeIfNewer(loader, kind, version, () => kind.read(loader.firebaseDatabaseService))
}
