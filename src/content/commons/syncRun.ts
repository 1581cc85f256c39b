import { AppConfig } from '#/core/AppConfig'
import { getLocaleTag } from '#/platform/device'
import { setCurrentLocale } from '#/texts/texts'
import type { CommonsLoader } from '../CommonsLoader'
import { TranslationsHelper } from '../TranslationsHelper'

const {
  MIN_PRIVACY_POLICY,
  MIN_TERMS_AND_CONDITIONS,
  PRIVACY_POLICY_SYNC_VERSION_NAME,
  TERMS_CONDITIONS_SYNC_VERSION_NAME,
} = AppConfig

/** A run through everything that may have a newer version in the cloud. */
export const syncRun = {
  /** Never rejects. Gives true when no step has failed. What holds a task begins once only, whatever comes of it. */
  async syncCommons(this: CommonsLoader): Promise<boolean> {
    const steps = {
      COMMONSLOADER_LOAD_TARGET_LANGUAGES: () => (this.targetLanguagesTask ??= this.syncTargetLanguages()),
      COMMONSLOADER_LOAD_DEBUG_VALUES: () => this._syncDebugValues(),
      COMMONSLOADER_LOAD_TERMS_AND_CONDITIONS: () =>
        this._syncLegalText('TermsAndConditions', MIN_TERMS_AND_CONDITIONS, TERMS_CONDITIONS_SYNC_VERSION_NAME),
      COMMONSLOADER_LOAD_PRIVACY_POLICY: () =>
        this._syncLegalText('PrivacyPolicy', MIN_PRIVACY_POLICY, PRIVACY_POLICY_SYNC_VERSION_NAME),
      COMMONSLOADER_LOAD_TOPICS: () => (this.targetLanguagesTopicsTask ??= this.syncTargetLanguagesTopics()),
      COMMONSLOADER_LOAD_SPONSORS: () => (this.sponsorsTask ??= this.syncSponsors()),
      COMMONSLOADER_LOAD_LOCALE_TRANSLATIONS: () => (this.localesTranslationsTask ??= this.syncLocalesTranslations()),
      COMMONSLOADER_LOAD_COURSE_TRANSLATIONS: () =>
        (this.coursesTranslationsDisplayNamesTask ??= this.syncCoursesTranslationsDisplayName()),
      COMMONSLOADER_LOAD_COURSE_LANGUAGE_TRANSLATIONS: () =>
        (this.languageTranslationsTask ??= this.syncLanguageTranslations()),
      COMMONSLOADER_LOAD_COURSE_TITLE_TRANSLATIONS: () => (this.titleTranslationsTask ??= this.syncTitleTranslations()),
      COMMONSLOADER_LOAD_NOTIFICATIONS: () => (this.notificationsTask ??= this.syncNotifications()),
      // By far the largest: nothing else waits for them.
      COMMONSLOADER_LOAD_UI_TRANSLATIONS: () => (this.translationsTask ??= this.syncTranslations()),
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

  /** Learners are shown a text that is newer than the one they know; a new device knows the first one. */
  async _syncLegalText(
    this: CommonsLoader,
    name: 'TermsAndConditions' | 'PrivacyPolicy',
    first: number,
    remoteName: string,
  ): Promise<void> {
    const { asyncStorageService: values } = this
    const known = (await values[`get${name}Version` as const]()) || first
    const newest = await this.getRemoteVersion(remoteName)
    const isNewer = known < newest
    if (isNewer) await values[`setShow${name}Popup` as const](true)
    await values[`set${name}Version` as const](isNewer ? newest : known)
  },

  /** Begins with the device's language. Downloaded texts of the interface take the place of the shipped ones. */
  async setTranslations(this: CommonsLoader): Promise<void> {
    await setCurrentLocale(getLocaleTag())
    await TranslationsHelper.setI18nTranslations()
  },
}
