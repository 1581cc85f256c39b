import { StyleSheet, View } from 'react-native'
import { ButtonFlat } from '../buttons/ButtonFlat'
import { ButtonPrimary } from '../buttons/ButtonPrimary'
import { ButtonSecondary } from '../buttons/ButtonSecondary'
import { StyleConstants } from '../StyleConstants'
import { FixedText } from '../texts/FixedText'
import type { ButtonKind, Slot } from './popupButtons'

interface Props {
  slot: Slot
  /** Without it there is no button. */
  text?: string
  kind?: ButtonKind
  color: string
  onPress: (slot: Slot) => void
  disabled: boolean
  /** A count over the button's corner. */
  bubble?: { count: number | string; background: string; border: string; text: string }
}

const kinds = { flat: ButtonFlat, secondary: ButtonSecondary, primary: ButtonPrimary }

export function PopupButton({ slot, text, kind, color, onPress, disabled, bubble }: Props) {
  if (!text) return null
  const Button = kinds[kind || 'primary'] ?? ButtonPrimary
  return (
    <View style={styles.place}>
      <Button
        text={text}
        colorPrimary={color}
        buttonPressed={() => onPress(slot)}
        disabled={disabled}
        testID={`Popup${slot[0].toUpperCase()}${slot.slice(1)}`}
      />
      {!!bubble?.count && (
        <View style={[styles.bubble, { backgroundColor: bubble.background, borderColor: bubble.border }]}>
          <FixedText style={[styles.count, { color: bubble.text }]}>{bubble.count}</FixedText>
        </View>
      )}
    </View>
  )
}

const { FONT_FAMILIES, FONT_SIZES_REDESIGN, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  place: { alignSelf: 'stretch', marginTop: PADDING_SMALL },
  bubble: {
    position: 'absolute',
    top: -PADDING_SMALL,
    end: -PADDING_SMALL,
    minWidth: 28,
    height: 28,
    paddingHorizontal: 4,
    borderWidth: 2,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  count: { fontFamily: FONT_FAMILIES.LARGE, fontSize: FONT_SIZES_REDESIGN.SMALL },
})
