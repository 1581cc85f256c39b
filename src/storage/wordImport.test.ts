import { WordModel } from '#/core/records/WordModel'
import { entries, setFull, writeElsewhere } from './testing/deviceDouble'
import { logger, rowsOf, service } from './testing/testService'

const translation = (code: string) => JSON.parse(entries.get(`EnglishTop 500${code}`) ?? 'null')

test('updateWords stores translations apart from words, and keeps those that a later import lacks', async () => {
  await service.updateWords('English', 'Top 500', [
    { ID: 7, Word: 'boat', Transen: 'boat', Phraseen: 'A boat.', Transptbr: 'barco', WordTransliteration: 'bout' },
    null,
    { ID: 8, Word: 'car', Transen: 'car', PhraseTransliteration: 'x', Distractors: ['bus'] },
  ])
  await service.updateWords('English', 'Top 500', [{ ID: 7, Word: 'ship', Transen: 'ship' }, undefined, { ID: 9 }])
  expect(translation('en')).toEqual({ 7: { Word: 'ship' }, 8: { Word: 'car' } })
  expect(translation('ptbr')).toEqual({ 7: { Word: 'barco' } })

  const rows = await rowsOf('EnglishTop500', 'Words')
  expect(rows).toMatchObject([
    { Word: 'ship', WordTransliteration: 'bout', Transen: null, Phraseen: null },
    { Word: 'car', PhraseTransliteration: 'x', Distractors: ['bus'] },
    { Word: null },
  ])

  const words = [7, 8].map((ID) => WordModel.createFromObject({ ID, Transptbr: 'old' }, 'br'))
  await service.getTranslationsForWords('EnglishTop 500', 'br', words)
  expect(words.map((word) => word.getTranslation())).toEqual(['barco', 'old'])
  writeElsewhere('EnglishTop 500ptbr', '{broken')
  await service.getTranslationsForWords('EnglishTop 500', 'br', words)
  expect(logger.logWarning).toHaveBeenCalledTimes(1)
})

test('Japanese stands in for easy Japanese where that is missing', async () => {
  const rows = [
    { ID: 1, Transja: '犬', Transjj: 'いぬ' },
    { ID: 2, Transja: '猫', Phraseja: '猫です' },
  ]
  await service.updateWords('English', 'Top 500', rows)
  const read = (words: WordModel[]) => words.map((word) => [word.getTranslation(), word.getPhraseTranslation()])
  const expected = [
    ['いぬ', ''],
    ['猫', '猫です'],
  ]
  const words = WordModel.createFromObjectMultiple(rows, 'jj')
  expect(read(words)).toEqual(expected)
  expect(read(await service.getTranslationsForWords('EnglishTop 500', 'jj', words))).toEqual(expected)
})

test('a personal course has no translations into its own language that only repeat the word', async () => {
  const rows = [
    { ID: 1, Word: 'apple', Transen: 'apple', Transde: 'Apfel' },
    { ID: 2, Word: 'flat', Transen: 'apartment', Transde: 'flat' },
  ]
  const read = async (course: string, locale: string) => {
    const words = WordModel.createFromObjectMultiple(
      rows.map(({ ID, Word }) => ({ ID, Word })),
      locale,
    )
    return (await service.getTranslationsForWords(course, locale, words)).map((word) => word.getTranslation())
  }
  for (const title of ['__anna__Personal', 'Basics']) await service.updateWords('English', title, rows)
  expect(await read('English__anna__Personal', 'en')).toEqual(['', 'apartment'])
  expect(await read('English__anna__Personal', 'de')).toEqual(['Apfel', 'flat'])
  expect(await read('EnglishBasics', 'en')).toEqual(['apple', 'apartment'])
})

test('filterOutPhonicsWords removes words that only teach a sound', async () => {
  const rows = [{ ID: 1, Transen: '-' }, { ID: 2, Transen: '' }, { ID: 3 }]
  await service.updateWords('English', 'Top 500', rows)
  expect(await service.filterOutPhonicsWords(rows, 'EnglishTop 500')).toEqual(rows.slice(1))
})

test('a course has only its latest version, until resetWordsVersion removes it', async () => {
  expect(await service.checkForWordsVersion('English', 'Basic')).toEqual([])
  await service.updateWordsVersion('English', 'Basic', 1)
  await service.updateWordsVersion('English', 'Basic', 2)
  await service.saveAvailableCoursePackages('English', 'Basic', 'images', { 1: 'path', 2: '' })
  expect(await service.checkForWordsVersion('English', 'Basic')).toEqual([{ ID: 2, Version: 2 }])
  await service.resetWordsVersion('English', 'Basic')
  expect(await service.checkForWordsVersion('English', 'Basic')).toEqual([])
  expect(await service.getDownloadablePackages('English', 'Basic', 'images')).toEqual([])
  await expect(service.resetWordsVersion('English', 'Other')).rejects.toMatchObject({ code: 2010 })

  setFull(true)
  await expect(service.updateWords('English', 'Basic', [{ ID: 1 }])).rejects.toMatchObject({ code: 2000 })
  await expect(service.updateWordsVersion('English', 'Basic', 3)).rejects.toMatchObject({ code: 2000 })
  expect(await service.checkDatabaseExists('EnglishBasic')).toBe(false)
})

test('random words differ from each other', async () => {
  await service.updateWords(
    'English',
    'Basic',
    Array.from({ length: 6 }, (_, index) => ({ ID: index + 1 })),
  )
  const words = await service.getNumberOfRandomWords('English', 'Basic', 5)
  expect(new Set(words.map(({ ID }) => ID)).size).toBe(5)
  await expect(service.getNumberOfRandomWords('English', 'Basic', 6)).rejects.toMatchObject({ code: 9999 })
  await expect(service.getNumberOfRandomWords('English', 'None', 1)).rejects.toMatchObject({ code: 9999 })
})
