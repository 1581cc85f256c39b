import { useState } from 'react'
import { beginSignIn } from '#/accounts/enterAccount'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import { useStore } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'
import { reasonOf } from '#/ui/popups/tellFailure'
import { learnerMaker } from './learner'

const PATIENCE_MS = 7500

/** Makes the newcomer's account. It asks again as long as that fails, and gives false when the newcomer gives up. */
export function useAccountMaker() {
  const store = useStore()
  const [makeLearner] = useState(() => learnerMaker(store))

  return async function makeAccount(newcomer: Parameters<typeof makeLearner>[0]): Promise<boolean> {
    const { name, sponsor, chosenTrikot } = newcomer
    store.logger.logInitVersionEvent()
    // Whoever goes back to the start from now on chooses who learns.
    store.isFirstLoad = false
    try {
      if (!store.isConnected) throw new Error('There is no connection to make an account')
      const character = sponsor.getTrikots().w[chosenTrikot]?.key
      store.logger.logEvent(EVENT_NAMES.ONBOARDING_V4_COMPLETED_PROFILE_WITH_DATA, { name, character })
      await PromiseHelper.rejectAfterTimeout(makeLearner(newcomer), PATIENCE_MS)
      return true
    } catch (error) {
      store.logger.logWarning(error ?? 'The account takes too long', ERROR_IDS.PRESTART_START_01)
      const triesAgain = await new Promise<boolean>((resolve) =>
        alert(t('ALERT__ERROR_TITLE'), t(reasonOf(error, 'ALERT__NO_CONNECTION_MESSAGE')), [
          { text: t('ALERT_BUTTON__RETRY'), onPress: () => resolve(true) },
          { text: t('GLOBAL__OK'), onPress: () => resolve(false) },
        ]),
      )
      if (triesAgain) return makeAccount(newcomer)
      // What is still under way signs nobody in any more.
      beginSignIn(store)
      return false
    }
  }
}
