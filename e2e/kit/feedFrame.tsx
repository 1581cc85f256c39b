import { NavigationContainer } from '@react-navigation/native'
import { createStackNavigator } from '@react-navigation/stack'
import { type ComponentType, useState } from 'react'
import { AppRegistry, Text, View } from 'react-native'
import { Provider } from 'react-redux'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { SponsorModel } from '#/core/records/SponsorModel'
import { UserModel } from '#/core/records/UserModel'
import { stateContainer } from '#/core/state/stateContainer'
import { StoreContext } from '#/core/useStore'
import { setCurrentLocale } from '#/texts/texts'
import { AppFrame } from '#/ui/layout/AppFrame'
import { color, logger, noop } from './samples'

/** A learner without an account or a connection, who plays every day with the user "ben". */
export const user = UserModel.createFromObject({ ID: 1, FirebaseId: '', Name: 'Anna', Mail: '', Password: null })
const store = {
  ...{ user, logger, stateContainer, colorPrimary: color, isConnected: false },
  sponsor: SponsorModel.createDummySponsor(),
  streaks: { ben: { daysPlayed: 3, lastTimePlayedDate: Date.now(), opponentName: 'Ben' } },
  downloader: { downloadTrikot: async () => Promise.reject(new Error('offline')) },
  subscribe: () => noop,
} as unknown as ApplicationStore

const Stack = createStackNavigator()

function Frame({ screen }: { screen: ComponentType }) {
  const [opened, setOpened] = useState('')
  return (
    <AppFrame>
      <Provider store={stateContainer}>
        <StoreContext value={store}>
          <View style={{ flex: 1 }}>
            <Text aria-label="opened">{opened}</Text>
            <NavigationContainer
              documentTitle={{ enabled: false }}
              onUnhandledAction={({ payload }) => setOpened(JSON.stringify(payload))}
            >
              <Stack.Navigator screenOptions={{ headerShown: false }}>
                <Stack.Screen name="DuzuDuverOverview" component={screen} />
              </Stack.Navigator>
            </NavigationContainer>
          </View>
        </StoreContext>
      </Provider>
    </AppFrame>
  )
}

/** Makes it the whole page. What it would open is told at the top. */
export function showInApp(screen: ComponentType, language = 'en') {
  if (language === 'ar') document.documentElement.dir = 'rtl'
  AppRegistry.registerComponent('page', () => () => <Frame screen={screen} />)
  void setCurrentLocale(language).then(() =>
    AppRegistry.runApplication('page', { rootTag: document.getElementById('root') }),
  )
}
