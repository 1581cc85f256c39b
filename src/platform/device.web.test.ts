import { getCountry, getDeviceId, onComeToFront, onHardwareBack, setLayoutRightToLeft } from './device'
import { share, subscribeToLinks } from './links'
import { cancel } from './notifications'
import { storeWindowValue } from './ownWindow'

test('onComeToFront calls its listener once if the window becomes visible and then focused', () => {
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
])('getCountry for the browser language "%s" returns "%s"', (language, country) => {
  jest.spyOn(navigator, 'language', 'get').mockReturnValue(language)
  expect(getCountry()).toBe(country)
})

const nextEntry = () => new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
const goBack = async () => {
  history.back()
  await nextEntry()
}

test('a start link is read once, and every step back in the browser calls the handler', async () => {
  history.replaceState(null, '', `${location.origin}//?userId=a`)
  const handler = jest.fn(() => true)
  const stop = onHardwareBack(handler)
  document.body.click()
  expect(await new Promise(subscribeToLinks)).toEqual({ userId: 'a' })
  const add = jest.spyOn(history, 'pushState')
  for (const count of [1, 2, 3]) {
    await goBack()
    expect([location.search, handler.mock.calls.length]).toEqual(['', count])
    await nextEntry()
  }
  // Browsers pass over entries that are added without a touch.
  expect(add).not.toHaveBeenCalled()

  const leave = jest.spyOn(history, 'back')
  handler.mockReturnValue(false)
  await goBack()
  await new Promise((resolve) => setTimeout(resolve))
  expect(leave).toHaveBeenCalledTimes(2)
  stop()
})

test('a browser that can’t store anything causes no errors, and keeps its device id until the page closes', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  jest.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('', 'QuotaExceededError')
  })
  setLayoutRightToLeft(true)
  storeWindowValue('learner', { id: 1, account: '' })
  await cancel('reminder')
  expect(await getDeviceId()).toBe(await getDeviceId())
})

test.each([
  ['AbortError', 'dismissed'],
  ['InvalidStateError', 'copied'],
])('after the browser’s "%s", share returns the outcome "%s"', async (name, outcome) => {
  const refuse = () => Promise.reject(new DOMException('', name))
  Object.assign(navigator, { share: refuse, clipboard: { writeText: async () => {} } })
  expect(await share('Learn with me')).toEqual({ outcome })
})
