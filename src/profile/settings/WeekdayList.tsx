import { StyleSheet, View } from 'react-native'
import { DateHelper } from '#/core/DateHelper'
import type { Weekdays } from '#/notifications/ReminderService'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { PressRow } from './rows'

const FROM_MONDAY = [1, 2, 3, 4, 5, 6, 0]

interface Props {
  weekdays: Weekdays
  onChange: (weekdays: Weekdays) => void
  colorPrimary: string
}

/** Any days of the week, each with its box. */
export function WeekdayList({ weekdays, onChange, colorPrimary }: Props) {
  return (
    <View>
      {FROM_MONDAY.map((day) => (
        <PressRow
          key={day}
          label={DateHelper.getDayOfWeekName(day)}
          checked={weekdays[day]}
          end={
            <View style={styles.box}>
              {weekdays[day] && <Icon name="md-checkmark" size={22} color={colorPrimary} />}
            </View>
          }
          onPress={() => onChange(weekdays.map((isChosen, other) => isChosen !== (other === day)))}
        />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  box: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: StyleConstants.COLORS.LIGHT_GREY_3,
    borderRadius: 4,
  },
})
