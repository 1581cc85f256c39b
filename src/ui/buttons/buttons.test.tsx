import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { BackButton } from './BackButton'
import { ButtonPrimary } from './ButtonPrimary'

jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false }))
beforeEach(() => jest.useFakeTimers())

test('a disabled button takes no touches', () => {
  const pressed = jest.fn()
  const { rerender } = render(<ButtonPrimary text="Go" buttonPressed={pressed} colorPrimary="#64d950" disabled />)
  fireEvent.press(screen.getByText('Go'))
  expect(pressed).not.toHaveBeenCalled()
  rerender(<ButtonPrimary text="Go" buttonPressed={pressed} colorPrimary="#64d950" />)
  fireEvent.press(screen.getByText('Go'))
  expect(pressed).toHaveBeenCalledTimes(1)
})

test('the back button ignores the second tap of a double tap, even if going back has failed', () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const goBack = jest.fn(() => {
    throw new Error('nowhere to go')
  })
  render(<BackButton backFunction={goBack} />)
  const arrow = screen.getByRole('button')
  fireEvent.press(arrow)
  fireEvent.press(arrow)
  expect(goBack).toHaveBeenCalledTimes(1)
  act(() => jest.advanceTimersByTime(300))
  fireEvent.press(arrow)
  expect(goBack).toHaveBeenCalledTimes(2)
})
