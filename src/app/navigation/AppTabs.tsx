import { createBottomTabNavigator } from '@react-navigation/bottom-tabs'
import { PlatformPressable } from '@react-navigation/elements'
import { getFocusedRouteNameFromRoute, type NavigationState } from '@react-navigation/native'
import { type ComponentProps, useSyncExternalStore } from 'react'
import { Platform } from 'react-native'
import { routesOf } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { getSystemVersion } from '#/platform/device'
import { languageChanges, type TextKey, t } from '#/texts/texts'
import { AppIcon, type AppIconName } from '#/ui/pictures/AppIcon'
import { StyleConstants } from '#/ui/StyleConstants'
import { drawerOf } from './drawerOf'
import { routeScreens, screenLayout } from './routeScreens'
import { stackOf } from './stackOf'
import { useTabBarHeight } from './TabBarRoom'

const Tabs = createBottomTabNavigator()

const tabs = routeScreens('AppTabs', {
  CourseOverviewStackFunc: stackOf('CourseOverviewStackFunc', 'card', { Drawer: drawerOf('Drawer') }),
  DrawerDuzuDuver: drawerOf('DrawerDuzuDuver'),
  Me: stackOf('Me', 'card'),
})

/** The bar shows only icons; the names are for screen readers. */
const looks: Record<string, { glyph: AppIconName; name: TextKey }> = {
  CourseOverviewStack: { glyph: 'course-overview', name: 'TITLE__COURSE_LIST' },
  DictionaryStack: { glyph: 'dictionary', name: 'BUTTON_TITLE__DICTIONARY' },
  DuzuDuverStack: { glyph: 'badge', name: 'BUTTON_TITLE__DUZUDUVER' },
  TickerStack: { glyph: 'bell', name: 'TITLE__NOTIFICATIONS' },
  MeStack: { glyph: 'user', name: 'TITLE__PLAYER_PROFILE' },
}

/** "14.2.1" is 14.2; a version without a second part counts as none. */
const systemVersion = Number(/^\d+\.\d+/.exec(getSystemVersion())?.[0])
const isNewTablet = Platform.OS === 'ios' && Platform.isPad && systemVersion >= 10.4
const minWidth = isNewTablet ? 56 : 0

const routesWithoutTabBar = (['CourseOverviewStackFunc', 'DrawerDuzuDuver', 'Me'] as const).flatMap((tab) =>
  routesOf(tab)
    .filter(([, target]) => typeof target === 'object' && 'hidesTabBar' in target)
    .map(([name]): string => name),
)

export function getTabBarVisibility(route: Parameters<typeof getFocusedRouteNameFromRoute>[0]): boolean {
  const focused = getFocusedRouteNameFromRoute(route)
  return focused === undefined || !routesWithoutTabBar.includes(focused)
}

const isShown = ({ routes, index }: NavigationState, { key }: { key: string }) => routes[index].key === key

type Options = Extract<ComponentProps<typeof Tabs.Navigator>['screenOptions'], (...values: never[]) => unknown>

/** A browser's Tab key would go through everything in the tabs that aren't shown. Phones take them off the screen. */
const unseen = { contentVisibility: 'hidden' } as object

export function AppTabs() {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const notifications = useStore((store) => store.notifications)
  const height = useTabBarHeight()
  const hasDictionary = useStore(({ sponsor }) => sponsor.hasDictionary() || sponsor.hasGlossary())

  // Another device may change the language.
  useSyncExternalStore(languageChanges.subscribe, languageChanges.count)

  const badge = notifications > 99 ? '99+' : notifications
  const screenOptions: Options = ({ route, navigation }) => ({
    headerShown: false,
    sceneStyle: isShown(navigation.getState(), route) || Platform.OS !== 'web' ? undefined : unseen,
    tabBarShowLabel: false,
    tabBarAccessibilityLabel: t(looks[route.name].name),
    tabBarActiveTintColor: colorPrimary,
    tabBarInactiveTintColor: StyleConstants.COLORS.DARK_GREY_1,
    // `TabBarRoom` keeps the bar's place free, so that nothing jumps when a screen without it comes and goes.
    tabBarStyle: getTabBarVisibility(route) ? { position: 'absolute', height } : { display: 'none' },
    // Tabs have no addresses of their own, and open however long a finger rests on them.
    tabBarButton: (props) => <PlatformPressable {...props} onLongPress={undefined} href={undefined} />,
    tabBarIcon: ({ color }) => <AppIcon name={looks[route.name].glyph} style={{ fontSize: 25, minWidth, color }} />,
    // Android's large letters would leave a badge's circle.
    tabBarAllowFontScaling: false,
    tabBarBadge: route.name === 'TickerStack' && notifications > 0 ? badge : undefined,
    // Narrow letters: a badge is never wider than its icon.
    tabBarBadgeStyle: { fontFamily: StyleConstants.FONT_FAMILIES.COND, paddingHorizontal: 3 },
  })
  return (
    <Tabs.Navigator screenLayout={screenLayout} screenOptions={screenOptions}>
      {tabs
        .filter(({ name }) => name !== 'DictionaryStack' || hasDictionary)
        .map((props) => (
          <Tabs.Screen key={props.name} {...props} />
        ))}
    </Tabs.Navigator>
  )
}
