import type { NameTable } from '#/texts/localized'
import type { ApplicationStore, CoursesTranslations } from '../ApplicationStore'

/** Names of courses and languages in the languages of the interface. */
export const nameOperations = {
  async loadCourseNames(this: ApplicationStore): Promise<void> {
    // Wait until a new device has stored the names that ship with the app: a link can sign in sooner.
    await this.urgentSyncNeeded
    const entries = this.services.createAsyncStorageService()
    const [DisplayNames, Languages, Titles, locales] = await Promise.all([
      entries.getCoursesDisplayNamesTranslations(),
      entries.getCoursesLanguagesTranslations(),
      entries.getCoursesTitlesTranslations(),
      entries.getLocalesTranslations(),
    ])
    this.setCoursesTranslations({
      ...this.coursesTranslations,
      DisplayNames: DisplayNames ?? {},
      Languages: Languages ?? {},
      Titles: Titles ?? {},
    })
    this.setLocalesTranslations(locales ?? {})
  },

  setCoursesTranslations(this: ApplicationStore, tables: CoursesTranslations): void {
    this.coursesTranslations = tables
  },

  getCoursesTranslations(this: ApplicationStore): CoursesTranslations {
    return this.coursesTranslations
  },

  setLanguagesTranslations(this: ApplicationStore, names: NameTable): void {
    this.coursesTranslations = { ...this.coursesTranslations, Languages: names }
  },

  setDisplayNamesTranslations(this: ApplicationStore, names: NameTable): void {
    this.coursesTranslations = { ...this.coursesTranslations, DisplayNames: names }
  },

  setTitlesTranslations(this: ApplicationStore, names: NameTable): void {
    this.coursesTranslations = { ...this.coursesTranslations, Titles: names }
  },

  setLocalesTranslations(this: ApplicationStore, names: NameTable): void {
    this.localesTranslations = names
  },

  getLocalesTranslations(this: ApplicationStore): NameTable {
    return this.localesTranslations
  },
}
