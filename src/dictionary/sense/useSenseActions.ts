import { useNavigation } from '@react-navigation/native'
import { useState } from 'react'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { showMessage } from '#/core/showMessage'
import { useStore } from '#/core/useStore'
import { showFailure } from '#/ui/popups/showFailure'
import { useLoaded } from '#/ui/useLoaded'
import { canBeAdded, courseLanguages, isUnderstood, openLanguages } from '../senses'
import type { VerbaroSenseDetailsProps } from '../word/SensePage'
import type { Purpose } from './LanguageChoice'
import { addSense, importSenses, languagesWith, removeSense, reportOf } from './personalSenses'

type Sense = Pick<VerbaroSenseDetailsProps, 'item' | 'wordItem' | 'wikipediaUrl' | 'languageCodes'>

/** The learner's languages in which the sense is trained, and what changes them. */
function useOwnLanguages(item: Sense['item']) {
  const store = useStore()
  const [isChanging, setIsChanging] = useState(false)
  const { value: inDict = [], isLoading, retry } = useLoaded(() => languagesWith(store, item), [])

  /** Shows the page as busy while the cloud is asked for something. */
  async function change(work: () => Promise<void>) {
    if (!store.isConnected) return showMessage('ALERT__ERROR_TITLE', 'ALERT__NO_CONNECTION_MESSAGE')
    setIsChanging(true)
    try {
      await work()
    } catch (error) {
      store.logger.logWarning(error)
      showFailure(undefined, error)
    }
    retry()
    setIsChanging(false)
  }
  return { inDict, loadingInDict: isLoading || isChanging, change }
}

/**
 * What a learner can do with a sense: put it into the courses of some languages, take it out again, and report on it.
 * `shownCodes` are the languages that are shown beside the word.
 */
export function useSenseActions({ item, wordItem, wikipediaUrl, languageCodes }: Sense, shownCodes: string[]) {
  const store = useStore()
  const userId = useStore((current) => current.user.getFirebaseId())
  const navigation = useNavigation()
  const { inDict, loadingInDict, change } = useOwnLanguages(item)
  const [choice, setChoice] = useState<{ type: Purpose; languages: string[] }>()

  const offered = courseLanguages(item, wordItem, shownCodes)
  const open = openLanguages(item, offered, wordItem, inDict, languageCodes)
  /** Once all languages have the word, each of them can be meant. */
  const reportable = open.length > 0 ? open : openLanguages(item, offered, wordItem, [], languageCodes)

  const add = (languages: string[]) =>
    change(async () => {
      const { user } = store
      const { written, isTooLong, failures } = await addSense(store, item, wordItem, wikipediaUrl, languages)
      if (isTooLong && languages.length > 1)
        showMessage(
          'INFO__VERBARO_DICTIONARY_ONE_OR_MORE_WORDS_TOO_LONG_TITLE',
          'INFO__VERBARO_DICTIONARY_ONE_OR_MORE_WORDS_TOO_LONG',
        )
      else if (isTooLong)
        showMessage('INFO__VERBARO_DICTIONARY_WORD_TOO_LONG_TITLE', 'INFO__VERBARO_DICTIONARY_WORD_TOO_LONG')
      if (written.length > 0) await importSenses(store, user, written)
      else if (failures.length > 0) showFailure(undefined, failures[0])
    })

  /** Reports lie in the cloud under these names, whatever the learner reads. */
  const reportedName = (code: string) => TranslationsHelper.translateLocale(code, store.getLocalesTranslations())
  const report = ([name]: string[]) =>
    navigation.navigate('ContentReportPopup', reportOf(item, wordItem, name, store.user.getLocale(), reportedName))

  const actions = { add, report }
  return {
    inDict,
    loadingInDict,
    canAdd: isUnderstood(item) && !loadingInDict && !!userId && canBeAdded(offered, open, inDict),
    canReport: reportable.length > 0,
    remove: (code: string) => void change(() => removeSense(store, item, code)),

    /** Asks for the language if there are several. */
    begin(type: Purpose) {
      const languages = type === 'add' ? open : reportable
      if (languages.length > 1) setChoice({ type, languages })
      else if (languages.length === 1) void actions[type](languages)
    },
    /** What the learner is asked. */
    choice: choice && {
      ...choice,
      onChoice: (languages: string[]) => void actions[choice.type](languages),
      onGone: () => setChoice(undefined),
    },
  }
}
