import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { StyledSwitchToggle } from '#/ui/buttons/StyledSwitchToggle'
import { HAS_RIPPLE, Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import type { IconName } from '#/ui/pictures/icons'
import { StyleConstants } from '#/ui/StyleConstants'
import { setTestID } from '#/ui/setTestID'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'

export function SettingsSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View>
      <HeadingSmall text={title} style={styles.heading} />
      {children}
    </View>
  )
}

interface SwitchRowProps {
  label: string
  isOn: boolean
  /** Where a tap has just moved it, while the new value is being stored. */
  movedTo?: boolean
  onChange: (value: boolean) => void
  /** Shows "off" and answers no touch. */
  disabled?: boolean
  testID?: string
}

export function SwitchRow({ label, isOn, movedTo = isOn, onChange, disabled = false, testID }: SwitchRowProps) {
  const knobOn = movedTo && !disabled
  return (
    <View style={styles.row}>
      <RegularText text={label} style={[styles.label, styles.besideSwitch, disabled && styles.disabled]} />
      <StyledSwitchToggle
        label={label}
        switchOn={isOn && !disabled}
        knobOn={knobOn}
        onPress={() => !disabled && onChange(!knobOn)}
        testID={testID}
      />
    </View>
  )
}

interface PressRowProps {
  label: string
  onPress: () => void
  icon?: IconName
  /** For a row that is one of several to choose from. */
  selected?: boolean
  /** For a row that is chosen independently of the others. */
  checked?: boolean
  /** In place of the icon. With neither, an arrow shows that the row leads somewhere. */
  end?: ReactNode
  testID?: string
}

export function PressRow({ label, onPress, icon, selected, checked, end, testID = '' }: PressRowProps) {
  return (
    <Touchable
      {...setTestID(testID)}
      {...(selected !== undefined && { role: 'radio', 'aria-checked': selected })}
      {...(checked !== undefined && { role: 'checkbox', 'aria-checked': checked })}
      ripple={COLORS.LIGHT_GREY_2}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && !HAS_RIPPLE && styles.pressed]}
    >
      <RegularText text={label} style={styles.label} />
      {end === undefined ? <Icon name={icon ?? 'ios-arrow-forward'} size={22} color={COLORS.DARK_GREY_1} /> : end}
    </Touchable>
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  heading: { marginTop: PADDING_MEDIUM, marginHorizontal: HORIZONTAL_PADDING, color: COLORS.DARK_GREY_3 },
  row: {
    alignSelf: 'stretch',
    minHeight: 62,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingVertical: PADDING_SMALL,
    borderBottomWidth: 1,
    borderBottomColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.WHITE,
  },
  pressed: { backgroundColor: COLORS.LIGHT_GREY_2 },
  label: { flex: 1, color: COLORS.DARK_GREY_3 },
  // The switch has its place at the row's end.
  besideSwitch: { marginEnd: 52 + PADDING_SMALL },
  disabled: { color: COLORS.LIGHT_GREY_3 },
})
