import { createDrawerNavigator } from '@react-navigation/drawer'
import { useIsFocused } from '@react-navigation/native'
import { View } from 'react-native'
import type { NavigatorName } from '#/core/routes'
import { routeScreens, type Screen, screenLayout, screenNamed } from './routeScreens'

const onlyInFocus = (Shown: Screen) => (props: object) => (useIsFocused() ? <Shown {...props} /> : null)

/** Makes the component that shows one drawer of the route table, with the list of courses in its side. */
export function drawerOf(name: NavigatorName) {
  const Drawer = createDrawerNavigator()
  const CourseListDrawer = screenNamed('CourseListDrawer', View)
  const routes = routeScreens(name).map(({ startsAfresh, component, ...props }) => ({
    ...props,
    component: startsAfresh ? onlyInFocus(component) : component,
  }))
  return () => (
    <Drawer.Navigator
      backBehavior="history"
      drawerContent={(props) => screenLayout({ children: <CourseListDrawer {...props} /> })}
      screenOptions={{ headerShown: false }}
      screenLayout={screenLayout}
    >
      {routes.map((props) => (
        <Drawer.Screen key={props.name} {...props} />
      ))}
    </Drawer.Navigator>
  )
}
