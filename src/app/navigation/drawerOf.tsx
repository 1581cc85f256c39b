import { createDrawerNavigator, type DrawerContentComponentProps, useDrawerStatus } from '@react-navigation/drawer'
import { useEffect } from 'react'
import { View } from 'react-native'
import type { NavigatorName } from '#/core/routes'
import { onHardwareBack } from '#/platform/device'
import { useIsCurrentRoute } from '#/ui/useIsCurrentRoute'
import { routeScreens, type Screen, screenLayout, screenNamed } from './routeScreens'

const madeAnew = (Shown: Screen) => (props: object) => (useIsCurrentRoute() ? <Shown {...props} /> : null)

/** Phones close an open drawer by themselves, a browser doesn't. */
function CloseByBackKey({ navigation }: DrawerContentComponentProps) {
  const isOpen = useDrawerStatus() === 'open'
  useEffect(() => {
    if (!isOpen) return
    return onHardwareBack(() => {
      if (!navigation.isFocused()) return false
      navigation.closeDrawer()
      return true
    })
  }, [isOpen, navigation])
  return null
}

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
      drawerContent={(props) => (
        <>
          <CloseByBackKey {...props} />
          {screenLayout({ children: <CourseListDrawer {...props} /> })}
        </>
      )}
      screenOptions={{ headerShown: false }}
      screenLayout={screenLayout}
    >
      {routes.map((props) => (
        <Drawer.Screen key={props.name} {...props} />
      ))}
    </Drawer.Navigator>
  )
}
