import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { t } from '#/texts/texts'
import { HAS_RIPPLE, Touchable } from '../buttons/Touchable'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { setTestID } from '../setTestID'
import { FixedText } from '../texts/FixedText'
import { usePrimaryColor } from '../usePrimaryColor'
import { type PictureLook, PopupCard, type PopupContent } from './PopupCard'
import type { Slot } from './popupButtons'
import { usePopupMotion } from './usePopupMotion'

interface Props extends PopupContent {
  /** Called when the card has left after a tap beside it. */
  closePopUp?: () => void
  /** Shows the x button, and is called when the card has left after it. */
  xClose?: () => void
  /** A tap beside the card closes it: give `closePopUp` too. */
  cancelable?: boolean
  showFeedbackText?: boolean
  primaryButtonText: string
  /** Gets the typed text, if there is any. */
  primaryButtonAction: (typedText?: string) => void
  secondaryButtonText?: string
  secondaryButtonAction?: () => void
  tertiaryButtonText?: string
  tertiaryButtonAction?: () => void
  fourthButtonText?: string
  fourthButtonAction?: () => void
  /** How many buttons, counted from the first, take the primary colour. */
  primaryColoredButton?: number
}

/** The popup card that a screen keeps inside itself. A button only calls its action: the screen removes the card. */
export function PopupInfo(props: Props) {
  const { closePopUp, xClose, fourthButtonText, primaryColoredButton = 0 } = props
  const colorPrimary = usePrimaryColor()
  const [typedText, setTypedText] = useState('')
  const motion = usePopupMotion('bounceInDown', undefined, props.opensByItself)
  const leave = (whenGone?: () => void) => motion.leave({ effect: 'slideOutUp' }, () => whenGone?.())

  const isColored: Record<Slot, boolean> = {
    primary: !fourthButtonText,
    secondary: primaryColoredButton > 1,
    tertiary: primaryColoredButton > 2,
    fourth: true,
  }
  const press = (slot: Slot) => {
    if (motion.isLeaving()) return
    if (slot !== 'primary') props[`${slot}ButtonAction`]?.()
    else if (typedText) props.primaryButtonAction(typedText)
    else props.primaryButtonAction()
  }
  const button = (slot: Slot) => {
    const text = props[`${slot}ButtonText`]
    if (!text && slot !== 'primary') return null
    return (
      <Touchable
        {...setTestID(`PopUp${slot[0].toUpperCase()}${slot.slice(1)}`)}
        ripple="rgba(0,0,0,0.12)"
        onPress={() => press(slot)}
        style={({ pressed }) => [
          styles.button,
          { backgroundColor: isColored[slot] ? colorPrimary : COLORS.LIGHT_GREY_3 },
          pressed && !HAS_RIPPLE && styles.pressed,
        ]}
      >
        <FixedText style={[styles.label, isColored[slot] && styles.whiteLabel]}>{text}</FixedText>
      </Touchable>
    )
  }

  return (
    <PopupCard
      {...props}
      motion={motion}
      look={look}
      // An empty heading keeps its line.
      header={props.header || ' '}
      onOutside={props.cancelable ? () => leave(closePopUp) : undefined}
      onX={xClose && (() => leave(xClose))}
      resize={props.resize ?? 'cover'}
      picture={pictureSizes[props.pictureSize ?? ''] ?? pictureOf(70, 25, 2, 2)}
      feedback={props.showFeedbackText ? { text: typedText, onChange: setTypedText } : undefined}
    >
      {button('primary')}
      {button('secondary')}
      {button('tertiary')}
      {!!fourthButtonText && <FixedText style={look.infoText}>{t('POPUP_OR')}</FixedText>}
      {button('fourth')}
    </PopupCard>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES, FONT_SIZES, HORIZONTAL_PADDING } = StyleConstants
const { vh, vw } = ScreenMetrics.AllArea

/** All in hundredths of the window. */
const pictureOf = (width: number, height: number, radius: number, above: number): PictureLook => ({
  box: { width: width * vw + 4, height: height * vh + 4, marginTop: above * vh, borderRadius: radius * vh },
  picture: { width: width * vw, height: height * vh, borderRadius: radius * vh },
})
const pictureSizes: Partial<Record<string, PictureLook>> = {
  small: pictureOf(70, 12, 2, 2),
  large: pictureOf(80, 38, 1, 0),
}

const text = {
  fontFamily: FONT_FAMILIES.NORMAL,
  fontSize: FONT_SIZES.NORMAL,
  color: '#000',
  textAlign: 'center',
  marginHorizontal: 2 * HORIZONTAL_PADDING,
  marginVertical: HORIZONTAL_PADDING,
} as const

const look = StyleSheet.create({
  card: { width: 90 * vw, borderRadius: 2 * vh },
  content: { paddingBottom: HORIZONTAL_PADDING, alignItems: 'center' },
  header: {
    fontFamily: FONT_FAMILIES.LARGE,
    fontSize: FONT_SIZES.LARGE_TITLE,
    color: '#000',
    textAlign: 'center',
    margin: HORIZONTAL_PADDING,
  },
  animation: { width: 30 * vw, height: 30 * vw },
  preText: text,
  infoText: text,
  infoTextComponent: { marginHorizontal: 2 * HORIZONTAL_PADDING, marginVertical: HORIZONTAL_PADDING },
  component: { margin: -HORIZONTAL_PADDING },
  feedback: { width: 80 * vw, height: 42 * vh - 10 },
})

const styles = StyleSheet.create({
  pressed: { opacity: 0.7 },
  button: {
    width: 70 * vw,
    padding: HORIZONTAL_PADDING,
    marginBottom: HORIZONTAL_PADDING,
    borderRadius: BORDER_RADIUS_LARGE,
    overflow: 'hidden',
  },
  label: {
    textAlign: 'center',
    fontFamily: FONT_FAMILIES.BUTTON_LIGHT,
    fontSize: FONT_SIZES.BUTTON,
    color: '#000',
  },
  whiteLabel: { fontFamily: FONT_FAMILIES.BUTTON, color: COLORS.WHITE },
})
