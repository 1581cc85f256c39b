// The sponsored challenges, which no navigator of the app shows, for the current user of the app in this browser.
import { type NavigationAction, NavigationContainer } from '@react-navigation/native'
import { createStackNavigator } from '@react-navigation/stack'
import { useEffect, useState } from 'react'
import { AppRegistry } from 'react-native'
import { Provider } from 'react-redux'
import { drawerOf } from '#/app/navigation/drawerOf'
import { stackRouter } from '#/app/navigation/routers'
import { screenNamed } from '#/app/navigation/routeScreens'
import { stackOf } from '#/app/navigation/stackOf'
import { store } from '#/app/store'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { navigationRef } from '#/core/navigationRef'
import type { RouteName } from '#/core/routes'
import { loadUserCourses, loadUserSettings } from '#/core/state/actions'
import { stateContainer } from '#/core/state/stateContainer'
import { StoreContext } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { setCurrentLocale } from '#/texts/texts'
import { AppFrame } from '#/ui/layout/AppFrame'

/**
 * Prepares the shared store before anything is drawn. Without an active user in the local database
 * it throws, `isReady` stays false and the frame stays empty.
 */
async function signIn() {
  const users = await new LocalDatabaseService(store.logger).getUsers()
  const user = users.find((each) => each.getActive())
  if (!user) throw new Error('Sign in to the app first')
  // The `language` parameter wins over the user's own locale. It is awaited so that the screens
  // first render with the chosen texts.
  await setCurrentLocale(new URLSearchParams(location.search).get('language') ?? user.getLocale())
  await store.setUser(user)
  // Both are dispatched once the store has its user. `signIn` doesn't wait for what they load, so
  // screens may render before the courses and settings are in the state.
  stateContainer.dispatch(loadUserCourses(user))
  stateContainer.dispatch(loadUserSettings(user))
  store.setNavigationObjectToStore(navigationRef)
}

/** What the cloud knows of a challenge, for the test to compare. */
const readChallenge = (id: string) => new FirebaseDatabaseService(store.user, store.logger).loadChallengeData(id)
// `readChallenge` builds its service on every call and so reads `store.user` at that moment, not
// when the page loads.
Object.assign(window, { readChallenge, goTo: navigationRef.navigate })

const Stack = createStackNavigator()
const Challenges = stackOf('SponsoredChallenges', 'card')
const Matches = drawerOf('DrawerDuzuDuver')
/**
 * A transparent modal with a transparent card leaves the screen below in sight.
 */
const popup = { presentation: 'transparentModal', cardStyle: { backgroundColor: 'transparent' } } as const

/** The matches haven't been on screen yet. */
function openMatches({ type, payload }: NavigationAction) {
  // The payload of an action is loosely typed; this cast fits NAVIGATE actions, and `name` and
  // `params` are used for no other type.
  const { name, params } = payload as { name: RouteName; params?: object }
  // Sends the action again as a nested one: navigate('X', { a: 1 }) becomes
  // navigate('DuzuDuverStack', { screen: 'X', params: { a: 1 }, initial: false }). The stack below
  // has that route, so the second call doesn't come back here for want of it. `initial: false`
  // keeps the drawer's own first screen instead of making X the initial one. Other unhandled
  // actions, such as going back, are dropped.
  if (type === 'NAVIGATE') navigationRef.navigate('DuzuDuverStack', { screen: name, params, initial: false } as never)
}

/**
 * Holds back the navigators until `signIn` is through, as their screens read the user from the
 * store. `navigationInChildEnabled` lets `navigate` reach screens inside navigators that are
 * already mounted; a screen of one not yet mounted ends up in `openMatches`.
 */
function ChallengesPage() {
  const [isReady, setIsReady] = useState(false)
  useEffect(() => {
    void signIn().then(() => setIsReady(true))
  }, [])
  return (
    <StoreContext value={store}>
      <Provider store={stateContainer}>
        <AppFrame>
          {isReady && (
            <NavigationContainer ref={navigationRef} navigationInChildEnabled onUnhandledAction={openMatches}>
              <Stack.Navigator
                UNSTABLE_router={stackRouter}
                screenOptions={{ headerShown: false, cardStyle: { flex: 1 } }}
              >
                <Stack.Screen name="ChallengesStack" component={Challenges} />
                <Stack.Screen name="DuzuDuverStack" component={Matches} />
                <Stack.Screen name="Webview" component={screenNamed('WebviewContainer')} />
                <Stack.Screen
                  name="NavigateablePopupCenter"
                  component={screenNamed('NavigateablePopupCenter')}
                  options={popup}
                />
              </Stack.Navigator>
            </NavigationContainer>
          )}
        </AppFrame>
      </Provider>
    </StoreContext>
  )
}

AppRegistry.registerComponent('page', () => ChallengesPage)
AppRegistry.runApplication('page', { rootTag: document.getElementById('root') })
