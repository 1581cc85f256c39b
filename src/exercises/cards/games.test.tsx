import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { createRef, type ReactElement, type Ref } from 'react'
import type { Logger } from '#/core/Logger'
import { WordModel } from '#/core/records/WordModel'
import { DragAndDropWordParts } from '../dragging/DragAndDropWordParts'
import { MonoLingualImageTextMemory } from '../memory/MonoLingualImageTextMemory'
import type { ChoiceProps, Exercise } from './ExerciseContract'

jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false, onAppStateChange: () => () => {} }))
jest.mock('#/core/useUserSettings')

/** In steps, as a step's new state is applied at its end. */
async function wait(ms: number) {
  for (let waited = 0; waited < ms; waited += 50) await act(() => jest.advanceTimersByTimeAsync(50))
}
const press = (...labels: string[]) => {
  for (const label of labels) fireEvent.press(screen.getByLabelText(label))
}

async function show(draw: (props: ChoiceProps & { ref: Ref<Exercise> }) => ReactElement) {
  const reports: string[] = []
  const ref = createRef<Exercise>()
  const words = ['cat', 'dog'].map((Word, ID) => WordModel.createFromObject({ ID, Word, Picture: '/a.png' }, 'de'))
  render(
    draw({
      ref,
      word: words[0],
      possibleAnswers: words,
      colorPrimary: '#64d950',
      logger: { logInfo() {}, logWarning() {} } as unknown as Logger,
      correctAnswerGiven: (revealed) => reports.push(revealed ? 'revealed' : 'right'),
      wrongAnswerGiven: () => reports.push('wrong'),
      completed: () => reports.push('completed'),
    }),
  )
  act(() => ref.current?.swipeCardIn())
  await wait(400)
  return reports
}

beforeEach(() => {
  jest.useFakeTimers()
  // Nothing is shuffled.
  jest.spyOn(Math, 'random').mockReturnValue(0.999)
})

test('a puzzle of word parts reports its shown solution once, and nothing after it has gone', async () => {
  const draw = (props: ChoiceProps) => (
    <DragAndDropWordParts
      {...props}
      mode="origin"
      targetLanguage="Polish"
      hints={['DragAndDropWordParts']}
      saveHintToDB={() => {}}
    />
  )
  const reports = await show(draw)
  press('Show answer', 'Show answer')
  await wait(2100)
  expect(reports).toEqual(['wrong'])
  await wait(150)
  expect(reports).toEqual(['wrong', 'revealed'])
  press('Show answer', 'Info')
  screen.unmount()

  const others = await show(draw)
  press('Show answer')
  await wait(1100)
  screen.unmount()
  await wait(3000)
  expect(others).toEqual(['wrong'])
})

test('two different memory cards turn back after a second, and the last pair is reported once the board has gone', async () => {
  const reports = await show((props) => <MonoLingualImageTextMemory {...props} />)
  press('1', '2', '3')
  expect(screen.getAllByLabelText(/cat|dog/)).toHaveLength(2)
  await wait(950)
  expect(screen.getAllByLabelText(/cat|dog/)).toHaveLength(2)
  await wait(100)
  expect(screen.queryByLabelText(/cat|dog/)).toBeNull()

  press('1', '3', '4', '2')
  await wait(2250)
  expect(reports).toEqual([])
  await wait(500)
  expect(reports).toEqual(['right', 'completed'])
})
