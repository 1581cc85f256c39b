import { runExclusive } from '#/basics/runExclusive'
import { SharedStorageService } from '#/core/SharedStorageService'

/** A phone takes a while to find out whose languages these are: nobody waits for it, and no change overtakes another. */
export const storeDictionaryLanguages = (codes: readonly string[]): Promise<void> =>
  runExclusive('dictionaryLanguages', () => new SharedStorageService().setDictionaryLanguages(codes))
