import { useStore } from '#/core/useStore'
import { useShown } from '#/ui/useShown'
import { loadDictionaryLanguages, type SelectableLanguage } from '../languages/dictionaryLanguages'
import { useSearchLanguages } from '../languages/useSearchLanguages'

/** The languages of the tab's searches. A new course brings its language along while the tab stays. */
export function useDictionaryLanguages() {
  const { logger } = useStore()
  const languages = useSearchLanguages(loadDictionaryLanguages, (error) => logger.logWarning(error))
  const { dictionaryLanguages, load, change } = languages
  useShown(load)
  return {
    ...languages,
    addDictionaryLanguages: (rows: SelectableLanguage[]) =>
      change(rows.filter(({ selected }) => selected).map(({ langCode }) => langCode)),
    removeDictionaryLanguage: (code: string) => change(dictionaryLanguages.filter((language) => language !== code)),
  }
}
