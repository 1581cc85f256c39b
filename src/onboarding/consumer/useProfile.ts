import { useState } from 'react'
import { useStore } from '#/core/useStore'
import { checkUserName } from '#/profile/userNames'
import { lookAgainForSponsor } from './sponsor'
import { useAccountMaker } from './useAccountMaker'
import type { Offer } from './useOffer'

/** How the others will see the newcomer. With the account made from it, `goOn` is called. */
export function useProfile(offer: Offer | undefined, courseLanguage: string, goOn: () => Promise<void>) {
  const store = useStore()
  const [name, setName] = useState('')
  const [trikot, setTrikot] = useState<number>()
  const [isBusy, setIsBusy] = useState(false)
  const makeAccount = useAccountMaker()
  const chosenTrikot = trikot ?? offer?.chosenTrikot ?? 0

  async function createLearner() {
    if (!offer || isBusy || !checkUserName(name)) return
    setIsBusy(true)
    const sponsor = await lookAgainForSponsor(store, offer.sponsor)
    if (await makeAccount({ name, sponsor, chosenTrikot, courseLanguage })) await goOn()
    setIsBusy(false)
  }
  return { name, setName, chosenTrikot, setTrikot, isBusy, createLearner }
}
