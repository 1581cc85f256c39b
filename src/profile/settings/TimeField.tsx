import DateTimePicker, { DateTimePickerAndroid } from '@react-native-community/datetimepicker'
import { useState } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { timeAt } from '#/notifications/timeOfDay'
import { t } from '#/texts/texts'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { Touchable } from '#/ui/buttons/Touchable'
import { Modal } from '#/ui/layout/Modal'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { showTime, type TimeFieldProps } from './timeOfDay'

/** A time of day. A touch opens the system's picker. */
export function TimeField({ value, onChange, label }: TimeFieldProps) {
  const [picked, setPicked] = useState<Date>()
  const take = (time: Date) => onChange(timeAt(time.getHours(), time.getMinutes()))

  function open() {
    if (Platform.OS === 'ios') return setPicked(value)
    DateTimePickerAndroid.open({ mode: 'time', is24Hour: true, value, onValueChange: (_, time) => take(time) })
  }
  function close(isConfirmed: boolean) {
    if (isConfirmed && picked) take(picked)
    setPicked(undefined)
  }

  return (
    <>
      <Touchable aria-label={`${label} ${showTime(value)}`} onPress={open} style={styles.field}>
        <Heading center text={showTime(value)} />
      </Touchable>
      {picked && (
        <Modal transparent animationType="fade" onRequestClose={() => close(false)}>
          <View style={styles.veil}>
            <View style={styles.card}>
              <HeadingSmall center text={t('TIMEPICKER_SETTINGS__TITLE_PICK_TIME')} />
              <DateTimePicker
                mode="time"
                display="spinner"
                locale="en-GB"
                value={picked}
                onValueChange={(_, time) => setPicked(time)}
              />
              <View style={styles.buttons}>
                <ButtonFlat text={t('GLOBAL__CANCEL')} buttonPressed={() => close(false)} />
                <ButtonFlat text={t('BUTTON__SAVE')} buttonPressed={() => close(true)} />
              </View>
            </View>
          </View>
        </Modal>
      )}
    </>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  field: { minHeight: 62, justifyContent: 'center', backgroundColor: COLORS.WHITE },
  veil: { flex: 1, justifyContent: 'flex-end', backgroundColor: 'rgba(0,0,0,0.6)' },
  card: {
    padding: PADDING_MEDIUM,
    paddingBottom: PADDING_MEDIUM + ScreenMetrics.paddingBottomHeight,
    borderTopStartRadius: BORDER_RADIUS_LARGE,
    borderTopEndRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.WHITE,
  },
  buttons: { flexDirection: 'row', justifyContent: 'space-between' },
})
