import { useState } from 'react'
import { endFirstScreen } from '#/basics/firstScreen'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { bestEffort } from '#/core/bestEffort'
import { LanguageTables } from '#/core/LanguageTables'
import type { SponsorModel } from '#/core/records/SponsorModel'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { useStore } from '#/core/useStore'
import type { DisplayLanguage } from '#/profile/language/languageOffer'
import { getCurrentLocale } from '#/texts/texts'
import { useOnce } from '#/ui/useOnce'
import { syncUrgently } from '../startSteps'
import {
  changeDisplayLanguage,
  courseLanguages,
  findDisplayLanguage,
  loadLanguages,
  lookForLinkedCourse,
  proposeLanguage,
} from './languages'
import { chooseSponsor, lookAgainForSponsor } from './sponsor'

export interface Offer {
  sponsor: SponsorModel
  /** The index of a random jersey, until the newcomer chooses another. */
  chosenTrikot: number
  targetLanguages: TargetLanguageModel[]
  displayLanguages: DisplayLanguage[]
}

/** Timeout for stored data. */
const PATIENCE_MS = 3000

/** Renews the offer, as a link's sponsor may come late. Its courses may be of other languages than the chosen one. */
export async function renewOffer(store: ApplicationStore, offer: Offer, courseLanguage: string) {
  const sponsor = await lookAgainForSponsor(store, offer.sponsor)
  if (sponsor === offer.sponsor) return { offer, courseLanguage }
  const languages = await bestEffort(store.logger, () => loadLanguages(store, sponsor), PATIENCE_MS)
  if (!languages) return { offer: { ...offer, sponsor }, courseLanguage }
  const [courses, locale] = [languages.targetLanguages, getCurrentLocale()]
  return {
    offer: { ...offer, ...languages, sponsor },
    courseLanguage: courseLanguages(courses, locale).includes(courseLanguage)
      ? courseLanguage
      : // Empty while the sponsor's current courses are still loading.
        proposeLanguage(courses, locale) || courseLanguage,
  }
}

/** The course language that the user chose before the account was made: their dictionary has it. */
async function findWantedLanguage(courses: readonly TargetLanguageModel[]): Promise<string | undefined> {
  const codes = await new SharedStorageService().getDictionaryLanguages().catch((): string[] => [])
  return courseLanguages(courses, getCurrentLocale()).find((name) =>
    codes.includes(LanguageTables.LLONGTOL[name] ?? ''),
  )
}

/** What a newcomer can choose from, and the first choices, which are made for them. */
export function useOffer(hasAccount: boolean) {
  const store = useStore()
  const [offer, setOffer] = useState<Offer>()
  const [displayLanguage, setDisplayLanguage] = useState<DisplayLanguage>()
  const [courseLanguage, setCourseLanguage] = useState('')
  /** If not, the course picker asks for the language. */
  const [isLanguageChosen, setIsLanguageChosen] = useState(!hasAccount)
  const [formerLearner] = useState(() => (hasAccount ? 0 : store.user.getId()))

  /** Stores the language in an existing account: the user may leave, or the app restart, before the first course. */
  async function keepLanguage() {
    const { user } = store
    const locale = getCurrentLocale()
    if (!user.getFirebaseId() || user.getId() === formerLearner || user.getLocale() === locale) return
    await store.changeUser(user.getId(), (learner) => learner.setLocale(locale))
  }

  const takeDisplayLanguage = async (language: DisplayLanguage, courses: readonly TargetLanguageModel[]) => {
    if (!(await changeDisplayLanguage(language.langCode))) return
    setDisplayLanguage(language)
    setCourseLanguage(proposeLanguage(courses, language.langCode))
    await keepLanguage().catch((error) => store.logger.logWarning(error))
  }

  useOnce(() => {
    async function prepare() {
      // The courses that ship with the app are put in place only now.
      endFirstScreen()
      await syncUrgently(store)
      await lookForLinkedCourse(store)
      const choice = hasAccount ? { sponsor: store.sponsor, chosenTrikot: 0 } : await chooseSponsor(store)
      const languages = await loadLanguages(store, choice.sponsor)
      const first = findDisplayLanguage(languages.displayLanguages)
      if (first) await takeDisplayLanguage(first, languages.targetLanguages)
      const wanted = hasAccount && (await findWantedLanguage(languages.targetLanguages))
      if (wanted) setCourseLanguage(wanted)
      setOffer({ ...choice, ...languages })
    }
    prepare().catch((error) => {
      store.logger.logError(error)
      setOffer({ sponsor: store.sponsor, chosenTrikot: 0, targetLanguages: [], displayLanguages: [] })
    })
  })

  /** Call it before the account is made. Returns what it is made with. */
  async function renew(before: Offer) {
    const renewed = await renewOffer(store, before, courseLanguage)
    setOffer(renewed.offer)
    setCourseLanguage(renewed.courseLanguage)
    if (renewed.courseLanguage !== courseLanguage) setIsLanguageChosen(false)
    return { sponsor: renewed.offer.sponsor, courseLanguage: renewed.courseLanguage }
  }

  return { offer, renew, displayLanguage, takeDisplayLanguage, courseLanguage, setCourseLanguage, isLanguageChosen }
}
