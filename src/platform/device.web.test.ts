import { getCountry, onComeToFront, onHardwareBack } from './device'
import { subscribeToLinks } from './links'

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

test.each([
  ['pt-BR', 'BR'],
  ['zh-Hant-TW', 'TW'],
  ['es-419', null],
  ['C', null],
])('who speaks "%s" is in the country "%s"', (language, country) => {
  jest.spyOn(navigator, 'language', 'get').mockReturnValue(language)
  expect(getCountry()).toBe(country)
})

test('whoever leaves and comes back doesn’t follow the same link again, and the way back still asks the app', async () => {
  history.replaceState(null, '', `${location.origin}//?userId=a`)
  const handler = jest.fn(() => true)
  const stop = onHardwareBack(handler)
  expect(await new Promise(subscribeToLinks)).toEqual({ userId: 'a' })
  const goBack = async () => {
    const popped = new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
    history.back()
    await popped
  }
  await goBack()
  stop()
  await goBack()
  expect([location.search, history.state, handler.mock.calls.length]).toEqual(['', null, 1])

  const stopAgain = onHardwareBack(handler)
  history.replaceState(null, '')
  window.dispatchEvent(new Event('pageshow'))
  expect(history.state).toBe('app')
  stopAgain()
})
