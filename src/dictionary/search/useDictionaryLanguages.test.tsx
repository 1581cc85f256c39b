import { act, renderHook } from '@testing-library/react-native'
import { inTurn } from '#/basics/inTurn'
import { UserModel } from '#/core/records/UserModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { useDictionaryLanguages } from './useDictionaryLanguages'

const shared = new SharedStorageService()
let focus = () => {}
jest.mock('@react-navigation/native', () => ({
  useFocusEffect(effect: () => void) {
    focus = effect
    require('react').useEffect(effect, [effect])
  },
}))
jest.mock('#/core/useStore', () => ({ useStore: () => ({ logger: { logWarning: jest.fn() } }) }))

test('a language that was chosen elsewhere is there when the tab comes back; otherwise all stays as it is', async () => {
  await shared.setUser(new UserModel())
  await shared.setDictionaryLanguages(['br'])
  const { result } = await renderHook(useDictionaryLanguages)
  await act(async () => {})
  expect(result.current.dictionaryLanguages).toEqual(['br'])
  // As a search does.
  result.current.languageCodes.push('pt')
  await act(async () => focus())
  expect(result.current.languageCodes).toEqual(['en', 'br', 'pt'])

  await shared.setDictionaryLanguages(['br', 'fr'])
  await act(async () => focus())
  expect(result.current.languageCodes).toEqual(['en', 'br', 'fr'])
})

test('two languages that are taken out one right after the other are both gone', async () => {
  await shared.setDictionaryLanguages(['br', 'fr', 'es'])
  const { result } = await renderHook(useDictionaryLanguages)
  await act(async () => {})
  // As on a phone, whose secure store is slow.
  const getUser = jest.spyOn(SharedStorageService.prototype, 'getUser')
  getUser.mockImplementation(() => new Promise((resolve) => setTimeout(() => resolve(new UserModel()), 30)))
  // The tab has just come back, and still reads them.
  await act(async () => focus())
  for (const code of ['br', 'fr']) await act(async () => void result.current.removeDictionaryLanguage(code))
  expect(result.current.dictionaryLanguages).toEqual(['es'])
  await act(() => inTurn('dictionaryLanguages', () => {}))
  expect(result.current.dictionaryLanguages).toEqual(['es'])
  expect(await shared.getDictionaryLanguages()).toEqual(['es'])
})
