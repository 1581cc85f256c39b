import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { Logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import { WordModel } from '#/core/records/WordModel'
import { useUserSettings } from '#/core/useUserSettings'
import { ReportTab } from './ReportTab'

const mockSend = jest.fn()
jest.mock('#/core/useUserSettings')
jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false }))
jest.mock('#/backend/sendOnlineOnly')
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: class {
    addContentReport = mockSend
  },
}))

const user = new UserModel()

test.each([
  ['Personal finance', 1],
  ['__anna__Personal', 0],
])('the course "%s" has %i report tab', (title, count) => {
  useUserSettings().setReportContent(true)
  const logger = { logWarning() {} } as unknown as Logger
  const word = WordModel.createFromObject({ Word: 'dog' }, 'de')
  render(<ReportTab title={title} word={word} logger={logger} navigation={{ navigate() {} }} />)
  expect(screen.queryAllByRole('button')).toHaveLength(count)
})

test.each([
  ['is thanked', { user, title: 'Beginner' }, async () => {}, 'Thank you!'],
  ['sees an error if sending fails', { user, title: 'Beginner' }, () => Promise.reject(new Error('refused')), 'Error'],
  ['sees an error if the card has no user', { user: undefined, title: 'Beginner' }, async () => {}, 'Error'],
])('a user who reports a word %s', async (_, props, send, answer) => {
  jest.useFakeTimers()
  mockSend.mockReset().mockImplementation(send)
  useUserSettings().setReportContent(true)
  const navigate = jest.fn()
  const logger = { logWarning() {} } as unknown as Logger
  const word = WordModel.createFromObject({ Word: 'dog' }, 'de')
  render(<ReportTab {...props} word={word} language="English" logger={logger} navigation={{ navigate }} />)

  fireEvent.press(screen.getByRole('button'))
  navigate.mock.lastCall[1].primaryButtonAfterClose('The picture shows a cat')
  await act(() => jest.advanceTimersByTimeAsync(600))
  expect(navigate.mock.lastCall).toEqual(['NavigateablePopupCenter', expect.objectContaining({ header: answer })])
  if (props.user) expect(mockSend).toHaveBeenCalledWith(user, 'English', 'Beginner', 'dog', 'The picture shows a cat')
})
