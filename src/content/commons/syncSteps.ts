import { AppConfig } from '#/core/AppConfig'
import type { SponsorRecord, TrikotFiles } from '#/core/records/SponsorModel'
import { remove } from '#/platform/files'
import { unzip } from '#/platform/zip'
import type { CommonsLoader } from '../CommonsLoader'
import { TranslationsHelper } from '../TranslationsHelper'
import { catalogueRows } from './catalogueRows'
import { kinds, syncKind } from './kinds'

const {
  MIN_PRIVACY_POLICY,
  MIN_TERMS_AND_CONDITIONS,
  PRIVACY_POLICY_SYNC_VERSION_NAME,
  TERMS_CONDITIONS_SYNC_VERSION_NAME,
} = AppConfig

type Sponsors = Record<string, SponsorRecord>
type Avatars = Record<string, TrikotFiles>

/** One step for each kind of data that the cloud may have in a newer version. */
export const syncSteps = {
  /** The catalogue's version is the time of its newest change. */
  async syncTargetLanguages(this: CommonsLoader): Promise<void> {
    const { asyncStorageService: values } = this
    const version = await values.getCourseCatalogueVersion()
    const changed = await this.firebaseDatabaseService.getTargetLanguages(version)
    if (changed.length === 0) return
    const rows = catalogueRows(changed)
    await this.localDatabaseService.updateTargetLanguages(rows)
    const newest = rows.reduce((latest, { lastModified }) => Math.max(latest, lastModified || 0), version)
    await values.setCourseCatalogueVersion(newest)
  },

  syncTargetLanguagesTopics(this: CommonsLoader): Promise<void> {
    return syncKind(this, kinds.topics)
  },

  syncLocalesTranslations(this: CommonsLoader): Promise<void> {
    return syncKind(this, kinds.localeNames)
  },

  syncCoursesTranslationsDisplayName(this: CommonsLoader): Promise<void> {
    return syncKind(this, kinds.courseNames)
  },

  syncLanguageTranslations(this: CommonsLoader): Promise<void> {
    return syncKind(this, kinds.courseLanguageNames)
  },

  syncTitleTranslations(this: CommonsLoader): Promise<void> {
    return syncKind(this, kinds.courseTitleNames)
  },

  syncNotifications(this: CommonsLoader): Promise<void> {
    return syncKind(this, kinds.notifications)
  },

  /** The texts of the interface. A device that has none stored fetches them whatever their version. */
  async syncTranslations(this: CommonsLoader): Promise<void> {
    const { asyncStorageService: values } = this
    const stored = await values.getTranslationsVersion()
    const version = await this.getRemoteVersion('UiTranslations')
    if (stored && !(stored.version < version)) return
    const texts = await this.firebaseDatabaseService.getNativeLanguages()
    if (!texts) return
    if (texts.checksum && texts.checksum === process.env.EXPO_PUBLIC_TEXTS) {
      // The app has brought the same ones along.
      await TranslationsHelper.removeTranslations(stored?.languages ?? [])
      await values.setTranslationsVersion({ version, languages: [] })
      return
    }

    const folder = '/Translations'
    const archive = `${folder}/translations.zip`
    try {
      await this.firebaseStorageService.downloadFile(texts.path, archive)
      await unzip(archive, folder)
    } finally {
      await remove(archive)
    }
    await TranslationsHelper.saveTranslations(folder, texts.languages)
    await values.setTranslationsVersion({ version, languages: texts.languages })
    await TranslationsHelper.setI18nTranslations()
  },

  async syncUrgentVersion(this: CommonsLoader): Promise<void> {
    await this.asyncStorageService.setUrgentSyncVersion(await this.getRemoteVersion('Urgent'))
  },

  async syncDebugValues(this: CommonsLoader): Promise<void> {
    await this.logger.saveLogLevel(await this.getRemoteVersion('DebugLevel'))
    await this.asyncStorageService.setMinVersionNumber(await this.getRemoteVersion('DebugMinVersion'))
  },

  syncTermsAndConditions(this: CommonsLoader): Promise<void> {
    return this._syncLegalText('TermsAndConditions', MIN_TERMS_AND_CONDITIONS, TERMS_CONDITIONS_SYNC_VERSION_NAME)
  },

  syncPrivacyPolicy(this: CommonsLoader): Promise<void> {
    return this._syncLegalText('PrivacyPolicy', MIN_PRIVACY_POLICY, PRIVACY_POLICY_SYNC_VERSION_NAME)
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

  /** Sponsors and the jerseys that belong to them. Readers keep the former pair until the new one is complete. */
  async syncSponsors(this: CommonsLoader): Promise<void> {
    const { asyncStorageService: values } = this
    const version = await this.getRemoteVersion('Sponsors')
    if (!((await values.getSponsorsVersion()) < version)) return
    const [newSponsors, newAvatars] = await this._loadSponsors(version)
    if (!newSponsors || !newAvatars) throw new Error('The cloud has no sponsors')
    const formerAvatars = await values.getSponsorTrikots()
    const avatars = { ...newAvatars }
    for (const id of Object.keys(newSponsors)) {
      const { m, w } = avatars[id] ?? {}
      // Its jerseys may come later. Left out, it would seem to have ended.
      if (!Array.isArray(m) || !Array.isArray(w)) avatars[id] = formerAvatars?.[id] ?? { m: [], w: [] }
    }
    await values.setSponsors(newSponsors, version)
    await values.setSponsorTrikots(avatars, version)
    await values.setSponsorsVersion(version)
  },

  /** Loads sponsors and jerseys from files, or from the database when that fails. */
  async _loadSponsors(this: CommonsLoader, remoteVersion: number): Promise<[Sponsors | null, Avatars | null]> {
    const { firebaseDatabaseService: cloud, firebaseStorageService: storage, logger } = this
    const loadFile = async <Content>(breadcrumb: string, entry: string) => {
      logger.logBreadcrump(breadcrumb, { remoteVersion })
      return storage.downloadJson<Content>(String(await this.getRemoteEntry(entry)))
    }
    try {
      const sponsors = await loadFile<Sponsors>('downloadSponsors', 'Communities')
      return [sponsors, await loadFile<Avatars>('downloadAvatars', 'Avatars')]
    } catch {
      return [await cloud.getSponsors(), await cloud.getSponsorTrikots()]
    }
  },
}
