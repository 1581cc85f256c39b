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

interface Offer {
  sponsor: SponsorModel
  targetLanguages: TargetLanguageModel[]
  displayLanguages: DisplayLanguage[]
}

/** What a newcomer can choose from, and the first choices, which are made for them. */
export function useOffer() {
  const store = useStore()
  const [offer, setOffer] = useState<Offer>()
  const [displayLanguage, setDisplayLanguage] = useState<DisplayLanguage>()
  const [courseLanguage, setCourseLanguage] = useState('')
  const [chosenTrikot, setChosenTrikot] = useState(0)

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
      const { sponsor, chosenTrikot } = await chooseSponsor(store)
      const languages = await loadLanguages(store, sponsor)
      const first = findDisplayLanguage(languages.displayLanguages)
      if (first) await takeDisplayLanguage(first, languages.targetLanguages)
      setChosenTrikot(chosenTrikot)
      setOffer({ sponsor, ...languages })
    }
    prepare().catch((error) => {
      store.logger.logError(error)
      setOffer({ sponsor: store.sponsor, targetLanguages: [], displayLanguages: [] })
    })
  })

  return {
    offer,
    displayLanguage,
    takeDisplayLanguage,
    courseLanguage,
    setCourseLanguage,
    chosenTrikot,
    setChosenTrikot,
  }
}
