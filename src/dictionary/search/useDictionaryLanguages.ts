import { useFocusEffect } from '@react-navigation/native'
import { useCallback } from 'react'
import { useStore } from '#/core/useStore'
import { loadDictionaryLanguages, type SelectableLanguage } from '../languages/dictionaryLanguages'
import { useSearchLanguages } from '../languages/useSearchLanguages'

/** The languages of the tab's searches. A new course brings its language along while the tab stays. */
export function useDictionaryLanguages() {
  const { logger } = useStore()
  const languages = useSearchLanguages(loadDictionaryLanguages, (error) => logger.logWarning(error))
  const { dictionaryLanguages, load, change } = languages
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever the tab comes to the front
  useFocusEffect(useCallback(load, []))
  return {
    ...languages,
    addDictionaryLanguages: (rows: SelectableLanguage[]) =>
      change(rows.filter(({ selected }) => selected).map(({ langCode }) => langCode)),
    removeDictionaryLanguage: (code: string) => change(dictionaryLanguages.filter((language) => language !== code)),
  }
}
