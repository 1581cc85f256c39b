/*
 * Registers the dictionary's two screens with the app's routes: the declaration types the
 * parameters of each, and each loader imports its module only when called.
 */
import type { Screens } from '#/core/routes'
import type { ReportParameters } from './ContentReportPopup'

declare module '#/core/routes' {
  interface ScreenParameters {
    DictionaryAndGlossary: undefined
    ContentReportPopup: ReportParameters
  }
}

export const dictionaryScreens = {
  DictionaryAndGlossary: () => import('./DictionaryAndGlossary').then((module) => module.DictionaryAndGlossary),
  ContentReportPopup: () => import('./ContentReportPopup').then((module) => module.ContentReportPopup),
} satisfies Screens
