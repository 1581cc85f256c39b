/** Thrown when no download slot has become free. */
export const NO_FREE_SLOT = 'Too many parallel downloads for too long'

/** Whether it is still to be shown. */
export type IsWanted = () => boolean

/** Repeats `load` while it finds no free download slot, as on a slow connection, and the result still `isWanted`. */
export async function waitForDownloadSlot<Value>(load: () => Promise<Value>, isWanted: IsWanted): Promise<Value> {
  for (;;)
    try {
      return await load()
    } catch (error) {
      if (error !== NO_FREE_SLOT || !isWanted()) throw error
    }
}
