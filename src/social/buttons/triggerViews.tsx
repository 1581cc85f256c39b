import { Pressable, StyleSheet, View } from 'react-native'
import type { EventModel } from '#/core/records/EventModel'
import { useStore } from '#/core/useStore'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { usePress } from '#/ui/usePress'

/** What each button of an event is given. */
export interface TriggerProps {
  /** What the event tells the button; which fields there are depends on the kind. */
  value: Readonly<Record<string, unknown>>
  /** The event's text names the button, and it comes first. */
  isInside: boolean
  event: EventModel
}

export const textOf = (value: unknown): string => (value === undefined || value === null ? '' : String(value))

interface ButtonProps {
  text: string
  /** While its promise is under way, the button takes no further taps. What it throws is logged. */
  onPress?: () => unknown
  disabled?: boolean
}

/** Looks the same wherever it stands. */
export function TriggerButton({ text, onPress, disabled }: ButtonProps) {
  const [press, isBusy] = usePress(onPress)
  return (
    <View style={styles.buttonContainer}>
      <ButtonSecondary wraps text={text} buttonPressed={press} disabled={disabled || isBusy} />
    </View>
  )
}

/** A link where the event's text names it, else a button across the card. */
export function TriggerLink({ text, onPress, isInside, color }: ButtonProps & { isInside: boolean; color?: string }) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const [press, isBusy] = usePress(onPress)
  return (
    <Pressable
      role="button"
      disabled={isBusy}
      onPress={press}
      style={({ pressed }) => [
        isInside ? styles.link : [styles.wideButton, { backgroundColor: color ?? colorPrimary }],
        (pressed || isBusy) && styles.pressed,
      ]}
    >
      <FixedText style={isInside ? [styles.linkText, { color: colorPrimary }] : styles.wideButtonText}>
        {text}
      </FixedText>
    </Pressable>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_LARGE, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  buttonContainer: {
    marginHorizontal: PADDING_LARGE,
    marginBottom: PADDING_SMALL,
    alignItems: 'center',
    justifyContent: 'center',
  },
  link: { minHeight: 44, marginHorizontal: PADDING_LARGE, justifyContent: 'center' },
  linkText: { lineHeight: 20, fontFamily: FONT_FAMILIES.LARGE, fontSize: FONT_SIZES.LARGE },
  wideButton: {
    alignSelf: 'stretch',
    minHeight: 54,
    marginTop: 8,
    marginHorizontal: PADDING_LARGE,
    marginBottom: PADDING_SMALL,
    paddingHorizontal: PADDING_SMALL,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BORDER_RADIUS_LARGE,
  },
  wideButtonText: {
    textAlign: 'center',
    color: COLORS.WHITE,
    fontFamily: FONT_FAMILIES.LARGE,
    fontSize: FONT_SIZES.NORMAL,
  },
  pressed: { opacity: 0.6 },
})
