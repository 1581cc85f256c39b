import { getLocaleTag } from '#/platform/device'
import { setCurrentLocale } from '#/texts/texts'
import type { CommonsLoader } from '../CommonsLoader'
import { TranslationsHelper } from '../TranslationsHelper'
import type { Step } from './stepCache'

/** In this order, by the names of their failures. */
const steps = {
  COMMONSLOADER_LOAD_TARGET_LANGUAGES: 'syncTargetLanguages',
  COMMONSLOADER_LOAD_DEBUG_VALUES: 'syncDebugValues',
  COMMONSLOADER_LOAD_TERMS_AND_CONDITIONS: 'syncTermsAndConditions',
  COMMONSLOADER_LOAD_PRIVACY_POLICY: 'syncPrivacyPolicy',
  COMMONSLOADER_LOAD_TOPICS: 'syncTargetLanguagesTopics',
  COMMONSLOADER_LOAD_SPONSORS: 'syncSponsors',
  COMMONSLOADER_LOAD_LOCALE_TRANSLATIONS: 'syncLocalesTranslations',
  COMMONSLOADER_LOAD_COURSE_TRANSLATIONS: 'syncCoursesTranslationsDisplayName',
  COMMONSLOADER_LOAD_COURSE_LANGUAGE_TRANSLATIONS: 'syncLanguageTranslations',
  COMMONSLOADER_LOAD_COURSE_TITLE_TRANSLATIONS: 'syncTitleTranslations',
  COMMONSLOADER_LOAD_NOTIFICATIONS: 'syncNotifications',
  // By far the largest: no other data wait for them.
  COMMONSLOADER_LOAD_UI_TRANSLATIONS: 'syncTranslations',
  COMMONSLOADER_LOAD_URGENT_SYNC: 'syncUrgentVersion',
} satisfies Record<string, Step>

/** A run through everything that may have a newer version in the cloud. */
export const syncRun = {
  /** Whether a run would ask for nothing. */
  isUpToDate(this: CommonsLoader): boolean {
    return Object.values(steps).every((step) => this._isFresh(step))
  },

  /** Never rejects. Returns whether all steps worked. */
  async syncCommons(this: CommonsLoader): Promise<boolean> {
    let hasFailed = false
    for (const [failureId, step] of Object.entries(steps)) {
      try {
        await this.once(step)
      } catch (error) {
        hasFailed = true
        this.logger.logWarning(error, failureId)
      }
    }
    return !hasFailed
  },

  /** Begins with the device's language. Downloaded texts of the interface take the place of the shipped ones. */
  async setTranslations(this: CommonsLoader): Promise<void> {
    await setCurrentLocale(getLocaleTag())
    await TranslationsHelper.setI18nTranslations()
  },
}
