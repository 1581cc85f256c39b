import { act, renderHook } from '@testing-library/react-native'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { alert } from '#/platform/alerts'
import { useSenseActions } from './useSenseActions'

jest.mock('@react-navigation/native')
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
const mockStore = { isConnected: true, user: { getFirebaseId: () => 'anna' }, logger: { logWarning: () => {} } }
jest.mock('#/core/useStore', () => ({
  useStore: (select = (store: typeof mockStore): unknown => store) => select(mockStore),
}))
const mockAdd = jest.fn()
jest.mock('./personalSenses', () => ({ addSense: () => mockAdd(), languagesWith: () => new Promise(() => {}) }))

test('adding a word over a dead connection shows an error', async () => {
  const lost = ErrorModel.createFromErrorJson(ErrorConstants.FIREBASE.NO_CONNECTION)
  mockAdd.mockResolvedValue({ written: [], isTooLong: false, failures: [lost] })
  const item = { id: '1', dictionary: 'Essential', definition: 'an animal', translations: { GERMAN: ['Hund'] } }
  const wordItem = { word: 'dog', language: 'ENGLISH' }
  const { result } = await renderHook(() =>
    useSenseActions({ item, wordItem, wikipediaUrl: '', languageCodes: ['de'] }, ['de']),
  )
  await act(async () => result.current.begin('add'))
  await act(async () => result.current.choice?.onChoice(['GERMAN']))
  expect(jest.mocked(alert).mock.calls).toEqual([
    ['Error', expect.stringMatching(/internet connection/), expect.anything()],
  ])
})
