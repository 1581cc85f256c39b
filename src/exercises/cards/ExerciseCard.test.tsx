import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { createRef } from 'react'
import { Text } from 'react-native'
import type { Logger } from '#/core/Logger'
import { WordModel } from '#/core/records/WordModel'
import { ExerciseCard } from './ExerciseCard'
import type { Exercise, ExerciseProps } from './ExerciseContract'
import { useExerciseCard } from './useExerciseCard'

jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false, onAppStateChange: () => () => {} }))
jest.mock('#/core/useUserSettings')

function Question(exercise: ExerciseProps) {
  const card = useExerciseCard(exercise, { failureId: 'FAILED' })
  return (
    <ExerciseCard
      card={card}
      front={
        <>
          <Text onPress={() => card.correctAnswerGiven()}>right</Text>
          <Text onPress={() => card.wrongAnswerGiven()}>wrong</Text>
        </>
      }
    />
  )
}

/** In steps, as a step's new state is applied at its end. */
async function wait(ms: number) {
  for (let waited = 0; waited < ms; waited += 100) await act(() => jest.advanceTimersByTimeAsync(100))
}
const press = (...texts: string[]) => {
  for (const text of texts) fireEvent.press(screen.getByText(text))
}

async function show(props: Partial<ExerciseProps> = {}) {
  const reports: string[] = []
  const exercise = createRef<Exercise>()
  const logger = { logInfo() {}, logWarning: (_error: Error, id: string) => reports.push(id) } as unknown as Logger
  render(
    <Question
      ref={exercise}
      word={WordModel.createFromObject({ Word: 'dog' }, 'de')}
      colorPrimary="#64d950"
      logger={logger}
      correctAnswerGiven={() => reports.push('right')}
      wrongAnswerGiven={() => reports.push('wrong')}
      completed={() => reports.push('completed')}
      {...props}
    />,
  )
  act(() => exercise.current?.swipeCardIn())
  await wait(400)
  return reports
}

beforeEach(() => jest.useFakeTimers())

test('a card reports each wrong answer, the first right one, and its end after "Next"', async () => {
  const reports = await show()
  press('wrong', 'wrong', 'right', 'right', 'wrong')
  expect(reports).toEqual(['wrong', 'wrong', 'right'])
  await wait(1000)
  expect(screen.queryByText('right')).toBeNull()
  expect(screen.getByText('dog')).toBeTruthy()

  press('Next', 'Next')
  await wait(1000)
  expect(reports.slice(3)).toEqual(['completed'])
  expect(screen.queryByText('Next')).toBeNull()
})

test('a solved card turns over even if `correctAnswerGiven` throws, but not with `noFlipping`', async () => {
  const correctAnswerGiven = () => {
    throw new Error('no answer sound')
  }
  const reports = await show({ correctAnswerGiven })
  press('right')
  await wait(1000)
  expect(reports).toEqual(['FAILED'])
  expect(screen.getByText('dog')).toBeTruthy()
  screen.unmount()

  await show({ noFlipping: true })
  press('right')
  await wait(1000)
  expect(screen.getByText('right')).toBeTruthy()
})
