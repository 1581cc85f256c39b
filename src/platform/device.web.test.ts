import { getCountry, getDeviceId, onComeToFront, onHardwareBack, setLayoutRightToLeft } from './device'
import { share, subscribeToLinks } from './links'
import { cancel } from './notifications'
import { noteOwn } from './ownWindow'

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

const goBack = async () => {
  const popped = new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
  history.back()
  await popped
}

test('whoever leaves and comes back doesn’t follow the same link again, and the way back still asks the app', async () => {
  history.replaceState(null, '', `${location.origin}//?userId=a`)
  const handler = jest.fn(() => true)
  const stop = onHardwareBack(handler)
  document.body.click()
  expect(await new Promise(subscribeToLinks)).toEqual({ userId: 'a' })
  await goBack()
  expect([location.search, handler.mock.calls.length]).toEqual(['', 1])

  history.replaceState(null, '')
  window.dispatchEvent(new Event('pageshow'))
  document.body.click()
  await goBack()
  expect(handler).toHaveBeenCalledTimes(2)
  stop()
})

test('one touch is enough for several ways back in a row: browsers pass over entries that are added without one', async () => {
  history.replaceState(null, '')
  const handler = jest.fn(() => true)
  const stop = onHardwareBack(handler)
  document.body.click()
  const add = jest.spyOn(history, 'pushState')
  for (let count = 0; count < 5; count++) await goBack()
  expect([handler.mock.calls.length, add.mock.calls.length]).toEqual([5, 0])
  stop()
})

test('a browser that stores nothing holds nobody up, and stays one device while its page is open', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  jest.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('', 'QuotaExceededError')
  })
  setLayoutRightToLeft(true)
  noteOwn('learner', { id: 1, account: '' })
  await cancel('reminder')
  expect(await getDeviceId()).toBe(await getDeviceId())
})

test.each([
  ['AbortError', 'dismissed'],
  ['InvalidStateError', 'copied'],
])('a text whose sharing ends with "%s" is %s', async (name, outcome) => {
  const refuse = () => Promise.reject(new DOMException('', name))
  Object.assign(navigator, { share: refuse, clipboard: { writeText: async () => {} } })
  expect(await share('Learn with me')).toEqual({ outcome })
})
