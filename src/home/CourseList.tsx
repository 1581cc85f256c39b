import { View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { CourseListComponent } from './CourseListComponent'

/** The courses as a screen: to look at, or from the settings to switch and delete. */
export function CourseList({ navigation, route }: ScreenProps<'CourseList'>) {
  const { sponsor } = useStore()
  return (
    <View style={{ flex: 1 }}>
      <Header title={t('TITLE__COURSE_LIST')} sponsorLeft={sponsor} onClose={() => goBackFrom({ navigation, route })} />
      <CourseListComponent
        navigation={navigation}
        currentCourseChangeable={route.params?.currentCourseChangeable}
        showDeleteIcon
      />
    </View>
  )
}

/** The courses in the side of a drawer. */
export function CourseListDrawer({ navigation }: ScreenProps) {
  const close = () => navigation.dispatch({ type: 'CLOSE_DRAWER' })
  const isHomeDrawer = navigation.getState().routes[0]?.name === 'CourseListDrawer'
  return (
    <View style={{ flex: 1 }}>
      <Header drawerTitle={t('TITLE__COURSE_LIST')} onClose={close} />
      <CourseListComponent
        navigation={navigation}
        currentCourseChangeable
        courseClicked={close}
        addCoursePath={isHomeDrawer ? 'AddCourse' : 'AddCourseDuzuDuver'}
      />
    </View>
  )
}
