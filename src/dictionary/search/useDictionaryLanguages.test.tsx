import { act, renderHook } from '@testing-library/react-native'
import { runExclusive } from '#/basics/runExclusive'
import { UserModel } from '#/core/records/UserModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { useDictionaryLanguages } from './useDictionaryLanguages'

const shared = new SharedStorageService()
const listeners: (() => void)[] = []
const comeBack = () => {
  for (const listener of listeners) listener()
}
const mockNavigation = {
  isFocused: () => true,
  addListener(_: string, listener: () => void) {
    listeners.push(listener)
    return () => {}
  },
}
jest.mock('@react-navigation/native', () => ({ useNavigation: () => mockNavigation }))
jest.mock('#/core/useStore', () => ({ useStore: () => ({ logger: { logWarning: jest.fn() } }) }))

test('returning to the tab reloads the dictionary languages if they were changed elsewhere', async () => {
  await shared.setUser(new UserModel())
  await shared.setDictionaryLanguages(['br'])
  const { result } = await renderHook(useDictionaryLanguages)
  await act(async () => {})
  expect(result.current.dictionaryLanguages).toEqual(['br'])
  // As a search does.
  result.current.languageCodes.push('pt')
  await act(async () => comeBack())
  expect(result.current.languageCodes).toEqual(['en', 'br', 'pt'])

  await shared.setDictionaryLanguages(['br', 'fr'])
  await act(async () => comeBack())
  expect(result.current.languageCodes).toEqual(['en', 'br', 'fr'])
})

test('two dictionary languages that are removed in quick succession are both gone', async () => {
  await shared.setDictionaryLanguages(['br', 'fr', 'es'])
  const { result } = await renderHook(useDictionaryLanguages)
  await act(async () => {})
  // As on a phone, whose secure store is slow.
  const getUser = jest.spyOn(SharedStorageService.prototype, 'getUser')
  getUser.mockImplementation(() => new Promise((resolve) => setTimeout(() => resolve(new UserModel()), 30)))
  // The tab has just come back, and still reads them.
  await act(async () => comeBack())
  for (const code of ['br', 'fr']) await act(async () => void result.current.removeDictionaryLanguage(code))
  expect(result.current.dictionaryLanguages).toEqual(['es'])
  await act(() => runExclusive('dictionaryLanguages', () => {}))
  expect(result.current.dictionaryLanguages).toEqual(['es'])
  expect(await shared.getDictionaryLanguages()).toEqual(['es'])
})
