import type { CSSProperties } from 'react'
import { StyleSheet, View } from 'react-native'
import { timeAt } from '#/notifications/timeOfDay'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import type { TimeFieldProps } from './timeOfDay'

const upTo = (count: number) => Array.from({ length: count }, (_, number) => number)

/** A time of day. The browser's own field would show "PM" in some languages. */
export function TimeField({ value, onChange, label }: TimeFieldProps) {
  const [hours, minutes] = [value.getHours(), value.getMinutes()]
  return (
    // A time reads from left to right everywhere.
    <View role="group" aria-label={label} style={styles.field}>
      <div dir="ltr" style={time}>
        <select
          aria-label={`${label} 0-23`}
          value={hours}
          onChange={({ target }) => onChange(timeAt(Number(target.value), minutes))}
          style={{ ...part, textAlignLast: 'right' }}
        >
          {upTo(24).map((hour) => (
            <option key={hour}>{hour}</option>
          ))}
        </select>
        <Heading text=":" />
        <select
          aria-label={`${label} 0-59`}
          value={minutes}
          onChange={({ target }) => onChange(timeAt(hours, Number(target.value)))}
          style={part}
        >
          {upTo(60).map((minute) => (
            <option key={minute} value={minute}>
              {String(minute).padStart(2, '0')}
            </option>
          ))}
        </select>
      </div>
    </View>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN } = StyleConstants

const time: CSSProperties = { display: 'flex', alignItems: 'center', gap: 4 }
const part: CSSProperties = {
  minHeight: 44,
  padding: '0 8px',
  border: 0,
  appearance: 'none',
  textAlign: 'center',
  background: 'transparent',
  color: COLORS.DARK_GREY_3,
  fontFamily: FONT_FAMILIES_REDESIGN.HEADLINE_LARGE,
  fontSize: FONT_SIZES_REDESIGN.HEADLINE_LARGE,
}
const styles = StyleSheet.create({
  field: { minHeight: 62, alignItems: 'center', justifyContent: 'center', backgroundColor: COLORS.WHITE },
})
