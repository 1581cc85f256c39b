import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { SharedStorageService } from '#/core/SharedStorageService'
import { ExtensionStore } from './ExtensionStore'
import { VerbaroSenseDetails } from './VerbaroSenseDetails'

jest.mock('#/platform/credentials')
jest.mock('#/platform/sharedStore')

const shared = new SharedStorageService()
/** The cloud, and the index that follows it. */
const mockAdd = jest.fn(async (..._word: unknown[]): Promise<void> => {})
const mockSync = jest.fn(async (_: unknown, courses: { language: string }[]) => {
  const codes: Record<string, string> = { Deutsch: 'de', French: 'fr' }
  for (const { language } of courses) await shared.addWordsToIndex('anna', codes[language], [], ['verbaro_1'])
})
jest.mock('./FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: class {
    addToDictionary = mockAdd
    syncDictionary = mockSync
  },
}))

const item = { id: '1', dictionary: 'Essential', definition: 'an animal' }

async function open(translations: Record<string, string[]>) {
  const store = new ExtensionStore()
  store.user.setFirebaseId('anna')
  const page = (
    <VerbaroSenseDetails
      store={store}
      item={{ ...item, translations }}
      wordItem={{ word: 'dog', language: 'ENGLISH' }}
      flag=""
      languageCodes={['en', 'de', 'fr']}
      allLocales={{}}
      wikipediaUrl=""
      back={() => {}}
      close={() => {}}
    />
  )
  await render(page)
  await act(() => jest.advanceTimersByTimeAsync(0))
}
const press = (name: string) =>
  act(async () => {
    await fireEvent.press(screen.getByRole('button', { name }))
    await jest.advanceTimersByTimeAsync(500)
  })

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

test('adding a word without a connection shows an error after ten seconds, and the word if it arrives later', async () => {
  let arrive = () => {}
  mockAdd.mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)))
  await open({ GERMAN: ['Hund'] })
  await press('Add to practice')
  expect(screen.queryByRole('button', { name: 'Add to practice' })).toBeNull()
  await act(() => jest.advanceTimersByTimeAsync(10_000))
  expect(screen.getByText(/internet connection/)).toBeTruthy()
  expect(screen.getByRole('button', { name: 'Add to practice' })).toBeTruthy()
  await act(async () => {
    arrive()
    await jest.advanceTimersByTimeAsync(0)
  })
  expect(screen.getByLabelText('Remove from practice: German')).toBeTruthy()
  expect(screen.queryByText(/internet connection/)).toBeNull()
  await shared.removeWordsFromIndex('anna', 'de', [], ['verbaro_1'])
  await shared.resetPersonalCourses('anna')
})

test('adding a word to all courses syncs and lists only those that have taken it', async () => {
  await open({ GERMAN: ['x'.repeat(101)], FRENCH: ['x'.repeat(100)] })
  await press('Add to practice')
  await press('All courses')
  expect(await shared.getPersonalCourses('anna')).toEqual([{ language: 'French', title: 'Personal' }])
  expect(mockSync.mock.lastCall?.[1]).toEqual([{ language: 'French', title: 'Personal' }])
  expect(screen.getByLabelText('Remove from practice: French')).toBeTruthy()
  expect(screen.getByText(/too long/)).toBeTruthy()
})
