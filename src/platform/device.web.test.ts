import { onComeToFront } from './device'

test('a window that is seen again and then has the keys has come back once', () => {
  const now = jest.spyOn(Date, 'now')
  const listener = jest.fn()
  const stop = onComeToFront(listener)
  const comeBack = () => {
    document.dispatchEvent(new Event('visibilitychange'))
    window.dispatchEvent(new Event('focus'))
  }
  comeBack()
  expect(listener).toHaveBeenCalledTimes(1)
  now.mockReturnValue(Date.now() + 60_000)
  comeBack()
  expect(listener).toHaveBeenCalledTimes(2)
  stop()
  now.mockReturnValue(Date.now() + 60_000)
  comeBack()
  expect(listener).toHaveBeenCalledTimes(2)
})
