import { AppConfig } from '#/core/AppConfig'
import type { SponsorRecord } from '#/core/records/SponsorModel'
import type { CommonsLoader } from '../CommonsLoader'
import { catalogueRows } from './catalogueRows'
import { installSeed, kinds } from './kinds'

/** How many the seed has: a catalogue with fewer is damaged. */
export const SEEDED_COURSES = 5

/** What ships with the app, for a device that has never reached the cloud, or not since long before this release. */
export const seeding = {
  async initializeCommons(this: CommonsLoader): Promise<void> {
    await this.initializeUrgentSync()
    await this.initializeTargetLanguages()
    await this.initializeLanguageTranslations()
    await this.initializeCoursesTranslations()
    await this.initializeTitleTranslations()
    await this.initializeLocales()
    await this.initializeSponsors()
    await this.initializeTopics()
    await this.initializeNotifications()
  },

  async initializeUrgentSync(this: CommonsLoader): Promise<void> {
    const { asyncStorageService: values } = this
    if ((await values.getUrgentSyncVersion()) < AppConfig.MIN_URGENT_SYNC_VERSION)
      await values.setUrgentSyncVersion(AppConfig.MIN_URGENT_SYNC_VERSION)
  },

  async initializeTargetLanguages(this: CommonsLoader): Promise<void> {
    const { asyncStorageService: values, localDatabaseService: local, logger } = this
    const version = await values.getCourseCatalogueVersion()
    const courses = await local.getTargetLanguages().catch((error) => {
      logger.logWarning(error, 'initialize_target_lang_could_not_load_lang')
      return []
    })
    if (version >= AppConfig.MIN_TARGET_LANGUAGES && courses.length >= SEEDED_COURSES) return
    await values.removeOldTargetLanguages()
    const { default: seeds } = await import('../seeds/SeedTargetLanguages.json')
    await local.updateTargetLanguages(catalogueRows(seeds as object[]))
    await values.setCourseCatalogueVersion(AppConfig.MIN_TARGET_LANGUAGES)
  },

  initializeLanguageTranslations(this: CommonsLoader): Promise<void> {
    return installSeed(this, kinds.courseLanguageNames)
  },

  initializeCoursesTranslations(this: CommonsLoader): Promise<void> {
    return installSeed(this, kinds.courseNames)
  },

  initializeTitleTranslations(this: CommonsLoader): Promise<void> {
    return installSeed(this, kinds.courseTitleNames)
  },

  async initializeLocales(this: CommonsLoader): Promise<void> {
    await installSeed(this, kinds.locales)
    await installSeed(this, kinds.localeNames)
  },

  async initializeSponsors(this: CommonsLoader): Promise<void> {
    const { asyncStorageService: values } = this
    const minimum = AppConfig.MIN_SPONSORS_VERSION
    const version = await values.getSponsorsVersion()
    const sponsors = await values.getSponsors(version)
    const avatars = await values.getSponsorTrikots(version)
    const areComplete = sponsors?.[0]?.ExpirationDate !== undefined && Object.keys(avatars ?? {}).length > 0
    if (areComplete && version >= minimum) return

    const [{ default: seededSponsors }, { default: seededAvatars }] = await Promise.all([
      import('../seeds/SeedSponsors.json'),
      import('../seeds/SeedSponsorTrikots.json'),
    ])
    await values.setSponsors(seededSponsors as Record<string, SponsorRecord>, minimum)
    await values.setSponsorTrikots(seededAvatars, minimum)
    await values.setSponsorsVersion(minimum)
  },

  initializeTopics(this: CommonsLoader): Promise<void> {
    return installSeed(this, kinds.topics)
  },

  initializeNotifications(this: CommonsLoader): Promise<void> {
    return installSeed(this, kinds.notifications)
  },
}
