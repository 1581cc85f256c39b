import { inTurn } from '#/basics/inTurn'
import { SharedStorageService } from '#/core/SharedStorageService'

/** A phone takes a while to find out whose languages these are: nobody waits for it, and no change overtakes another. */
export const storeDictionaryLanguages = (codes: readonly string[]): Promise<void> =>
  inTurn('dictionaryLanguages', () => new SharedStorageService().setDictionaryLanguages(codes))
