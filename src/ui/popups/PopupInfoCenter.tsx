import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { StatusBarLook } from '../layout/AppFrame'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { textStyles } from '../texts/textStyles'
import { usePrimaryColor } from '../usePrimaryColor'
import { PopupButton } from './PopupButton'
import { type ClosingPopupProps, type PictureLook, PopupCard } from './PopupCard'
import { SLOTS, type Slot, usePopupButtons } from './popupButtons'
import { usePopupMotion } from './usePopupMotion'

export interface PopupInfoCenterProps extends ClosingPopupProps {
  /** "small", "medium", "large" or "fullWidth". */
  pictureSize?: string
  pictureLocked?: unknown
  showFeedbackText?: boolean
  placeholderFeedbackText?: string
  blockBackNavigationTertiary?: boolean
  primaryButtonColor?: string
  secondaryButtonColor?: string
  tertiaryButtonColor?: string
  fourthButtonColor?: string
  primaryButtonBubble?: number | string
  secondaryButtonBubble?: number | string
}

/** The popup card in the middle of the screen. */
export function PopupInfoCenter(props: PopupInfoCenterProps) {
  const { closePopUp, xClose, pictureSize = '', stretchImage, fourthButtonText } = props
  const colorPrimary = usePrimaryColor()
  const [typedText, setTypedText] = useState('')
  const motion = usePopupMotion('bounceInDown', undefined, props.opensByItself)
  const close = () => motion.leave({ effect: 'fadeOutUpBig', layerDelay: 200 }, closePopUp)
  const { press, isBusy } = usePopupButtons({
    props,
    typedText,
    close,
    isLeaving: motion.isLeaving,
    staysOpen: {
      primary: props.blockBackNavigationPrimary,
      secondary: props.blockBackNavigationSecondary,
      tertiary: props.blockBackNavigationTertiary,
    },
  })

  const colored = (threshold: number) =>
    (props.primaryColoredButton ?? 0) > threshold ? colorPrimary : COLORS.LIGHT_GREY_3
  const colors: Record<Slot, string> = {
    primary: props.primaryButtonColor || colorPrimary,
    secondary: props.secondaryButtonColor || colored(1),
    tertiary: props.tertiaryButtonColor || colored(2),
    fourth: props.fourthButtonColor || colored(2),
  }
  const kindOf = (slot: Slot) =>
    slot !== 'primary' ? props[`${slot}ButtonStyle`] : fourthButtonText ? 'secondary' : 'primary'

  const bubbleOf = (slot: Slot) => {
    if (slot === 'primary' && !fourthButtonText && props.primaryButtonBubble)
      return { count: props.primaryButtonBubble, background: colorPrimary, border: COLORS.WHITE, text: COLORS.WHITE }
    if (slot !== 'secondary' || !props.secondaryButtonBubble) return undefined
    const { secondary } = colors
    const isFramed = props.secondaryButtonStyle === 'secondary'
    return {
      count: props.secondaryButtonBubble,
      background: isFramed ? COLORS.WHITE : secondary,
      border: COLORS.LIGHT_GREY_1,
      text: isFramed ? secondary : props.secondaryButtonStyle === 'flat' ? colorPrimary : COLORS.WHITE,
    }
  }

  const size = pictureSizes[pictureSize] ?? standardPicture
  const keepsShape = !stretchImage && (size === standardPicture || pictureSize === 'medium')
  return (
    <PopupCard
      {...props}
      motion={motion}
      look={look}
      backgroundColor={props.popupBackgroundColor}
      onOutside={props.cancelable ? close : undefined}
      onX={xClose && (() => motion.leave({ effect: 'slideOutUp' }, xClose))}
      resize={keepsShape ? 'contain' : (props.resize ?? 'cover')}
      picture={stretchImage ? { ...size, picture: { ...size.picture, width: '100%' } } : size}
      pictureLocked={!!props.pictureLocked}
      feedback={
        props.showFeedbackText
          ? { text: typedText, placeholder: props.placeholderFeedbackText, onChange: setTypedText }
          : undefined
      }
    >
      <StatusBarLook light color="rgba(0,0,0,0.8)" />
      {SLOTS.map((slot) => (
        <PopupButton
          key={slot}
          slot={slot}
          text={props[`${slot}ButtonText`]}
          kind={kindOf(slot)}
          color={colors[slot]}
          bubble={bubbleOf(slot)}
          onPress={press}
          disabled={isBusy}
        />
      ))}
    </PopupCard>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, HORIZONTAL_PADDING, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const { vh } = ScreenMetrics.SafeArea

const wide = (height: number): PictureLook => ({
  box: { alignSelf: 'stretch', marginVertical: PADDING_SMALL },
  picture: { width: '100%', height },
})
const standardPicture = wide(20 * vh)
const pictureSizes: Partial<Record<string, PictureLook>> = {
  medium: wide(40 * vh),
  small: {
    box: { height: 100, padding: PADDING_SMALL / 2, marginTop: PADDING_SMALL },
    picture: { width: 100, height: 100 },
  },
  large: {
    box: { alignSelf: 'stretch', height: 270, marginTop: PADDING_SMALL, marginHorizontal: -HORIZONTAL_PADDING / 2 },
    picture: { width: 300, height: 300 },
  },
  fullWidth: wide(30 * vh),
}

const text = { marginTop: 4, marginBottom: PADDING_SMALL }
const centeredText = {
  ...StyleSheet.flatten(textStyles.regular),
  ...text,
  textAlign: 'center',
  color: COLORS.DARK_GREY_2,
} as const

const look = StyleSheet.create({
  card: { width: StyleConstants.WINDOW_WIDTH - 2 * PADDING_LARGE, borderRadius: BORDER_RADIUS_LARGE },
  content: { padding: PADDING_MEDIUM, alignItems: 'center' },
  header: {
    ...StyleSheet.flatten(textStyles.heading),
    marginVertical: 0,
    marginHorizontal: PADDING_MEDIUM,
    textAlign: 'center',
  },
  animation: { width: 120, height: 120 },
  preText: centeredText,
  infoText: centeredText,
  infoTextComponent: { alignSelf: 'stretch', ...text },
  component: { alignSelf: 'stretch', margin: -HORIZONTAL_PADDING },
  feedback: { alignSelf: 'stretch', height: 200 },
})
