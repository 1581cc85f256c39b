import { SupportModel } from '#/core/records/SupportModel'
import type { UserModel } from '#/core/records/UserModel'
import { read, write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import { keyOf, path } from '../path'

/** Stars from 1 to 5 for each question; 0 without an answer, -1 for a question that was not shown. */
export interface SurveyAnswers {
  Usability: number
  Design: number
  Stability: number
  AppSpeed: number
}

/** What users send to the people who run the app. */
export const reports = {
  connector: {
    async addContentReport(
      this: FirebaseConnector,
      user: UserModel | null,
      language: string,
      title: string,
      word: string,
      message: string,
    ): Promise<void> {
      if (!user || !language || !title) return
      const report = `${message} /n Muttersprache: ${user.getLocale()}`
      await this.attempt('addContentReport', () =>
        write(path('ContentReports', keyOf(language), keyOf(title), keyOf(word), user.getFirebaseId()), report),
      )
    },

    async addDictionaryReport(
      this: FirebaseConnector,
      user: UserModel | null,
      language: string,
      title: string,
      searchWord: string,
      translation: string,
      searchLanguage: string,
      message: string,
    ): Promise<void> {
      if (!user || !language || !title) return
      const report = { searchLanguage, searchWord, translation, message }
      await this.attempt('addDictionaryReport', () =>
        write(
          path('DictionaryReports', keyOf(language), keyOf(title), keyOf(searchWord), user.getFirebaseId()),
          report,
        ),
      )
    },

    saveSupport(this: FirebaseConnector, support: SupportModel): Promise<void> {
      return this.attempt('saveSupport', () =>
        write(path('support', support.getSupportId()), SupportModel.serializeWithoutSupportId(support)),
      )
    },

    supportIdExists(this: FirebaseConnector, supportId: string): Promise<boolean> {
      // Of others' requests, users may read no more than this field.
      return this.attempt('supportIdExists', async () => (await read(path('support', supportId, 'UserId'))) !== null)
    },

    saveQualitySurvey(this: FirebaseConnector, firebaseId: string, answers: SurveyAnswers): Promise<void> {
      return this.attempt('saveQualitySurvey', () => write(path('UserReviews', 'v1', firebaseId), answers))
    },
  },
}
