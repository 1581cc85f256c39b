import { createDrawerNavigator } from '@react-navigation/drawer'
import { View } from 'react-native'
import type { NavigatorName } from '#/core/routes'
import { useIsCurrentRoute } from '#/ui/useIsCurrentRoute'
import { routeScreens, type Screen, screenLayout, screenNamed } from './routeScreens'

const madeAnew = (Shown: Screen) => (props: object) => (useIsCurrentRoute() ? <Shown {...props} /> : null)

/** Makes the component that shows one drawer of the route table, with the list of courses in its side. */
export function drawerOf(name: NavigatorName) {
  const Drawer = createDrawerNavigator()
  const CourseListDrawer = screenNamed('CourseListDrawer', View)
  const routes = routeScreens(name).map(({ startsAfresh, component, name }) => ({
    name,
    component: startsAfresh ? madeAnew(component) : component,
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
