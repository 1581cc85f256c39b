import { CommonActions, NavigationContainer } from '@react-navigation/native'
import { act, render, screen } from '@testing-library/react-native'
import { StyleSheet } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { navigateToMatchStack, navigationRef } from '#/core/navigationRef'
import { SponsorModel } from '#/core/records/SponsorModel'
import { routesOf } from '#/core/routes'
import { makeStore } from '#/core/testing/makeStore'
import { StoreContext } from '#/core/useStore'
import { setCurrentLocale } from '#/texts/texts'
import { getTabBarVisibility } from './AppTabs'
import { goBack as pressBack } from './backKey'
import { RootNavigator } from './RootNavigator'
import { reachRoute } from './reachRoute'

// Every route shows its name.
jest.mock('./screens', () => {
  const { Text } = require('react-native')
  const { routeTable } = require('#/core/routes')
  const Plain = ({ route }: { route?: { name: string } }) => <Text>{route?.name}</Text>
  const targets = Object.values<Record<string, string | { screen?: string }>>(routeTable).flatMap(Object.values)
  const names = targets.map((target) => (typeof target === 'string' ? target : target.screen))
  return { screens: {}, firstScreens: Object.fromEntries([...names, 'CourseListDrawer'].map((name) => [name, Plain])) }
})
jest.useFakeTimers()

const { store } = makeStore()
const sponsor = (hasDictionary: boolean, hasGlossary: boolean) =>
  Object.assign(SponsorModel.createDummySponsor(), {
    hasDictionary: () => hasDictionary,
    hasGlossary: () => hasGlossary,
  })

const settle = () => act(async () => jest.advanceTimersByTimeAsync(1000))
async function go(name: string, parameters?: object) {
  act(() => navigationRef.dispatch(CommonActions.navigate(name, parameters)))
  await settle()
}
async function goBack() {
  act(() => navigationRef.goBack())
  await settle()
}
const current = () => navigationRef.getCurrentRoute()?.name
const hasDictionary = () => screen.queryByLabelText('Dictionary') !== null

async function openApp() {
  jest.spyOn(console, 'warn').mockImplementation(() => {})
  render(
    <StoreContext value={store}>
      <NavigationContainer ref={navigationRef} navigationInChildEnabled onUnhandledAction={reachRoute}>
        <RootNavigator />
      </NavigationContainer>
    </StoreContext>,
  )
  await settle()
}

test('the main app returns to the start screen only by navigating there, never by going back', async () => {
  await openApp()
  expect(current()).toBe('AppStart')
  await go('MeSettings')
  expect(current()).toBe('AppStart')

  await go('Login')
  await go('MainAppStack')
  await goBack()
  expect(current()).toBe('CourseListDrawer')

  await go('StartStack', { screen: 'AppStart' })
  expect(current()).toBe('AppStart')
  expect(navigationRef.canGoBack()).toBe(false)
})

test('navigating to a route by its name puts the screens that lead to it below', async () => {
  await openApp()
  await go('MainAppStack')
  await go('MeSettings', { from: 'home' })
  expect(navigationRef.getCurrentRoute()).toMatchObject({ name: 'MeSettings', params: { from: 'home' } })
  await goBack()
  expect(current()).toBe('Profile')

  act(() => navigateToMatchStack(navigationRef, { matchID: 'm1', eventPairKey: '' }))
  await settle()
  expect(navigationRef.getCurrentRoute()).toMatchObject({ name: 'MatchV2', params: { matchID: 'm1' } })
  await goBack()
  expect(current()).toBe('DuzuDuverOverview')

  // A tab that was open before keeps its place, and a route that is there already isn't pushed again.
  await go('CourseList')
  await go('Profile')
  expect(current()).toBe('Profile')

  await go('NavigateablePopupCenter')
  expect(screen.getByText('Profile', { includeHiddenElements: true })).toBeTruthy()
  await goBack()
  expect(current()).toBe('Profile')

  await go('ChallengesStack')
  expect(current()).toBe('Profile')
})

test('going back never reopens a match that the user has left', async () => {
  await openApp()
  await go('MainAppStack')
  await go('ChallengeLeagueGames')
  act(() => navigateToMatchStack(navigationRef, { matchID: 'm1', eventPairKey: '' }))
  await settle()
  await go('ChallengeLeagueGames')
  await goBack()
  expect(current()).toBe('DuzuDuverOverview')

  act(() => navigateToMatchStack(navigationRef, { matchID: 'm2', eventPairKey: '' }))
  await settle()
  await go('DuzuDuverOverview')
  await goBack()
  expect(current()).toBe('CourseListDrawer')
})

test('the back key does nothing while a screen with its own way back is loading', async () => {
  await openApp()
  await go('MainAppStack')
  for (const [route, next] of [
    ['TrainingSuccess', 'TrainingSuccess'],
    ['MeSettings', 'Profile'],
  ]) {
    await go(route)
    act(() => void pressBack())
    await settle()
    expect(current()).toBe(next)
  }
})

test('the tabs follow sponsor, colour, unread events and language at once', async () => {
  await openApp()
  await go('MainAppStack')
  act(() => store.setSponsor(sponsor(true, false)))
  expect(hasDictionary()).toBe(true)
  act(() => {
    store.sponsor = sponsor(false, false)
    store.notifications = 12
  })
  expect(hasDictionary()).toBe(false)
  expect(screen.getByText('12')).toBeTruthy()
  act(() => {
    store.notifications = 100
  })
  expect(screen.getByText('99+')).toBeTruthy()
  act(() => {
    store.sponsor = sponsor(false, true)
    store.notifications = 0
    store.colorPrimary = '#123456'
  })
  expect(hasDictionary()).toBe(true)
  expect(screen.queryByText('0')).toBeNull()
  expect(screen.UNSAFE_getAllByProps({ activeTintColor: '#123456' }).length).toBeGreaterThan(0)
  await act(() => setCurrentLocale('de'))
  screen.getByLabelText('Wörterbuch')
  await act(() => setCurrentLocale('en'))
})

test.each([
  ['CourseOverview', true],
  ['SubtopicGlossary', true],
  ['Training', false],
  ['BadgesInformation', false],
  ['DuzuDuverOverview', true],
  ['MatchV2', false],
  ['NavigateablePopupCenterMatch', true],
  [undefined, true],
])('with %s on top, the tab bar is visible: %s', (inner, isVisible) => {
  expect(getTabBarVisibility({ key: 'tab', name: 'tab', params: { screen: inner } })).toBe(isVisible)
})

test('screens with a tab bar reserve its height exactly once, even when covered', async () => {
  await openApp()
  await go('MainAppStack')
  const roomBelow = (name: string) => {
    let sum = 0
    for (let view = screen.getAllByText(name, { includeHiddenElements: true })[0].parent; view; view = view.parent)
      if (typeof view.type === 'string') sum += Number(StyleSheet.flatten(view.props.style)?.marginBottom ?? 0)
    return sum
  }
  for (const name of ['CourseListDrawer', 'SubtopicGlossary', 'DuzuDuverOverview', 'TickerStack', 'Profile']) {
    await go(name)
    expect([name, roomBelow(name)]).toEqual([name, 49])
  }
  await go('Training')
  expect([roomBelow('Training'), roomBelow('SubtopicGlossary')]).toEqual([0, 49])
})

test('`MATCH_STACK_ROUTES` lists the routes of the live-match drawer', () => {
  expect(routesOf('DrawerDuzuDuver').map(([name]) => name)).toEqual(AppConfig.MATCH_STACK_ROUTES)
})
