import { fireEvent, render, screen } from '@testing-library/react-native'
import { StyleSheet, Text } from 'react-native'
import { Draggable } from './Draggable'

jest.mock('#/ui/nativeDriver', () => ({ NATIVE_DRIVER: false }))
jest.mock('#/ui/appPlace', () => ({ getAppPlace: () => ({ left: 20, top: 100, scale: 0.5 }) }))

test('in a scaled-down app, a dragged word stays under the finger and is dropped in the app’s coordinates', () => {
  const onDrop = jest.fn(() => true)
  render(
    <Draggable label="word" isPressed={false} onDrop={onDrop} onTap={jest.fn()} onPress={jest.fn()}>
      <Text>word</Text>
    </Draggable>,
  )
  const word = screen.getByLabelText('word')
  const previous = { previousPageX: 60, previousPageY: 200 }
  const touch = (name: string, currentPageX: number, currentPageY: number, time: number) => {
    const bank = [{ touchActive: true, ...previous, currentPageX, currentPageY, currentTimeStamp: time }]
    const touchHistory = {
      ...{ touchBank: bank, numberActiveTouches: 1, indexOfSingleActiveTouch: 0 },
      mostRecentTimeStamp: time,
    }
    const finger = { identifier: 0, pageX: currentPageX, pageY: currentPageY }
    fireEvent(word, name, { nativeEvent: { ...finger, touches: [finger] }, touchHistory })
  }
  touch('responderGrant', 60, 200, 1)
  touch('responderMove', 90, 240, 2)
  expect(StyleSheet.flatten(word.props.style).transform).toMatchObject([{ translateX: 60 }, { translateY: 80 }, {}])
  touch('responderRelease', 90, 240, 3)
  expect(onDrop).toHaveBeenCalledWith({ x: 140, y: 280 })
})
