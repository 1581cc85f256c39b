import { createBottomTabNavigator } from '@react-navigation/bottom-tabs'
import { PlatformPressable } from '@react-navigation/elements'
import { getFocusedRouteNameFromRoute, useNavigationState } from '@react-navigation/native'
import type { ComponentProps } from 'react'
import { Platform } from 'react-native'
import { getSystemVersion } from '#/platform/device'
import { type TextKey, t } from '#/texts/texts'
import { AppIcon, type AppIconName } from '#/ui/pictures/AppIcon'
import { StyleConstants } from '#/ui/StyleConstants'
import { store } from '../store'
import { drawerOf } from './drawerOf'
import { routeScreens, screenLayout } from './routeScreens'
import { routesWithoutTabBar } from './routeTable'
import { stackOf } from './stackOf'

const Tabs = createBottomTabNavigator()

const tabs = routeScreens('AppTabs', {
  CourseOverviewStackFunc: stackOf('CourseOverviewStackFunc', 'card', { Drawer: drawerOf('Drawer') }),
  DrawerDuzuDuver: drawerOf('DrawerDuzuDuver'),
  Me: stackOf('Me', 'card'),
})

/** The bar shows no words; the names are for those who have it read out. */
const looks: Record<string, { glyph: AppIconName; name: TextKey }> = {
  CourseOverviewStack: { glyph: 'course-overview', name: 'BUTTON_TITLE__YOUR_COURSES' },
  DictionaryStack: { glyph: 'dictionary', name: 'TABS_TITLE__DICTIONARY' },
  DuzuDuverStack: { glyph: 'badge', name: 'BUTTON_TITLE__DUZUDUVER' },
  TickerStack: { glyph: 'bell', name: 'SUBTITLE_TICKER__TIMELINE' },
  MeStack: { glyph: 'user', name: 'TABS_TITLE__ME' },
}

/** "14.2.1" is 14.2; a version without a second part counts as none. */
const systemVersion = Number(/^\d+\.\d+/.exec(getSystemVersion())?.[0])
const isNewTablet = Platform.OS === 'ios' && Platform.isPad && systemVersion >= 10.4
const minWidth = isNewTablet ? 56 : 0

export function getTabBarVisibility(route: Parameters<typeof getFocusedRouteNameFromRoute>[0]): boolean {
  const focused = getFocusedRouteNameFromRoute(route)
  return focused === undefined || !routesWithoutTabBar.includes(focused)
}

function isOffered(tab: string) {
  if (tab !== 'DictionaryStack' || !store.sponsor) return true
  return store.sponsor.hasDictionary() || store.sponsor.hasGlossary()
}

type Options = Extract<ComponentProps<typeof Tabs.Navigator>['screenOptions'], (...values: never[]) => unknown>

const screenOptions: Options = ({ route }) => {
  const { glyph, name } = looks[route.name]
  return {
    headerShown: false,
    tabBarShowLabel: false,
    tabBarAccessibilityLabel: t(name),
    tabBarActiveTintColor: store.colorPrimary,
    tabBarInactiveTintColor: StyleConstants.COLORS.DARK_GREY_1,
    tabBarStyle: getTabBarVisibility(route) ? undefined : { display: 'none' },
    // Tabs have no addresses of their own.
    tabBarButton: (props) => <PlatformPressable {...props} href={undefined} />,
    tabBarIcon: ({ color }) => <AppIcon name={glyph} style={{ fontSize: 25, minWidth, color }} />,
    tabBarBadge: route.name === 'TickerStack' && store.notifications > 0 ? store.notifications : undefined,
  }
}

export function AppTabs() {
  // Sponsor, colour and badge come from the store, which tells nobody: every navigation draws the tabs again.
  useNavigationState((state) => state)
  return (
    <Tabs.Navigator screenLayout={screenLayout} screenOptions={screenOptions}>
      {tabs
        .filter(({ name }) => isOffered(name))
        .map((props) => (
          <Tabs.Screen key={props.name} {...props} />
        ))}
    </Tabs.Navigator>
  )
}
