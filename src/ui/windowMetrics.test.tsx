import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { DeviceEventEmitter, Platform, StyleSheet, Text } from 'react-native'
import { fillWindow, getAppPlace } from './appPlace'
import { AppFrame } from './layout/AppFrame'
import { KeyboardRoom } from './layout/KeyboardRoom'
import { Modal } from './layout/Modal'
import { afterMeasuring, getWindowSize } from './windowMetrics'

jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false }))

const tell = (insets: object, width = 400, height = 900) =>
  fireEvent(screen.root, 'insetsChange', { nativeEvent: { insets, frame: { x: 0, y: 0, width, height } } })

test('the app loads once the system’s bars are known, and leaves room for them when the phone is turned', () => {
  const load = jest.fn(() => {
    const { ScreenMetrics } = require('./ScreenMetrics')
    return () => (
      <AppFrame>
        <Text>{ScreenMetrics.androidStatusBarHeight + ScreenMetrics.androidNavigationBarHeight}</Text>
      </AppFrame>
    )
  })
  const Root = afterMeasuring(load)
  render(<Root />)
  expect(load).not.toHaveBeenCalled()
  tell({ top: 30, right: 0, bottom: 48, left: 0 })
  screen.getByText('78')

  tell({ top: 24, right: 48, bottom: 0, left: 0 })
  screen.getByText('78')
  expect(load).toHaveBeenCalledTimes(1)
  expect(JSON.stringify(screen.toJSON())).toContain('"paddingBottom":0,"paddingStart":0,"paddingEnd":48')
})

test('an iPhone’s app is scaled with the window instead of resized, and a film fills the whole window', async () => {
  jest.replaceProperty(Platform, 'OS', 'ios')
  const Root = afterMeasuring(() => () => (
    <>
      <Text>app</Text>
      <Modal>
        <Text>popup</Text>
      </Modal>
      <KeyboardRoom testID="form" />
    </>
  ))
  render(<Root />)
  const resize = (width: number, height: number) => {
    tell({ top: 50, right: 0, bottom: 34, left: 0 }, width, height)
    return getAppPlace()
  }
  /** What the views around a text are laid out to. */
  const areaOf = (text: string) => {
    for (let view = screen.getByText(text).parent; view; view = view.parent) {
      const { width, height, transform } = StyleSheet.flatten(view.props.style) ?? {}
      if (width) return { width, height, transform }
    }
  }

  expect(resize(400, 900)).toEqual({ left: 0, top: 0, scale: 1 })
  expect(resize(700, 1000)).toEqual({ left: 150, top: 50, scale: 1 })
  fireEvent(screen.getByTestId('form'), 'layout', {
    persist() {},
    nativeEvent: { layout: { x: 0, y: 0, width: 400, height: 900 } },
  })
  await act(async () => {
    DeviceEventEmitter.emit('keyboardWillShow', { duration: 0, endCoordinates: { screenY: 700, height: 300 } })
  })
  expect(screen.getByTestId('form')).toHaveStyle({ paddingBottom: 250 })

  expect(resize(300, 900)).toEqual({ left: 0, top: 112.5, scale: 0.75 })
  expect(getWindowSize()).toMatchObject({ width: 400, height: 900 })
  for (const text of ['app', 'popup'])
    expect(areaOf(text)).toEqual({ width: 400, height: 900, transform: [{ scale: 0.75 }] })

  act(() => fillWindow(true))
  expect(areaOf('app')).toBeUndefined()
  resize(900, 400)
  // It is still turned when the film has ended.
  act(() => fillWindow(false))
  expect(areaOf('app')).toBeUndefined()
  resize(400, 900)
  expect(areaOf('app')).toMatchObject({ width: 400, height: 900 })
})
