import { ErrorModel } from '#/core/ErrorModel'

const SIGNS = /quota|full disk|disk (is )?full|ENOSPC|no space left|enough (free )?space|unable to open database file/i

/**
 * Whether something failed because the device has no room for it. Each system says so in its own words. Most Android phones
 * then refuse even the small file that the database makes for each write.
 */
export function isStorageFull(failure: unknown): boolean {
  if (!(failure instanceof Error)) return false
  const inner = failure instanceof ErrorModel ? [failure.cause, ...failure.getInfos()] : [failure.cause]
  return SIGNS.test(`${failure.name} ${failure.message}`) || inner.some(isStorageFull)
}
