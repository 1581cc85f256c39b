import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Ionicon, type IoniconName } from '../pictures/Ionicon'
import { iconLabel } from '../pictures/iconLabel'
import { StyleConstants } from '../StyleConstants'
import { setTestID } from '../setTestID'
import { FixedText } from '../texts/FixedText'
import { Touchable } from './Touchable'

export interface LabelledButtonProps {
  text: string
  buttonPressed: () => void
  /** Another colour than the sponsor's. */
  colorPrimary?: string
  disabled?: boolean
  /** The button grows with its label, which otherwise takes two lines at most. */
  wraps?: boolean
  /** Read out by screen readers in place of a text that is only a symbol. */
  label?: string
  testID?: string
}

interface Props extends Omit<LabelledButtonProps, 'text' | 'colorPrimary'> {
  text?: string
  icon?: IoniconName
  color: string
  fontSize?: number
  ripple?: string
  frameStyle?: StyleProp<ViewStyle>
  faceStyle: (pressed: boolean) => StyleProp<ViewStyle>
}

/** What the three action buttons have in common. */
export function LabelledButton({
  text,
  label = text,
  icon,
  buttonPressed,
  disabled,
  testID = '',
  color,
  fontSize = StyleConstants.FONT_SIZES.BUTTON,
  wraps = false,
  ripple,
  frameStyle,
  faceStyle,
}: Props) {
  return (
    <View style={[buttonStyles.frame, frameStyle]}>
      <Touchable
        {...setTestID(testID)}
        aria-label={label || iconLabel(icon)}
        disabled={disabled}
        onPress={buttonPressed}
        ripple={ripple}
        style={({ pressed }) => [buttonStyles.face, faceStyle(pressed)]}
      >
        {icon && (
          <View style={text ? styles.icon : styles.onlyIcon}>
            <Ionicon name={icon} style={{ color, fontSize: 24 }} />
          </View>
        )}
        {icon && !!text && <View style={[styles.beside, { minWidth: wraps ? ICON_END : ICON_END - INSET }]} />}
        {!!text && (
          <FixedText
            numberOfLines={wraps ? undefined : 2}
            style={[styles.label, !wraps && styles.inset, { color, fontSize }, text === '...' && raised(fontSize)]}
          >
            {text}
          </FixedText>
        )}
        {icon && !!text && <View style={styles.beside} />}
      </Touchable>
    </View>
  )
}

const INSET = StyleConstants.PADDING_MEDIUM
/** Where a label beside an icon may begin. */
const ICON_END = 40
/** Dots stand at the foot of a line. This brings them to the middle of the button. */
const raised = (fontSize: number) => ({ transform: [{ translateY: -fontSize / 3 }] })

export const buttonStyles = StyleSheet.create({
  frame: { alignSelf: 'stretch', borderRadius: StyleConstants.BORDER_RADIUS_LARGE, overflow: 'hidden' },
  face: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  /** The thicker lower edge makes a button stand out until it is pressed. */
  edged: { height: 54, borderRadius: StyleConstants.BORDER_RADIUS_LARGE, borderWidth: 1, borderBottomWidth: 3 },
})

const styles = StyleSheet.create({
  label: { flexShrink: 1, textAlign: 'center', fontFamily: StyleConstants.FONT_FAMILIES_REDESIGN.BUTTON },
  inset: { paddingHorizontal: INSET },
  icon: {
    position: 'absolute',
    start: 8,
    top: 0,
    bottom: 0,
    width: 24,
    alignItems: 'center',
    justifyContent: 'center',
  },
  /** Equal room on both sides keeps a label in the middle; only a long one moves away from the icon. */
  beside: { flexGrow: 1, flexBasis: 0 },
  onlyIcon: { height: 50, flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
})
