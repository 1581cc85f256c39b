import { act, render, screen } from '@testing-library/react-native'
import { DeviceEventEmitter, StyleSheet, Text } from 'react-native'
import { AppFrame } from './AppFrame'

jest.mock('../windowMetrics', () => {
  const frame = { x: 0, y: 0, width: 390, height: 844 }
  return { useWindowMetrics: () => ({ frame, insets: { top: 24, right: 0, bottom: 48, left: 0 } }) }
})

/** What the app leaves free below itself. */
function roomBelow() {
  let sum = 0
  for (let view = screen.getByText('app').parent; view; view = view.parent)
    if (typeof view.type === 'string') sum += Number(StyleSheet.flatten(view.props.style)?.paddingBottom ?? 0)
  return sum
}

test('the app makes room for the keyboard while it is open, and for the navigation bar alone when it has gone', async () => {
  await render(
    <AppFrame>
      <Text>app</Text>
    </AppFrame>,
  )
  const tell = (event: string, screenY: number) =>
    act(async () => void DeviceEventEmitter.emit(event, { endCoordinates: { screenY } }))
  expect(roomBelow()).toBe(48)
  await tell('keyboardDidShow', 544)
  expect(roomBelow()).toBe(300)
  // Android tells the height of what is seen between the bars then.
  await tell('keyboardDidHide', 844 - 24 - 48)
  expect(roomBelow()).toBe(48)
})
