import { createNavigationContainerRef, NavigationContainer, type ParamListBase } from '@react-navigation/native'
import { createStackNavigator } from '@react-navigation/stack'
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'
import { StoreContext } from '#/core/useStore'
import { testStore } from '#/ui/testing/testStore'
import { NavigateablePopupCenter } from './NavigateablePopupCenter'
import { PopupInfo } from './PopupInfo'
import { PopupInfoBottom } from './PopupInfoBottom'
import { PopupInfoCenter } from './PopupInfoCenter'
import { PressShield } from './PressShield'

const mockHandlers: (() => boolean)[] = []
jest.mock('#/platform/device', () => ({
  isLayoutRightToLeft: () => false,
  onHardwareBack(handler: () => boolean) {
    mockHandlers.push(handler)
    return () => void mockHandlers.splice(mockHandlers.indexOf(handler), 1)
  },
}))
/** The latest handler is asked first. */
const pressBackKey = () => act(() => void [...mockHandlers].reverse().some((handler) => handler()))

let calls: unknown[]
const log =
  (name: string) =>
  (...values: unknown[]) =>
    void calls.push([name, ...values].join(' '))
const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms))

beforeEach(() => {
  jest.useFakeTimers()
  calls = []
})

test('a popup’s button runs its callbacks once, with the typed text, and then closes the popup', async () => {
  let finish = () => {}
  render(
    <PopupInfoCenter
      closePopUp={log('closed')}
      showFeedbackText
      placeholderFeedbackText="Say it"
      primaryButtonText="Send"
      primaryButtonBeforeClose={(text) => {
        log('before')(text)
        return new Promise<void>((resolve) => {
          finish = resolve
        })
      }}
      primaryButtonAfterClose={log('after')}
    />,
  )
  fireEvent.changeText(screen.getByLabelText('Say it'), 'too long')
  fireEvent.press(screen.getByText('Send'))
  fireEvent.press(screen.getByText('Send'))
  await wait(1000)
  expect(calls).toEqual(['before too long'])

  finish()
  await wait(399)
  fireEvent.press(screen.getByText('Send'))
  expect(calls).toEqual(['before too long', 'after too long'])
  await wait(1)
  expect(calls).toEqual(['before too long', 'after too long', 'closed'])
})

test('a popup stays open if its button is meant to keep it open, or fails', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  render(
    <PopupInfoCenter
      closePopUp={log('closed')}
      primaryButtonText="Keep"
      primaryButtonAfterClose={log('kept')}
      blockBackNavigationPrimary
      secondaryButtonText="Fail"
      secondaryButtonBeforeClose={() => Promise.reject(new Error('offline'))}
      secondaryButtonAfterClose={log('failed')}
    />,
  )
  fireEvent.press(screen.getByText('Keep'))
  await wait(1000)
  fireEvent.press(screen.getByText('Fail'))
  await wait(1000)
  expect(calls).toEqual(['kept '])
  expect(screen.queryByLabelText('Close')).toBeNull()
})

test('a tap beside a cancelable popup closes it, unless it is the second tap on what opened it', async () => {
  render(
    <PopupInfoCenter
      cancelable
      closePopUp={log('closed')}
      primaryButtonText="Go"
      primaryButtonAfterClose={log('go')}
    />,
  )
  fireEvent.press(screen.getByLabelText('Close'))
  await wait(400)
  expect(calls).toEqual([])
  fireEvent.press(screen.getByLabelText('Close'))
  await wait(400)
  expect(calls).toEqual(['closed'])
})

test('the bottom popup calls `xClose` after 600 ms, and its progress bar is full without an estimate', async () => {
  render(<PopupInfoBottom progressBar xClose={log('x')} closePopUp={log('closed')} />)
  expect(screen.getByRole('progressbar')).toHaveAccessibilityValue({ now: 100 })
  fireEvent.press(screen.getByLabelText('Close'))
  await wait(599)
  expect(calls).toEqual([])
  await wait(1)
  expect(calls).toEqual(['x'])
})

test('PopupInfo calls its button’s action, but doesn’t close by itself', async () => {
  render(<PopupInfo closePopUp={log('closed')} primaryButtonText="Go" primaryButtonAction={log('go')} />)
  fireEvent.press(screen.getByText('Go'))
  await wait(1000)
  expect(calls).toEqual(['go'])
})

test.each([
  ['PopupInfo', PopupInfo],
  ['PopupInfoCenter', PopupInfoCenter],
])('a %s that opens by itself ignores presses and the back key until it can have been noticed', async (_, Popup) => {
  const isShielded = () => !screen.UNSAFE_getByType(PressShield).props.isNoticed
  const common = { closePopUp: log('closed'), primaryButtonText: 'Go', primaryButtonAction: log('go') }
  render(<Popup opensByItself cancelable {...common} />)
  await wait(300)
  pressBackKey()
  await wait(50)
  expect([isShielded(), calls]).toEqual([true, []])
  await wait(500)
  pressBackKey()
  await wait(1000)
  expect([isShielded(), calls]).toEqual([false, ['closed']])
  screen.unmount()
  render(<Popup {...common} />)
  expect(isShielded()).toBe(false)
})

/** Opens a popup over a screen "Home". */
function openRoute(parameters: object) {
  const navigation = createNavigationContainerRef<ParamListBase>()
  const Stack = createStackNavigator<ParamListBase>()
  render(
    <StoreContext value={testStore()}>
      <NavigationContainer ref={navigation}>
        <Stack.Navigator screenOptions={{ animation: 'none' }}>
          <Stack.Screen name="Home">{() => null}</Stack.Screen>
          <Stack.Screen name="Popup" component={NavigateablePopupCenter as never} />
        </Stack.Navigator>
      </NavigationContainer>
    </StoreContext>,
  )
  act(() => navigation.navigate('Popup', parameters))
  return () => navigation.getRootState()?.routes.map(({ name }) => name)
}

test('the back key closes a popup that has waited for its turn only once it can have been noticed', async () => {
  const routes = openRoute({ primaryButtonText: 'Go', whenClosed: log('closed') })
  await wait(100)
  pressBackKey()
  expect([routes(), calls]).toEqual([['Home', 'Popup'], []])
  await wait(1000)
  pressBackKey()
  expect([routes(), calls]).toEqual([['Home'], ['closed']])
})

test('a closing popup removes only its own route', async () => {
  const navigation = createNavigationContainerRef<ParamListBase>()
  const Stack = createStackNavigator<ParamListBase>()
  const page = (name: string) => () => <Text>{name}</Text>
  const [Home, Course, Lesson] = ['Home', 'Course', 'Lesson'].map(page)
  render(
    <StoreContext value={testStore()}>
      <NavigationContainer ref={navigation}>
        <Stack.Navigator screenOptions={{ animation: 'none' }}>
          <Stack.Screen name="Home" component={Home} />
          <Stack.Screen name="Course" component={Course} />
          <Stack.Screen name="Lesson" component={Lesson} />
          <Stack.Screen name="Popup" component={NavigateablePopupCenter as never} />
        </Stack.Navigator>
      </NavigationContainer>
    </StoreContext>,
  )
  const routes = () => navigation.getRootState()?.routes.map(({ name }) => name)
  const open = (parameters: object) =>
    act(() => navigation.navigate('Popup', { primaryButtonText: 'Go', ...parameters }))

  act(() => navigation.navigate('Course'))
  open({})
  fireEvent.press(screen.getByText('Go'))
  await wait(500)
  expect(routes()).toEqual(['Home', 'Course'])

  open({ primaryButtonAfterClose: () => navigation.navigate('Popup', { primaryButtonText: 'Next' }) })
  fireEvent.press(screen.getByText('Go'))
  await wait(500)
  expect(routes()).toEqual(['Home', 'Course', 'Popup'])
  fireEvent.press(screen.getByText('Next'))
  await wait(500)
  expect(routes()).toEqual(['Home', 'Course'])

  open({ primaryButtonAfterClose: () => navigation.reset({ routes: [{ name: 'Home' }, { name: 'Lesson' }] }) })
  fireEvent.press(screen.getByText('Go'))
  await wait(500)
  expect(routes()).toEqual(['Home', 'Lesson'])
})
