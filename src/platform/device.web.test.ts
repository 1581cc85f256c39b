import { onComeToFront } from './device'

test('a window that is seen again and then has the keys has come back once', () => {
  const now = jest.spyOn(performance, 'now').mockReturnValue(0)
  const listener = jest.fn()
  const stop = onComeToFront(listener)
  const comeBack = () => {
    document.dispatchEvent(new Event('visibilitychange'))
    window.dispatchEvent(new Event('focus'))
  }
  comeBack()
  expect(listener).toHaveBeenCalledTimes(1)
  now.mockReturnValue(60_000)
  comeBack()
  expect(listener).toHaveBeenCalledTimes(2)
  stop()
  now.mockReturnValue(120_000)
  comeBack()
  expect(listener).toHaveBeenCalledTimes(2)
})
