import { onConnectivityChange } from '#/platform/connectivity'
import type { HomeStart } from './useHomeStart'

/** Translates the learner's own words once the dictionary can be asked again. Returns the unsubscribe function. */
export function translateOnConnection({ store, entries }: HomeStart): () => void {
  async function translate() {
    const { user, logger } = store
    if (!(await entries.getAwaitedTranslations(user.getId()))) return
    const { finishTranslations, translateOwnWords } = await import('#/dictionary/ownTranslations')
    await finishTranslations({ user, logger }, translateOwnWords({ user, logger }))
  }
  return onConnectivityChange((isConnected) => {
    if (isConnected) translate().catch((error) => store.logger.logWarning(error))
  })
}
