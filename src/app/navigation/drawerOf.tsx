import { createDrawerNavigator, type DrawerContentComponentProps, useDrawerStatus } from '@react-navigation/drawer'
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { t } from '#/texts/texts'
import { COURSE_LIST_WIDTH } from '#/ui/courses/courseListWidth'
import { useDialog } from '#/ui/popups/useDialog'
import { useIsCurrentRoute } from '#/ui/useIsCurrentRoute'
import { drawerRouter } from './routers'
import { layoutAboveTabBar, routeScreens, type Screen, screenLayout, screenNamed } from './routeScreens'

const madeAnew = (Shown: Screen) => (props: object) => (useIsCurrentRoute() ? <Shown {...props} /> : null)

// A browser keeps a closed side ready beside the window, where keys would find it. It is hidden once it has slid out.
const open = { flex: 1 }
const closed = { ...open, visibility: 'hidden', transition: 'visibility 0.3s' }

/** The content of the drawer's side. While open, it has the keyboard's focus, and the back key closes it. */
function DrawerSide({ navigation, children }: DrawerContentComponentProps & { children: ReactNode }) {
  const isOpen = useDrawerStatus() === 'open'
  const dialog = useDialog(navigation.closeDrawer, isOpen)
  return (
    <View ref={dialog} aria-hidden={!isOpen} style={isOpen ? open : closed}>
      {children}
    </View>
  )
}

/** Makes the component that shows one drawer of the route table, with the list of courses in its side. */
export function drawerOf(name: 'Drawer' | 'DrawerDuzuDuver') {
  const Drawer = createDrawerNavigator()
  const CourseListDrawer = screenNamed('CourseListDrawer')
  // The other drawer lies in a route that keeps the tab bar's place free.
  const sideLayout = name === 'DrawerDuzuDuver' ? layoutAboveTabBar : screenLayout
  const routes = routeScreens(name).map(({ startsAfresh, component, ...route }) => ({
    ...route,
    component: startsAfresh ? madeAnew(component) : component,
  }))
  return () => (
    <Drawer.Navigator
      backBehavior="history"
      UNSTABLE_router={drawerRouter}
      drawerContent={(props) => (
        <DrawerSide {...props}>{sideLayout({ children: <CourseListDrawer {...props} /> })}</DrawerSide>
      )}
      screenOptions={{
        headerShown: false,
        drawerPosition: isLayoutRightToLeft() ? 'right' : 'left',
        drawerStyle: { width: COURSE_LIST_WIDTH },
        overlayAccessibilityLabel: t('BUTTON_BADGES__CLOSE'),
      }}
      screenLayout={screenLayout}
    >
      {routes.map((props) => (
        <Drawer.Screen key={props.name} {...props} />
      ))}
    </Drawer.Navigator>
  )
}
