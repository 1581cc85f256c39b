import { writeText } from '#/platform/files'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { setCurrentLocale, t } from '#/texts/texts'
import { TranslationsHelper } from './TranslationsHelper'

it('downloaded texts take the place of the shipped ones, which stay for what the download lacks', async () => {
  await setCurrentLocale('en')
  const shipped = t('GLOBAL__NOW')
  await TranslationsHelper.setI18nTranslations()
  expect(t('GLOBAL__LATER')).toBe('Later')

  await writeText('/Translations/en.json', JSON.stringify({ GLOBAL__LATER: 'Another time' }))
  await TranslationsHelper.saveTranslations('/Translations', ['en'])
  await new AsyncStorageService().setTranslationsVersion({ version: 1, languages: ['en'] })
  await TranslationsHelper.setI18nTranslations()
  expect([t('GLOBAL__LATER'), t('GLOBAL__NOW')]).toEqual(['Another time', shipped])

  await writeText('/Translations/en.json', JSON.stringify({ GLOBAL__LATER: 'Some day' }))
  await expect(TranslationsHelper.saveTranslations('/Translations', ['en', 'de'])).rejects.toThrow()
  await TranslationsHelper.setI18nTranslations()
  expect(t('GLOBAL__LATER')).toBe('Another time') // a set without one of its languages is no set
})

const tables = {
  DisplayNames: { DeutschBeginner: { default: 'German 1', fr: 'Allemand 1' }, EnglishB1: { de: 'Englisch B1' } },
  Languages: { Deutsch: { default: 'German', fr: 'Allemand' } },
  Titles: { Beginner: { default: 'Beginner', fr: '' }, version: 215 as never },
}
it.each([
  ['the course’s own name', 'Deutsch', 'Beginner', tables, 'Allemand 1'],
  [
    'language and title without course names',
    'Deutsch',
    'Beginner',
    { ...tables, DisplayNames: null },
    'Allemand Beginner',
  ],
  ['language and title if the course has no French name', 'English', 'B1', tables, 'English B1'],
  [
    'language and title without tables',
    'English',
    'B1',
    { DisplayNames: null, Languages: null, Titles: null },
    'English B1',
  ],
])('translateCourseDisplayName, in French, returns %s', async (_, language, title, names, expected) => {
  await setCurrentLocale('fr')
  expect(TranslationsHelper.translateCourseDisplayName(language, title, names)).toBe(expected)
})

it.each([
  ['br', 'pt'],
  ['fr', 'en'],
])('for the interface language "%s", message formats use the locale "%s"', async (code, locale) => {
  await setCurrentLocale(code)
  expect(TranslationsHelper.getLocaleForMessageFormat()).toBe(locale)
})
