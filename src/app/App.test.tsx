import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { navigate } from '#/core/navigationRef'
import { firstLook } from '#/onboarding/firstLook'
import { alert } from '#/platform/alerts'
import { reportError } from '#/platform/crashReports'
import { restartApp } from '#/platform/device'
import { setItem } from '#/platform/keyValueStore'
import { t } from '#/texts/texts'
import { App } from './App'

jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
jest.mock('#/platform/crashReports', () => ({ reportError: jest.fn() }))
jest.mock('#/platform/device', () => ({ ...jest.requireActual('#/platform/device'), restartApp: jest.fn() }))
jest.mock('#/core/navigationRef', () => ({ navigate: jest.fn() }))
const mockScreens = jest.fn()
jest.mock('./AppNavigation', () => ({ AppNavigation: () => mockScreens() }))
jest.useFakeTimers()

const settle = (ms = 100) => act(async () => jest.advanceTimersByTimeAsync(ms))

test('a failure in any screen is reported once, and the app offers to start again', async () => {
  await setItem('welcomeScreenShown', 'true')
  jest.spyOn(console, 'error').mockImplementation(() => {})
  const failure = new Error('A screen could not be drawn')
  mockScreens.mockImplementation(() => {
    throw failure
  })
  render(<App />)
  await settle()
  await settle()
  expect(jest.mocked(reportError).mock.calls).toEqual([[failure]])
  const [, message, buttons] = jest.mocked(alert).mock.lastCall ?? []
  expect(message).toContain(AppConfig.PUBLISHER_MAIL_INFO)
  expect(buttons).toHaveLength(1)
  buttons?.[0].onPress?.()
  await settle()
  expect(restartApp).toHaveBeenCalled()
})

test('the first start greets for five seconds, the next one doesn’t', async () => {
  await setItem('welcomeScreenShown', '')
  mockScreens.mockReturnValue(<Text>The start screen</Text>)
  render(<App />)
  await settle()
  const isOver = jest.fn()
  void firstLook.greeted().then(isOver)
  await settle(4800)
  screen.getByText(t('TITLE__WELCOME_SCREEN'))
  expect(isOver).not.toHaveBeenCalled()
  await settle(200)
  expect(isOver).toHaveBeenCalled()
  screen.getByText("I'm new here")
  expect(await firstLook.greets()).toBe(false)
})

test('the introduction stays until the start screen is ready, which then opens only what was pressed', async () => {
  await setItem('welcomeScreenShown', 'true')
  await firstLook.remember(true)
  mockScreens.mockReturnValue(<Text>The start screen</Text>)
  render(<App />)
  await settle()
  await act(async () => firstLook.end())
  expect(screen.queryByText("I've been here before")).toBeNull()
  expect(navigate).not.toHaveBeenCalled()

  render(<App />)
  await settle()
  fireEvent.press(screen.getByText("I've been here before"))
  expect(navigate).not.toHaveBeenCalled()
  await act(async () => firstLook.end())
  expect(screen.queryByText("I've been here before")).toBeNull()
  expect(navigate).toHaveBeenCalledWith('Login')
  expect(await firstLook.isWanted()).toBe(false)
})
