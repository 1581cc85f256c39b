import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { StoreContext } from '#/core/useStore'
import type { HostProps } from '#/exercises/exercises'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { rowsOf, service } from '#/storage/testing/testService'
import { ExerciseComponent } from './ExerciseComponent'

jest.mock('#/platform/files')
jest.mock('#/platform/sound')
jest.mock('#/platform/device', () => ({ ...jest.requireActual('#/platform/device'), getVolume: async () => 1 }))
jest.mock('#/exercises/exercises', () => {
  const { Text } = jest.requireActual('react-native')
  const Exercise = ({ word, correctAnswerGiven, wrongAnswerGiven }: HostProps) => {
    const showSolution = () => {
      wrongAnswerGiven?.()
      correctAnswerGiven?.(true)
    }
    return (
      <>
        <Text onPress={() => correctAnswerGiven?.()}>{word.getWord()}</Text>
        <Text onPress={showSolution}>solution</Text>
      </>
    )
  }
  return { LESSON_MODE: {}, lessonExercise: () => Exercise }
})

const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms))

test('a lesson counts a single answer for each item, and uploads its result', async () => {
  jest.useFakeTimers()
  const { store } = makeStore()
  const user = makeUser(1, '')
  await store.setUser(user)
  const userLanguage = UserLanguageModel.createFromObject({ Language: 'English', Title: 'Basic' })
  await service.updateWords(
    'English',
    'Basic',
    [1, 2, 3].map((ID) => ({ ID, Word: `word${ID}` })),
  )
  await service.databaseConnector.createTable('DBUser1', 'Statistics', [])
  await service.databaseConnector.insertIfNotExists('DBUser1', 'Statistics', { Score: 10, TrainingsScore: 10 })
  await new AsyncStorageService().setUserSubtopicProgress(1, 'menu', 1)
  let arrives = () => {}
  const picture = new Promise<void>((resolve) => {
    arrives = resolve
  })
  Object.assign(store.downloader, { downloadFileIfAvailable: () => picture })

  const sent: unknown[] = []
  jest.spyOn(store, 'requestSync').mockImplementation(async () => void sent.push(await rowsOf('DBUser1', 'Statistics')))
  const endOfRound = jest.fn()
  const params = {
    course: userLanguage,
    exercise: {
      thumbnail: 'menu.png',
      content: [1, 2, 3].map((word) => ({ type: 'WRITE_WORD', word: `${word}` })),
    },
    ...{ id: 'menu', languageTitle: 'EnglishBasic', onCancel: jest.fn(), endOfRound },
  }
  render(
    <Provider store={store.stateContainer}>
      <StoreContext value={store}>
        <ExerciseComponent navigation={{} as never} route={{ params } as never} />
      </StoreContext>
    </Provider>,
  )
  await wait(3000)
  expect(JSON.stringify(screen.toJSON())).not.toContain('menu.png')
  arrives()
  await wait(0)
  expect(JSON.stringify(screen.toJSON())).toContain('menu.png')

  fireEvent.press(screen.getByText("Let's go!"))
  for (const answer of ['word1', 'solution', 'word3']) {
    fireEvent.press(screen.getByText(answer))
    await wait(200)
  }
  expect(endOfRound.mock.calls).toEqual([[{ previousResult: 1, scoreImprovement: 1, newResult: 2, maxPoints: 3 }]])
  expect(sent).toMatchObject([[{ Score: 11 }]])
  expect(await service.getOwnLessonResults(1)).toEqual(new Map([['menu', 2]]))
})
