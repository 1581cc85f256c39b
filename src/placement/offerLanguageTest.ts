import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { PromiseHelper } from '#/basics/PromiseHelper'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { getCurrentLocale } from '#/texts/texts'
import { LanguageTestModel } from './LanguageTestModel'
import { findWordList } from './LanguageTestWordLists'
import { loadPlacementTest } from './PlacementTest'

const PATIENCE_MS = 5000

/** The first of these tests that the learner's community allows, in a language that the learner reads. */
export const chooseTest = (
  tests: readonly LanguageTestModel[],
  courseLanguage: string,
  locale: string,
  allowed: readonly string[] | null,
) =>
  tests.find(
    (test) =>
      allowed?.includes(test.getKey()) &&
      test.getLanguage() === courseLanguage &&
      test.getAvailable()?.includes(locale) &&
      findWordList(test.getKey()),
  )

async function findTest({ user, logger, sponsor }: ApplicationStore, courseLanguage: string) {
  const rows = await new FirebaseDatabaseService(user, logger).getLanguageTests()
  const tests = LanguageTestModel.createFromObjectMultiple(rows)
  const test = chooseTest(tests, courseLanguage, getCurrentLocale(), sponsor.getLanguageTests())
  if (test) await loadPlacementTest()
  return test
}

/** Returns undefined when there is no test for this learner, or when it isn't loaded in time. */
export async function offerLanguageTest(
  store: ApplicationStore,
  courseLanguage: string,
): Promise<LanguageTestModel | undefined> {
  try {
    return await PromiseHelper.withTimeout(findTest(store, courseLanguage), PATIENCE_MS)
  } catch (error) {
    store.logger.logWarning(error)
    return undefined
  }
}
