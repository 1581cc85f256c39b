import { useEffect, useState } from 'react'
import { AppConfig } from '#/core/AppConfig'
import { LanguageTables } from '#/core/LanguageTables'
import { SharedStorageService } from '#/core/SharedStorageService'
import { type LocaleTable, SeedLocales } from '#/core/seeds/SeedLocales'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { flagIn } from '../senses'
import { languageName } from './languageName'

/** A row of the sheet in which languages are ticked. */
export interface SelectableLanguage {
  language: string
  langCode: string
  image: string
  selected: boolean
}

/** The languages with their flags: those that came with the app until the device's own are read. */
export function useLocaleTable(): LocaleTable {
  const [locales, setLocales] = useState(SeedLocales)
  useEffect(() => {
    new AsyncStorageService().getLocales().then(
      (stored) => stored && setLocales(stored as LocaleTable),
      (error) => console.warn('The stored languages could not be read', error),
    )
  }, [])
  return locales
}

/** The chosen languages. Two older lists are taken over once. */
export async function loadDictionaryLanguages(): Promise<string[]> {
  const shared = new SharedStorageService()
  // Rejects without a user: then none were chosen.
  const chosen = await shared.getDictionaryLanguages().catch(() => [])
  const older = [...(await shared.getTargetLanguages()), ...(await shared.getCustomLanguages())].filter(Boolean)
  if (older.length === 0) return chosen
  const languages = [...new Set([...chosen, ...older])].slice(0, Math.max(chosen.length, AppConfig.MAX_LANG_DICTIONARY))
  await shared.setDictionaryLanguages(languages)
  await shared.removeTargetLanguages()
  await shared.removeCustomLanguages()
  return languages
}

/** All languages of the dictionary but those that are searched anyway, and the chosen ones with their ticks. */
export function selectableLanguages(locales: LocaleTable, codes: string[], chosen: string[]): SelectableLanguage[] {
  const row = (langCode: string, selected: boolean): SelectableLanguage => ({
    language: languageName(locales, langCode),
    langCode,
    image: flagIn(locales, langCode),
    selected,
  })
  const { VERBARO_AVAILABLE_LANGUAGES: all } = LanguageTables
  return [
    ...all.filter((code) => !codes.includes(code)).map((code) => row(code, chosen.includes(code))),
    ...chosen.filter((code) => codes.includes(code)).map((code) => row(code, true)),
  ].sort((one, other) => (one.language < other.language ? -1 : 1))
}
