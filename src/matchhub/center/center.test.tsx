import { act, render, screen } from '@testing-library/react-native'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { StoreContext } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { hasPermission, requestPermission } from '#/platform/notifications'
import { leaveAfterInvitation } from './leaveAfterInvitation'
import { stageOf } from './stages'
import { TickerUserLanguageBox } from './TickerUserLanguageBox'

jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
jest.mock('#/platform/links', () => ({ canOpenSettings: true, openSettings: jest.fn(async () => {}) }))
jest.mock('#/ui/pictures/Animation', () => ({ Animation: () => null }))

const logger = { logWarning: jest.fn() }

test.each([
  ['chooseOpponent', { language: 'English', title: 'Beginner' }],
  ['startMatch', { matchID: 'm', resetLanguage: true, userType: 'homeUser' }],
  ['joinMatch', { matchID: 'm', resetLanguage: true, userType: 'homeUser', joinMatch: true }],
  ['inviteUser', { inviteUser: true, userID: 'ben', userName: 'Ben', userCharacter: '' }],
  ['chooseOpponent', { inviteUser: true, userID: 'ben', userName: 'Ben', userCharacter: null }],
] as const)('stageOf returns %s for %j', (stage, parameters) => expect(stageOf(parameters)).toBe(stage))

test.each([
  // permission, answer to a request, what is pressed, where it leads
  [true, true, [], 'celebrate'],
  [undefined, true, [], 'celebrate'],
  [false, true, ['Activate now'], 'back'],
  [false, true, ['Later'], 'celebrate'],
  [false, false, ['Activate now', 'Settings'], 'back'],
  [false, false, ['Activate now', 'Later'], 'celebrate'],
])(
  'leaveAfterInvitation with permission %j, answer %j and presses on %j leads to "%s"',
  async (permission, answer, presses, end) => {
    jest.mocked(alert).mockClear()
    jest.mocked(hasPermission).mockResolvedValueOnce(permission)
    jest.mocked(requestPermission).mockResolvedValueOnce(answer)
    const ways = { back: jest.fn(), celebrate: jest.fn() }
    await leaveAfterInvitation({ logger } as unknown as ApplicationStore, ways)
    for (const [index, text] of presses.entries()) {
      const buttons = jest.mocked(alert).mock.calls[index][2] ?? []
      await act(async () => buttons.find((button) => button.text === text)?.onPress?.())
    }
    expect(alert).toHaveBeenCalledTimes(presses.length)
    expect([ways.back.mock.calls.length, ways.celebrate.mock.calls.length]).toEqual(end === 'back' ? [1, 0] : [0, 1])
    jest.mocked(requestPermission).mockReset()
  },
)

test('a course card that is removed keeps the progress watcher of another card for the same course', () => {
  const watchers: Record<string, Record<string, unknown>> = { English: {} }
  const contentLoader = {
    progressPerCourse: { English: { Beginner: 0.95 } },
    progressPerCourseWatcher: watchers,
    addProgressPerCourseWatcher: (language: string, title: string, watcher: unknown) => {
      watchers[language][title] = watcher
    },
    removeProgressPerCourseWatcher: (language: string, title: string) => {
      delete watchers[language][title]
    },
  }
  const store = { contentLoader, logger, downloader: {}, coursesTranslations: {}, subscribe: () => () => {} }
  const course = UserLanguageModel.createFromObject({ Language: 'English', Title: 'Beginner' })
  const show = (keys: string[]) => (
    <StoreContext value={store as unknown as ApplicationStore}>
      {keys.map((key, number) => (
        <TickerUserLanguageBox key={key} language={course} number={number} onPress={() => {}} />
      ))}
    </StoreContext>
  )
  const { rerender } = render(show(['one', 'other']))
  const watcher = watchers.English.Beginner
  rerender(show(['other']))
  expect(watchers.English.Beginner).toBe(watcher)
  act(() => (watcher as (share: number) => void)(1))
  expect(watchers.English.Beginner).toBeUndefined()
  screen.unmount()
})
