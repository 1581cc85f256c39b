/*
 * Tests how the dictionary turns a changing text into searches and their answers into what is on
 * the screen. The service is replaced by one whose promises stay open until the test answers them
 * by their text, so answers can come late or out of order. Fake timers stand for the pause in
 * typing. Each test rerenders with a new filter, as a host would, then moves the clock and
 * answers.
 */
import { act, render, screen } from '@testing-library/react-native'
import { StoreContext } from '#/core/useStore'
import { testStore } from '#/ui/testing/testStore'
import { VerbaroDictionary } from './VerbaroDictionary'

jest.mock('#/platform/credentials')
jest.mock('#/platform/sharedStore')
jest.mock('#/platform/files')
jest.mock('#/platform/notifications')
// The pages behind a hit draw nothing here, as these tests stay on the first one.
jest.mock('../word/VerbaroDetails', () => ({ VerbaroDetails: () => null }))
jest.mock('../sense/VerbaroSenseDetails', () => ({ VerbaroSenseDetails: () => null }))
jest.mock('../sense/useFilterLearnt', () => ({ useFilterLearnt: () => undefined }))
// The languages count as loaded from the start, so the start page can show at once and no search
// has to wait for them.
jest.mock('./useDictionaryLanguages', () => {
  const languages = { isLoaded: true, dictionaryLanguages: [], languageCodes: ['en'], sponsorDictionaries: [] }
  return { useDictionaryLanguages: () => ({ ...languages, whenLoaded: async () => languages }) }
})

/**
 * Holds, for each searched text, the function that resolves its promise.
 */
const answers = new Map<string, (words: string[]) => void>()
/**
 * Jest lets a mock factory refer to an outer variable only if its name begins with "mock".
 */
const mockSearch = jest.fn(
  (text: string) =>
    new Promise((resolve) =>
      answers.set(text, (words) => resolve(words.map((word) => ({ word, language: 'ENGLISH', poses: [] })))),
    ),
)
jest.mock('../VerbaroService', () => ({
  VerbaroService: class {
    /**
     * The field is read when an instance is made. The factory itself can run before mockSearch has
     * its value, because imports come first.
     */
    search = mockSearch
  },
}))

const store = testStore({ user: { getFirebaseId: () => 'uid', getAcceptedOptInInfo: () => false } })

const dictionary = (filter: string) => (
  <StoreContext.Provider value={store}>
    <VerbaroDictionary filter={filter} initiateSearch setFilterString={() => {}} enableDictDetailsView={() => {}} />
  </StoreContext.Provider>
)
/**
 * Moves the clock by 300 ms and lets promises settle in between, so that a search that was due has
 * been sent.
 */
const pause = () => act(() => jest.advanceTimersByTimeAsync(300))
/**
 * Does nothing for a text that was never searched.
 */
const answer = (text: string, words: string[]) => act(async () => answers.get(text)?.(words))

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

test('the dictionary searches after a pause in typing, and shows hits for the present text only', async () => {
  // Starts empty because the dictionary searches when the text changes, not for the text it is
  // mounted with.
  await render(dictionary(''))
  for (const text of ['h', 'ho', 'hou']) await screen.rerender(dictionary(text))
  await pause()
  expect(mockSearch.mock.calls.map(([text]) => text)).toEqual(['hou'])

  // The answer to "hou" comes when the text is already "house", so its hit must not appear.
  await screen.rerender(dictionary('house'))
  await answer('hou', ['hour'])
  await pause()
  expect(screen.queryByText(/hour/)).toBeNull()
  // Nothing tells yet that there is no such word.
  expect(screen.queryByText(/no translation/)).toBeNull()
  await answer('house', ['house'])
  expect(screen.getByText(/house/)).toBeTruthy()

  // No pause follows: the old hits have to go as soon as the text is too short.
  await screen.rerender(dictionary('h'))
  expect(screen.queryByText(/house/)).toBeNull()
  expect(screen.getByText('How to use the dictionary:')).toBeTruthy()
})

test('a failed search shows a connection error, not that there is no translation', async () => {
  mockSearch.mockRejectedValueOnce(new Error('offline'))
  await render(dictionary(''))
  await screen.rerender(dictionary('house'))
  await pause()
  expect(screen.getByText(/need to have an internet connection/)).toBeTruthy()
  // The next search that succeeds must also take the connection error away.
  await screen.rerender(dictionary('houses'))
  await pause()
  await answer('houses', [])
  expect(screen.getByText(/no translation/)).toBeTruthy()
})
