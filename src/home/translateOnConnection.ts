import { onConnectivityChange } from '#/platform/connectivity'
import type { HomeStart } from './useHomeStart'

/** The learner's own words may wait for their translations, since the dictionary couldn't be asked. Returns what ends it. */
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
