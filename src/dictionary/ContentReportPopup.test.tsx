import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { ScreenProps } from '#/core/routes'
import { StoreContext } from '#/core/useStore'
import { testStore } from '#/ui/testing/testStore'
import { ContentReportPopup } from './ContentReportPopup'

const mockAlert = jest.fn()
const mockSend = jest.fn(async (..._report: unknown[]) => {})
jest.mock('#/backend/sendOnlineOnly')
jest.mock('#/platform/alerts', () => ({ alert: (title: string) => mockAlert(title) }))
jest.mock('#/ui/useBackKey', () => ({ useBackKey: () => {} }))
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: class {
    addDictionaryReport = mockSend
  },
}))

const store = testStore({ user: 'anna' })

const report = {
  dbPath: 'DictionaryReports',
  wordToBeReported: 'Ufer',
  language: 'German',
  title: 'DeepL',
  searchWord: 'bank',
  searchLanguage: 'English',
}

async function send(params: typeof report) {
  const navigation = { getState: () => ({ key: 'stack', type: 'stack', routes: [], index: 0 }) }
  const props = { navigation, route: { key: 'popup', name: 'ContentReportPopup', params } }
  await render(
    <StoreContext.Provider value={store}>
      <ContentReportPopup {...(props as unknown as ScreenProps<'ContentReportPopup'>)} />
    </StoreContext.Provider>,
  )
  await fireEvent.changeText(screen.getByLabelText('Enter your feedback here'), 'Better: Flussufer')
  await fireEvent.press(screen.getByRole('button', { name: 'Send' }))
  await fireEvent.press(screen.getByRole('button', { name: 'Send' }))
  await act(async () => {})
}

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

test('a report is sent once, and one without a title shows an error instead', async () => {
  await send(report)
  expect(mockSend.mock.calls).toEqual([['anna', 'German', 'DeepL', 'bank', 'Ufer', 'English', 'Better: Flussufer']])
  expect(mockAlert.mock.calls).toEqual([['Thank you!']])

  mockAlert.mockClear()
  await send({ ...report, title: '' })
  expect(mockSend).toHaveBeenCalledTimes(1)
  expect(mockAlert.mock.calls).toEqual([['Error']])
})
