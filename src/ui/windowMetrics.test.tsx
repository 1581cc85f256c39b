import { fireEvent, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'
import { AppFrame } from './layout/AppFrame'
import { afterMeasuring } from './windowMetrics'

jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false }))

const tell = (insets: object) =>
  fireEvent(screen.root, 'insetsChange', {
    nativeEvent: { insets, frame: { x: 0, y: 0, width: 400, height: 900 } },
  })

test('an app is loaded and measured once the system has told its bars, and makes room for them when the phone is turned', () => {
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
