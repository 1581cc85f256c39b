import { I18N_FILES } from '#/texts/texts'
import { ErrorConstants } from './ErrorConstants'
import { ErrorModel } from './ErrorModel'
import { ERROR_IDS } from './errorIds'
import { EVENT_NAMES } from './eventNames'
import { LanguageTables } from './LanguageTables'
import { SeedCoursesLanguagesTranslations } from './seeds/SeedCoursesLanguagesTranslations'
import { localeCodes, SeedLocales } from './seeds/SeedLocales'
import { SeedLocalesTranslations } from './seeds/SeedLocalesTranslations'

test('every event and every failure has a name of its own', () => {
  for (const names of [Object.values(EVENT_NAMES), Object.values(ERROR_IDS)] as string[][])
    expect(names.filter((name, index) => names.indexOf(name) !== index)).toEqual([])
  expect(Object.values(EVENT_NAMES).filter((name) => !/^[a-z]\w*( \w+)*$/i.test(name))).toEqual([])
})

test.each([
  [ErrorConstants.LOCAL_DATABASE.NO_TABLE_FOUND, 2010, 'Table not found. Name: '],
  [Object.assign(new Error('no'), { code: 'auth/wrong-password' }), 'auth/wrong-password', 'no'],
  [ErrorModel.createFromParams(100, 'No more words'), 100, 'No more words'],
  [{ Code: 0, Message: '' }, 999999, 'undefined error message'],
  [undefined, 999999, 'undefined error message'],
])('whatever was thrown (%p) becomes a failure with a code', (thrown, code, message) => {
  const error = ErrorModel.createFromErrorJson(thrown)
  expect([error.getCode(), error.getMessage(), error.getInfos()]).toEqual([code, message, []])
})

test('LanguageTables translates between the codes and names of languages', () => {
  const { LTOA, ATOL, LLONGTOL, ATOLLONG, VERBARO_AVAILABLE_LANGUAGES, LAVAILABLETARGETLANG } = LanguageTables
  expect([LTOA.br, ATOL.BRAZILIAN, LLONGTOL.Deutsch, LLONGTOL.German, ATOLLONG.MEXICAN]).toEqual([
    'BRAZILIAN',
    'br',
    'de',
    undefined,
    'Spanish - Mexico',
  ])
  expect([VERBARO_AVAILABLE_LANGUAGES.length, LAVAILABLETARGETLANG.length]).toEqual([41, 31])
})

test('the seeds name all interface languages, and translate the names of languages', () => {
  const codes = localeCodes(SeedLocales)
  expect([...codes, 'default'].sort()).toEqual(Object.keys(I18N_FILES).sort())
  expect(localeCodes(SeedLocalesTranslations as never)).toEqual(codes)
  expect(SeedLocalesTranslations.de).toMatchObject({ de: 'Deutsch', en: 'German', fr: 'Allemand', default: 'German' })
  expect(SeedLocalesTranslations.bs?.default).toBeUndefined()
  expect(SeedCoursesLanguagesTranslations.Polish).toMatchObject({ default: 'Polish', de: 'Polnisch', zt: '波蘭文' })
})
