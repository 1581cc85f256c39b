import { type ComponentProps, type ReactNode, type Ref, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Icon } from '#/ui/pictures/Icon'
import type { IconName } from '#/ui/pictures/icons'
import { StyleConstants } from '#/ui/StyleConstants'
import { TextInput } from '#/ui/texts/TextInput'

interface Props extends ComponentProps<typeof TextInput> {
  icon: IconName
  /** For what was chosen elsewhere. New mail addresses and passwords have no blanks; pasted ones often bring some. */
  keepsBlanks?: boolean
  /** Stands at the end of the field. */
  children?: ReactNode
  field?: Ref<TextInput>
}

export const withoutBlanks = (text: string): string => text.replace(/\s/g, '')

/** A text field of the account screens, with its icon. */
export function FormField({ icon, keepsBlanks, children, field, ...others }: Props) {
  const [isFocused, setFocused] = useState(false)
  return (
    <View style={[styles.box, isFocused && styles.focusedBox]}>
      <Icon name={icon} size={22} color={isFocused ? COLORS.DARK_GREY_2 : COLORS.LIGHT_GREY_3} style={styles.icon} />
      <TextInput
        ref={field}
        autoCorrect={false}
        autoCapitalize="none"
        {...others}
        clean={keepsBlanks ? undefined : withoutBlanks}
        onFocus={(event) => {
          setFocused(true)
          others.onFocus?.(event)
        }}
        onBlur={(event) => {
          setFocused(false)
          others.onBlur?.(event)
        }}
        containerStyle={styles.input}
      />
      {children}
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  box: {
    alignSelf: 'stretch',
    height: 66,
    flexDirection: 'row',
    alignItems: 'center',
    marginBottom: PADDING_SMALL,
    overflow: 'hidden',
    borderRadius: BORDER_RADIUS_LARGE,
    borderWidth: 1,
    borderColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.WHITE,
  },
  focusedBox: { borderColor: COLORS.LIGHT_GREY_3 },
  icon: { width: 22, marginStart: PADDING_MEDIUM, textAlign: 'center' },
  input: { flex: 1, width: 'auto', height: 64, marginBottom: 0, borderWidth: 0 },
})
