import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { UserModel } from '#/core/records/UserModel'
import { ContentLoaderComponent } from './ContentLoaderComponent'

jest.useFakeTimers()
const settle = (ms = 0) => act(async () => jest.advanceTimersByTimeAsync(ms))

/** The stage over a loader that a test drives. */
function open(userLanguages?: UserLanguageModel[], words = Promise.resolve()) {
  const watchers: { progress?: (share: number) => void; error?: (hasError: boolean) => void } = {}
  const contentLoader = {
    hasError: false,
    failure: undefined as unknown,
    // Milestones, pictures and sounds never arrive: the stage doesn't wait for them.
    loadMilestones: jest.fn(() => new Promise(() => {})),
    loadCoursesInitially: jest.fn(() => new Promise<void>(() => {})).mockReturnValueOnce(words),
    syncTopicsAndSubtopics: jest.fn(async () => {}).mockRejectedValueOnce(new Error('A gap in the connection')),
    loadCoursesAndWords: jest.fn(async () => false),
    addProgressAllWordsWatcher(watcher: (share: number) => void) {
      watchers.progress = watcher
    },
    removeProgressAllWordsWatcher() {
      watchers.progress = undefined
    },
    addErrorWatcher(watcher: (hasError: boolean) => void) {
      watchers.error = watcher
    },
    removeErrorWatcher() {
      watchers.error = undefined
    },
  }
  const store = {
    isConnected: true,
    contentLoader,
    loadCatalogue: async () => {},
    user: new UserModel(),
    colorPrimary: '#64d950',
    logger: { logWarning: jest.fn() },
  }
  const ways = { goOn: jest.fn(), pickAnother: jest.fn() }
  const stage = render(
    <ContentLoaderComponent store={store as unknown as ApplicationStore} userLanguages={userLanguages} {...ways} />,
  )
  return { contentLoader, watchers, stage, ...ways }
}

test('a new course opens without waiting for its pictures and sounds, even if its topics failed once', async () => {
  const courses = [UserLanguageModel.createFromObject({ Language: 'Deutsch', Title: 'Beginner' })]
  let finishWords = () => {}
  const words = new Promise<void>((resolve) => {
    finishWords = resolve
  })
  const { contentLoader, watchers, goOn } = open(courses, words)
  await settle()
  act(() => watchers.progress?.(1))
  expect(screen.getByText('80%')).toBeTruthy()
  act(() => watchers.progress?.(0.5))
  expect(screen.getByText('80%')).toBeTruthy()
  expect(contentLoader.syncTopicsAndSubtopics).toHaveBeenCalledWith('', ['DeutschBeginner'], 0)

  finishWords()
  await settle()
  expect(contentLoader.loadCoursesInitially.mock.calls).toEqual([
    [courses, true],
    [courses, false],
  ])
  expect(goOn).not.toHaveBeenCalled()
  await settle(1500)
  expect(goOn).toHaveBeenCalledTimes(1)
})

test('a failed download says why, and offers a retry and another course', async () => {
  const { contentLoader, watchers, goOn, pickAnother } = open()
  await settle()
  contentLoader.failure = new Error('The words could not be stored', { cause: new Error('database or disk is full') })
  act(() => watchers.error?.(true))
  await settle()
  expect(watchers).toEqual({})
  expect(screen.getByText(/^Please free up some space/)).toBeTruthy()
  fireEvent.press(screen.getByRole('button', { name: 'Choose another course' }))
  expect(pickAnother).toHaveBeenCalledTimes(1)

  fireEvent.press(screen.getByRole('button', { name: 'Tap to try again' }))
  await settle()
  Object.assign(contentLoader, { hasError: true, failure: new Error('The cloud did not answer') })
  act(() => watchers.progress?.(1))
  await settle()
  await settle(1500)
  expect(goOn).not.toHaveBeenCalled()
  expect(screen.getByText(/connection/)).toBeTruthy()

  fireEvent.press(screen.getByRole('button', { name: 'Tap to try again' }))
  await settle()
  expect(contentLoader.loadCoursesAndWords).toHaveBeenCalledTimes(1)
  contentLoader.hasError = false
  act(() => watchers.progress?.(1))
  await settle()
  await settle(1500)
  expect(goOn).toHaveBeenCalledTimes(1)
})

test('an unmounted ContentLoaderComponent removes its watchers and opens nothing', async () => {
  const { watchers, goOn, stage } = open()
  await settle()
  act(() => watchers.progress?.(1))
  await settle()
  stage.unmount()
  await settle(1500)
  expect(watchers).toEqual({})
  expect(goOn).not.toHaveBeenCalled()
})
