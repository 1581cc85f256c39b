import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { createRef } from 'react'
import { StyleSheet, Text } from 'react-native'
import type { Logger } from '#/core/Logger'
import { WordModel } from '#/core/records/WordModel'
import { vibrate } from '#/platform/device'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import type { Exercise } from '../cards/ExerciseContract'
import { DragAndDropMatch } from './DragAndDropMatch'
import { Draggable } from './Draggable'

jest.mock('#/ui/nativeDriver', () => ({ NATIVE_DRIVER: false }))
jest.mock('#/ui/appPlace', () => ({ getAppPlace: () => ({ left: 20, top: 100, scale: 0.5 }) }))
jest.mock('#/core/useUserSettings')
jest.mock('#/platform/device', () => ({
  isLayoutRightToLeft: () => false,
  onAppStateChange: () => () => {},
  vibrate: jest.fn(),
}))

/** A finger on the thing with this label, in the page's coordinates. */
function touchesOn(label: string) {
  const thing = screen.getByLabelText(label)
  const previous = { previousPageX: 60, previousPageY: 200 }
  return (name: 'Grant' | 'Move' | 'Release', currentPageX: number, currentPageY: number, time: number) => {
    const bank = [{ touchActive: true, ...previous, currentPageX, currentPageY, currentTimeStamp: time }]
    const touchHistory = {
      ...{ touchBank: bank, numberActiveTouches: 1, indexOfSingleActiveTouch: 0 },
      mostRecentTimeStamp: time,
    }
    const finger = { identifier: 0, pageX: currentPageX, pageY: currentPageY }
    fireEvent(thing, `responder${name}`, { nativeEvent: { ...finger, touches: [finger] }, touchHistory })
  }
}

test('in a scaled-down app, a dragged word stays under the finger and is dropped in the app’s coordinates', () => {
  const onDrop = jest.fn(() => true)
  render(
    <Draggable label="word" isPressed={false} onDrop={onDrop} onTap={jest.fn()} onPress={jest.fn()}>
      <Text>word</Text>
    </Draggable>,
  )
  const touch = touchesOn('word')
  touch('Grant', 60, 200, 1)
  touch('Move', 90, 240, 2)
  const { transform } = StyleSheet.flatten(screen.getByLabelText('word').props.style)
  expect(transform).toMatchObject([{ translateX: 60 }, { translateY: 80 }, {}])
  touch('Release', 90, 240, 3)
  expect(onDrop).toHaveBeenCalledWith({ x: 140, y: 280 })
})

test('a word vibrates on the wrong picture, but neither on its own nor beside them all', async () => {
  jest.useFakeTimers()
  // Nothing is shuffled.
  jest.spyOn(Math, 'random').mockReturnValue(0.999)
  const words = ['cat', 'dog'].map((Word, ID) => WordModel.createFromObject({ ID, Word, Picture: '/a.png' }, 'de'))
  const report = jest.fn()
  const exercise = createRef<Exercise>()
  render(
    <DragAndDropMatch
      ref={exercise}
      word={words[0]}
      possibleAnswers={words}
      colorPrimary="#64d950"
      logger={{ logInfo() {}, logWarning() {} } as unknown as Logger}
      hints={['DragAndDropMatch']}
      saveHintToDB={() => {}}
      correctAnswerGiven={report}
      wrongAnswerGiven={report}
      completed={report}
    />,
  )
  act(() => exercise.current?.swipeCardIn())
  await act(() => jest.advanceTimersByTimeAsync(400))
  const { vw, vh } = ScreenMetrics.SafeAreaWithHeader
  /** Returns how often it has vibrated by then. */
  const drop = (x: number, y: number) => {
    const touch = touchesOn('cat')
    touch('Grant', 60, 300, 1)
    touch('Move', 20 + 0.5 * x * vw, 100 + 0.5 * y * vh, 2)
    touch('Release', 20 + 0.5 * x * vw, 100 + 0.5 * y * vh, 3)
    return jest.mocked(vibrate).mock.calls.length
  }
  expect([drop(25, 80), drop(75, 20), drop(25, 80), drop(25, 20)]).toEqual([0, 1, 1, 1])
  await act(() => jest.advanceTimersByTimeAsync(0))
  expect(screen.queryByRole('button', { name: 'cat' })).toBeNull()
  expect(report).not.toHaveBeenCalled()
})
