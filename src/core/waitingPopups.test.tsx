import { NavigationContainer } from '@react-navigation/native'
import { createStackNavigator } from '@react-navigation/stack'
import { act, render } from '@testing-library/react-native'
import { getActiveRouteName, navigate, navigationRef } from './navigationRef'
import { handIn } from './services'
import { allAnswered, type Closable, popUp, setStarting, showNextSoon, withdraw } from './waitingPopups'

const [Popups, Below, Root] = [createStackNavigator(), createStackNavigator(), createStackNavigator()]
const None = () => null
const InnerPopup = () => (
  <Below.Navigator>
    {['CourseListDrawer', 'Profile', 'Training'].map((name) => (
      <Below.Screen key={name} name={name} component={None} />
    ))}
  </Below.Navigator>
)
const MainApp = () => (
  <Popups.Navigator>
    <Popups.Screen name="InnerPopup" component={InnerPopup} />
    <Popups.Screen name="NavigateablePopupCenter" component={None} />
  </Popups.Navigator>
)

beforeEach(async () => {
  jest.useFakeTimers()
  withdraw(() => true)
  render(
    <NavigationContainer ref={navigationRef} onStateChange={showNextSoon}>
      <Root.Navigator>
        <Root.Screen name="MainAppStack" component={MainApp} />
        <Root.Screen name="Webview" component={None} />
      </Root.Navigator>
    </NavigationContainer>,
  )
  await pass()
})
afterEach(() => jest.useRealTimers())

const pass = () => act(async () => void (await jest.advanceTimersByTimeAsync(600)))
type Kind = Parameters<typeof popUp>[0]['kind']
const add = (kind: Kind, key: string, others: Pick<Parameters<typeof popUp>[0], 'whenClosed' | 'isGoodTime'> = {}) =>
  popUp({ kind, key, route: 'NavigateablePopupCenter', parameters: { header: key }, ...others })
const shown = () => (navigationRef.getCurrentRoute()?.params as { header?: string })?.header
async function answer() {
  act(() => {
    const { whenClosed } = (navigationRef.getCurrentRoute()?.params ?? {}) as Closable
    whenClosed?.()
    navigationRef.goBack()
  })
  await pass()
}

test('popups open one at a time, each until it is answered: first mustAnswer, then invitations, then requests', async () => {
  const answered: string[] = []
  act(() => add('news', 'goal'))
  for (const [kind, key] of [
    ['request', 'Ben'],
    ['request', 'Cleo'],
    ['invitation', 'match'],
    ['mustAnswer', 'terms'],
    ['mustAnswer', 'privacy'],
  ] as const)
    act(() => add(kind, key, { whenClosed: () => answered.push(key) }))
  let isFree = false
  void allAnswered().then(() => {
    isFree = true
  })

  const seen = []
  while (shown()) {
    seen.push(`${shown()} ${isFree}`)
    if (shown() === 'terms') {
      // The back key, a link or a match leads away.
      act(() => navigationRef.goBack())
      await pass()
      expect(shown()).toBe('terms')
    }
    await answer()
  }
  expect(seen).toEqual(['goal false', 'terms false', 'privacy false', 'match true', 'Ben true', 'Cleo true'])
  expect(answered).toEqual(['terms', 'privacy', 'match', 'Ben', 'Cleo'])
})

test('no popup opens during a training or on a web page, and those that waited open on the home screen', async () => {
  act(() => navigate('Training' as never))
  act(() => add('request', 'Ben'))
  act(() => navigate('Webview' as never))
  act(() => add('request', 'Cleo'))
  await pass()
  expect(getActiveRouteName()).toBe('Webview')
  act(() => navigationRef.goBack())
  act(() => navigate('Profile' as never))
  await pass()
  expect(shown()).toBeUndefined()
  act(() => add('request', 'Dan'))
  expect(shown()).toBe('Dan')
  await answer()
  act(() => navigate('CourseListDrawer'))
  await pass()
  expect(shown()).toBe('Ben')
})

test('no popup overtakes one that must be answered, even while that one has to wait', async () => {
  act(() => navigate('Training' as never))
  act(() => add('mustAnswer', 'terms'))
  act(() => add('invitation', 'match', { isGoodTime: () => true }))
  await pass()
  expect(shown()).toBeUndefined()
  act(() => navigate('CourseListDrawer'))
  await pass()
  expect(shown()).toBe('terms')
  await answer()
  expect(shown()).toBe('match')
})

test('while the app starts, only popups that must be answered open, and the others are put in order', async () => {
  setStarting(true)
  act(() => add('request', 'Ben'))
  act(() => add('mustAnswer', 'terms'))
  expect(shown()).toBe('terms')
  await answer()
  expect(shown()).toBeUndefined()
  act(() => add('invitation', 'match'))
  setStarting(false)
  await pass()
  expect(shown()).toBe('match')
})

test('withdraw closes only the popup that it is meant for', async () => {
  act(() => add('invitation', 'one'))
  act(() => add('invitation', 'two'))
  act(() => withdraw(({ key }) => key === 'one'))
  expect(shown()).toBeUndefined()
  await pass()
  expect(shown()).toBe('two')
  act(() => withdraw(({ key }) => key === 'one'))
  expect(shown()).toBe('two')
})

test('a popup doesn’t open until its code is loaded, which is retried after a failure', async () => {
  const loadPopup = jest.fn(async () => {}).mockRejectedValueOnce(new Error('offline'))
  handIn({ loadPopup })
  act(() => add('request', 'Ben'))
  await pass()
  expect(getActiveRouteName()).toBe('CourseListDrawer')
  await act(async () => void (await jest.advanceTimersByTimeAsync(5000)))
  expect([shown(), loadPopup.mock.calls]).toEqual(['Ben', [['NavigateablePopupCenter'], ['NavigateablePopupCenter']]])
})
