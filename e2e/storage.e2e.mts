import assert from 'node:assert/strict'
import type { WordModel } from '#/core/records/WordModel'
import { test } from './browserTest'
import type { storage as kept } from './pages/storage'
import { serveTestPage } from './serveTestPage'

declare const storage: typeof kept

const pages = serveTestPage('storage')

test('a large course outlives a reload, and two windows see each other’s progress', async () => {
  const page = await pages.open()
  const size = await page.evaluate(async () => {
    const { service, user, keyValueStore } = storage
    const words = Array.from({ length: 10_000 }, (_, index) => ({
      ID: index + 1,
      Word: `word ${index}`,
      Phrase: 'x'.repeat(1000),
      Package: Math.ceil((index + 1) / 10),
      Transen: `meaning ${index}`,
    }))
    await service.updateWords('English', 'Large', words)
    await service.addUserLanguage(user, 'English', 'Large')
    return (await keyValueStore.getItem('EnglishLarge'))?.length ?? 0
  })
  assert.ok(size > 10_000_000, `${size} characters`)
  await page.reload()

  const answer = () =>
    page.evaluate(async () => {
      const { service } = storage
      const { words } = await service.getWordsForPractice(1, 'English', 'Large', false, '', '')
      await service.setWordProgress(1, 'English', 'Large', words[0], true, false)
      return [words.length, words[0].getTranslation()]
    })
  assert.deepEqual(await answer(), [5, 'meaning 0'])

  const other = await pages.open()
  const countMet = () => storage.service.getProgress(1, 'English', 'Large').then((rows) => rows.length)
  assert.equal(await other.evaluate(countMet), 1)
  await answer()
  await other.waitForFunction(() =>
    storage.service.getProgress(1, 'English', 'Large').then((rows) => rows.length === 2),
  )
  await other.evaluate(() => storage.service.setHintStatus(1, 'English', 'Large', 'DragAndDropMatch'))
  await page.waitForFunction(() =>
    storage.service.getHintStatus(1, 'English', 'Large').then((types) => types.length === 1),
  )
  assert.equal(await page.evaluate(countMet), 2)

  const answerMany = (first: number) =>
    Promise.all(
      Array.from({ length: 20 }, (_, index) => {
        const word = { getId: () => first + index, getWordPackage: () => 1 } as WordModel
        return storage.service.setWordProgress(1, 'English', 'Large', word, true, false)
      }),
    )
  await Promise.all([page.evaluate(answerMany, 101), other.evaluate(answerMany, 201)])
  assert.equal(await page.evaluate(countMet), 42)
})
