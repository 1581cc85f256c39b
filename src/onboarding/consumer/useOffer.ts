import { useState } from 'react'
import { endFirstScreen } from '#/basics/firstScreen'
import type { SponsorModel } from '#/core/records/SponsorModel'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { useStore } from '#/core/useStore'
import type { DisplayLanguage } from '#/profile/language/languageOffer'
import { useOnce } from '#/ui/useOnce'
import { syncUrgently } from '../startSteps'
import { changeDisplayLanguage, findDisplayLanguage, loadLanguages, proposeLanguage } from './languages'
import { chooseSponsor } from './sponsor'

export interface Offer {
  sponsor: SponsorModel
  /** Drawn from the sponsor's jerseys, as long as the newcomer wants no other. */
  chosenTrikot: number
  targetLanguages: TargetLanguageModel[]
  displayLanguages: DisplayLanguage[]
}

/** What a newcomer can choose from, and the first choices, which are made for them. */
export function useOffer() {
  const store = useStore()
  const [offer, setOffer] = useState<Offer>()
  const [displayLanguage, setDisplayLanguage] = useState<DisplayLanguage>()
  const [courseLanguage, setCourseLanguage] = useState('')

  const takeDisplayLanguage = async (language: DisplayLanguage, courses: readonly TargetLanguageModel[]) => {
    await changeDisplayLanguage(language.langCode)
    setDisplayLanguage(language)
    setCourseLanguage(proposeLanguage(courses, language.langCode))
  }

  useOnce(() => {
    async function prepare() {
      // The courses that ship with the app are put in place only now.
      endFirstScreen()
      await syncUrgently(store)
      const choice = await chooseSponsor(store)
      const languages = await loadLanguages(store, choice.sponsor)
      const first = findDisplayLanguage(languages.displayLanguages)
      if (first) await takeDisplayLanguage(first, languages.targetLanguages)
      setOffer({ ...choice, ...languages })
    }
    prepare().catch((error) => {
      store.logger.logError(error)
      setOffer({ sponsor: store.sponsor, chosenTrikot: 0, targetLanguages: [], displayLanguages: [] })
    })
  })

  return { offer, displayLanguage, takeDisplayLanguage, courseLanguage, setCourseLanguage }
}
