import { useState } from 'react'
import { beginSignIn } from '#/accounts/enterAccount'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import { useStore } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'
import { reasonOf } from '#/ui/popups/showFailure'
import { learnerMaker } from './learner'

const PATIENCE_MS = 7500

/** Makes the new user's account. Offers a retry after each failure, and returns false if the user gives up. */
export function useAccountMaker() {
  const store = useStore()
  const [makeLearner] = useState(() => learnerMaker(store))

  return async function makeAccount(newcomer: Parameters<typeof makeLearner>[0]): Promise<boolean> {
    const { name, sponsor, chosenTrikot } = newcomer
    store.logger.logInitVersionEvent()
    // From now on, the start screen asks which user learns.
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
          { text: t('ALERT_BUTTON__RETRY'), onPress: () => resolve(true), isPreferred: true },
          { text: t('GLOBAL__OK'), onPress: () => resolve(false) },
        ]),
      )
      if (triesAgain) return makeAccount(newcomer)
      // Cancel the sign-in that may still be under way.
      beginSignIn(store)
      return false
    }
  }
}
