import { useState } from 'react'
import { checkUserName } from '#/profile/userNames'
import { useAccountMaker } from './useAccountMaker'
import type { Offer, useOffer } from './useOffer'

/** The newcomer's name and jersey. `createLearner` makes the account with them, and then calls `goOn`. */
export function useProfile(
  offer: Offer | undefined,
  renewOffer: ReturnType<typeof useOffer>['renew'],
  goOn: (courseLanguage: string) => Promise<void>,
) {
  const [name, setName] = useState('')
  const [trikot, setTrikot] = useState<number>()
  const [isBusy, setIsBusy] = useState(false)
  const makeAccount = useAccountMaker()
  const chosenTrikot = trikot ?? offer?.chosenTrikot ?? 0

  async function createLearner() {
    if (!offer || isBusy || !checkUserName(name)) return
    setIsBusy(true)
    const renewed = await renewOffer(offer)
    if (await makeAccount({ name, chosenTrikot, ...renewed })) await goOn(renewed.courseLanguage)
    setIsBusy(false)
  }
  return { name, setName, chosenTrikot, setTrikot, isBusy, createLearner }
}
