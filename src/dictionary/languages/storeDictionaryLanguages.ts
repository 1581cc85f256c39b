import { runExclusive } from '#/basics/runExclusive'
import { SharedStorageService } from '#/core/SharedStorageService'

/** Stores changes in their order, though a phone takes a while to read the user whose languages these are. */
export const storeDictionaryLanguages = (codes: readonly string[]): Promise<void> =>
  runExclusive('dictionaryLanguages', () => new SharedStorageService().setDictionaryLanguages(codes))
