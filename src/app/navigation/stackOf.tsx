import { createStackNavigator, type StackNavigationOptions } from '@react-navigation/stack'
import { Platform } from 'react-native'
import type { NavigatorName } from '#/core/routes'
import { neverScrolls } from '#/ui/neverScrolls'
import { StyleConstants } from '#/ui/StyleConstants'
import { stackRouter } from './routers'
import { type Inner, routeScreens, screenLayout } from './routeScreens'

const isIOS = Platform.OS === 'ios'
// Without `flex`, a browser's cards grow with what they show, and its end can't be reached.
const card = { flex: 1, ...neverScrolls }
const covering = {
  headerShown: false,
  cardStyle: { ...card, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 },
}

const optionSets = {
  // A finger that comes from the edge would drag the main app off the login.
  plain: { headerShown: false, cardStyle: card, gestureEnabled: false },
  card: { ...covering, animation: isIOS ? 'slide_from_right' : 'fade_from_bottom' },
  modal: { ...covering, presentation: 'modal', animation: isIOS ? 'slide_from_bottom' : 'fade_from_bottom' },
  // The screens below stay visible; a closed popup is gone at once.
  popup: {
    headerShown: false,
    presentation: 'transparentModal',
    cardStyle: { ...card, backgroundColor: 'transparent' },
    cardStyleInterpolator: ({ current }) => ({ cardStyle: { opacity: current.progress } }),
    transitionSpec: {
      open: { animation: 'timing', config: { duration: 400 } },
      close: { animation: 'timing', config: { duration: 0 } },
    },
  },
} satisfies Record<string, StackNavigationOptions>

/** Makes the component that shows one stack of the route table. */
export function stackOf<Name extends NavigatorName>(
  name: Name,
  options: keyof typeof optionSets,
  ...inner: Inner<Name>
) {
  const Stack = createStackNavigator()
  return () => (
    <Stack.Navigator UNSTABLE_router={stackRouter} screenOptions={optionSets[options]} screenLayout={screenLayout}>
      {routeScreens(name, ...inner).map((props) => (
        <Stack.Screen key={props.name} {...props} />
      ))}
    </Stack.Navigator>
  )
}
