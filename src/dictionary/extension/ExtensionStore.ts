import { AppConfig } from '#/core/AppConfig'
import { UserModel } from '#/core/records/UserModel'
import { SeedCoursesLanguagesTranslations } from '#/core/seeds/SeedCoursesLanguagesTranslations'
import { SeedLocalesTranslations } from '#/core/seeds/SeedLocalesTranslations'
import { Downloader } from './Downloader'
import { Logger } from './Logger'

/** State that the extension's screens share. It isn't stored, and changes notify no one. */
export class ExtensionStore {
  user = UserModel.createDummyUser()
  colorPrimary = AppConfig.PRIMARY_COLOR
  /** As they were at the start. */
  dictionaryLanguages = ['en', 'de', 'es', 'fr', 'pt', 'it']
  readonly logger = new Logger()
  /** The text that was selected in the other app. */
  searchString = ''
  readonly environment = 'extension'
  readonly coursesTranslations = { Languages: SeedCoursesLanguagesTranslations }
  readonly localesTranslations = SeedLocalesTranslations
  /** Whether the only meaning of a word has opened by itself: it does so once. */
  shortClickUsed = false
  readonly downloader = new Downloader()

  setUser(user: UserModel): void {
    this.user = user
  }

  setColorPrimary(colorPrimary: string): void {
    this.colorPrimary = colorPrimary
  }

  setDictionaryLanguages(dictionaryLanguages: string[]): void {
    this.dictionaryLanguages = dictionaryLanguages
  }

  setSearchString(searchString: string): void {
    this.searchString = searchString
  }

  setShortClickUsed(): void {
    this.shortClickUsed = true
  }

  unsetShortClickUsed(): void {
    this.shortClickUsed = false
  }
}
