import { getCountry, onComeToFront } from './device'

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
