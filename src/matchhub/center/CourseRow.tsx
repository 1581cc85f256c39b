import { ScrollView, StyleSheet, View } from 'react-native'
import { isSameCourse } from '#/core/isSameCourse'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { t } from '#/texts/texts'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import type { CenterContent } from './loadCenter'
import { TickerUserLanguageBox } from './TickerUserLanguageBox'

interface Props extends Pick<CenterContent, 'catalogue' | 'courses'> {
  chosen: UserLanguageModel
  onChoose: (course: UserLanguageModel) => void
}

/** The courses in which a match can be played. */
export function CourseRow({ catalogue, courses, chosen, onChoose }: Props) {
  return (
    <View>
      {HAS_TITLE && <HeadingSmall text={t('TITLE_MATCHCENTER__CHOOSE_COURSE')} style={styles.title} />}
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.courses}>
        {courses.map((course, index) => (
          <TickerUserLanguageBox
            key={course.getLanguage() + course.getTitle()}
            matchCenter
            language={course}
            number={index}
            isMarked={course === chosen}
            image={catalogue.find((offered) => isSameCourse(course, offered))?.getImage()}
            onPress={(number) => onChoose(courses[number])}
          />
        ))}
      </ScrollView>
    </View>
  )
}

const { PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const HAS_TITLE = 100 * ScreenMetrics.SafeAreaWithHeader.vh > 480

const styles = StyleSheet.create({
  title: { marginTop: PADDING_MEDIUM, marginHorizontal: PADDING_MEDIUM },
  courses: { gap: PADDING_MEDIUM, padding: PADDING_MEDIUM, paddingBottom: PADDING_SMALL },
})
