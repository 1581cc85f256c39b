import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native'
import { createStackNavigator } from '@react-navigation/stack'
import { act, render, screen } from '@testing-library/react-native'
import { useState } from 'react'
import { Text } from 'react-native'
import * as device from '#/platform/device'
import { useShown } from './useShown'

jest.useFakeTimers()

const navigation = createNavigationContainerRef<{ Tabs: undefined; Popup: undefined }>()
const Inner = createStackNavigator()
const Outer = createStackNavigator()
const work = jest.fn()
let setKey: (key: string) => void

function Clock() {
  const [key, changeKey] = useState('one')
  setKey = changeKey
  useShown(() => work(key), [key])
  return <Text>{new Date().getHours()}</Text>
}
const Tabs = () => (
  <Inner.Navigator>
    <Inner.Screen name="Clock" component={Clock} />
  </Inner.Navigator>
)
const Popup = () => null

test('useShown runs its work whenever its screen shows again, or its key changes', async () => {
  let comeToFront = () => {}
  jest.spyOn(device, 'onComeToFront').mockImplementation((listener) => {
    comeToFront = listener
    return () => {}
  })
  render(
    <NavigationContainer ref={navigation}>
      <Outer.Navigator>
        <Outer.Screen name="Tabs" component={Tabs} />
        <Outer.Screen name="Popup" component={Popup} />
      </Outer.Navigator>
    </NavigationContainer>,
  )
  async function workAfter(step: () => void, hour: number) {
    jest.setSystemTime(new Date(2026, 0, 1, hour))
    work.mockClear()
    act(step)
    await act(async () => jest.advanceTimersByTimeAsync(1000))
    return work.mock.calls.flat()
  }
  expect(work.mock.calls.flat()).toEqual(['one'])
  expect(await workAfter(() => setKey('two'), 8)).toEqual(['two'])
  expect(await workAfter(() => comeToFront(), 9)).toEqual(['two'])
  expect(screen.getByText('9')).toBeTruthy()
  expect(await workAfter(() => navigation.navigate('Popup'), 10)).toEqual([])
  expect(await workAfter(() => comeToFront(), 11)).toEqual([])
  expect(await workAfter(() => navigation.goBack(), 12)).toEqual(['two'])
  expect(screen.getByText('12')).toBeTruthy()
})
