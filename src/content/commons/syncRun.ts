import { AppConfig } from '#/core/AppConfig'
import { getLocaleTag } from '#/platform/device'
import { setCurrentLocale } from '#/texts/texts'
import type { CommonsLoader } from '../CommonsLoader'
import { TranslationsHelper } from '../TranslationsHelper'

/** A run through everything that may have a newer version in the cloud. */
export const syncRun = {
  /** Never rejects. Gives true when no step has failed. What holds a task begins once only, whatever comes of it. */
  async syncCommons(this: CommonsLoader): Promise<boolean> {
    const steps = {
      COMMONSLOADER_LOAD_TARGET_LANGUAGES: () => (this.targetLanguagesTask ??= this.syncTargetLanguages()),
      COMMONSLOADER_LOAD_DEBUG_VALUES: () => this._syncDebugValues(),
      COMMONSLOADER_LOAD_TERMS_AND_CONDITIONS: () => this._syncTermsAndConditions(),
      COMMONSLOADER_LOAD_PRIVACY_POLICY: () => this._syncPrivacyPolicy(),
      COMMONSLOADER_LOAD_TOPICS: () => (this.targetLanguagesTopicsTask ??= this.syncTargetLanguagesTopics()),
      COMMONSLOADER_LOAD_UI_TRANSLATIONS: () => (this.translationsTask ??= this.syncTranslations()),
      COMMONSLOADER_LOAD_SPONSORS: () => (this.sponsorsTask ??= this.syncSponsors()),
      COMMONSLOADER_LOAD_LOCALE_TRANSLATIONS: () => (this.localesTranslationsTask ??= this.syncLocalesTranslations()),
      COMMONSLOADER_LOAD_COURSE_TRANSLATIONS: () =>
        (this.coursesTranslationsDisplayNamesTask ??= this.syncCoursesTranslationsDisplayName()),
      COMMONSLOADER_LOAD_COURSE_LANGUAGE_TRANSLATIONS: () =>
        (this.languageTranslationsTask ??= this.syncLanguageTranslations()),
      COMMONSLOADER_LOAD_COURSE_TITLE_TRANSLATIONS: () => (this.titleTranslationsTask ??= this.syncTitleTranslations()),
      COMMONSLOADER_LOAD_NOTIFICATIONS: () => (this.notificationsTask ??= this.syncNotifications()),
      COMMONSLOADER_LOAD_URGENT_SYNC: async () =>
        this.asyncStorageService.setUrgentSyncVersion(await this.getRemoteVersion('Urgent')),
    }
    let hasFailed = false
    for (const [failureId, step] of Object.entries(steps)) {
      try {
        await step()
      } catch (error) {
        hasFailed = true
        this.logger.logWarning(error, failureId)
      }
    }
    return !hasFailed
  },

  async _syncDebugValues(this: CommonsLoader): Promise<void> {
    await this.logger.saveLogLevel(await this.getRemoteVersion('DebugLevel'))
    await this.asyncStorageService.setMinVersionNumber(await this.getRemoteVersion('DebugMinVersion'))
  },

  /** Learners are shown terms that are newer than those they know; a new device knows the first ones. */
  async _syncTermsAndConditions(this: CommonsLoader): Promise<void> {
    const { asyncStorageService: values } = this
    const known = (await values.getTermsAndConditionsVersion()) || AppConfig.MIN_TERMS_AND_CONDITIONS
    const newest = await this.getRemoteVersion(AppConfig.TERMS_CONDITIONS_SYNC_VERSION_NAME)
    const isNewer = known < newest
    if (isNewer) await values.setShowTermsAndConditionsPopup(true)
    await values.setTermsAndConditionsVersion(isNewer ? newest : known)
  },

  async _syncPrivacyPolicy(this: CommonsLoader): Promise<void> {
    const { asyncStorageService: values } = this
    const known = (await values.getPrivacyPolicyVersion()) || AppConfig.MIN_PRIVACY_POLICY
    const newest = await this.getRemoteVersion(AppConfig.PRIVACY_POLICY_SYNC_VERSION_NAME)
    const isNewer = known < newest
    if (isNewer) await values.setShowPrivacyPolicyPopup(true)
    await values.setPrivacyPolicyVersion(isNewer ? newest : known)
  },

  /** Begins with the device's language. Downloaded texts of the interface take the place of the shipped ones. */
  async setTranslations(this: CommonsLoader): Promise<void> {
    await setCurrentLocale(getLocaleTag())
    await TranslationsHelper.setI18nTranslations()
  },
}
