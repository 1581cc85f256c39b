import { writeSense } from './writeSense'

test('a word that the cloud did not store counts as a failure', async () => {
  const sense = { id: '1', dictionary: 'Essential', translations: { GERMAN: ['Hund'] } }
  const store = async (language: string) => language !== 'Deutsch'
  const added = await writeSense(sense, { word: 'dog', language: 'ENGLISH' }, '', ['GERMAN', 'ENGLISH'], store)
  expect(added).toEqual({ written: ['English'], isTooLong: false, failures: [expect.any(Error)] })
})
