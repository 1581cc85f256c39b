import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { ProgressBar } from '../progress/ProgressBar'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { RegularText } from '../texts/RegularText'
import { textStyles } from '../texts/textStyles'
import { usePrimaryColor } from '../usePrimaryColor'
import { PopupButton } from './PopupButton'
import { type ClosingPopupProps, type PictureLook, PopupCard } from './PopupCard'
import { type Slot, usePopupButtons } from './popupButtons'
import { usePopupMotion } from './usePopupMotion'

export interface PopupInfoBottomProps extends ClosingPopupProps {
  /** Stands closer to what is above it; shown when there is no other main text. */
  infoTextNoPicture?: string
  showTextInput?: boolean
  /** Shows how much of the expected wait is over. */
  progressBar?: boolean
  /** In seconds. */
  estimatedWaitingTime?: number | string
}

/** The popup card that rises from the bottom edge. */
export function PopupInfoBottom(props: PopupInfoBottomProps) {
  const { closePopUp, xClose, fourthButtonText, infoText, infoTextNoPicture } = props
  const colorPrimary = usePrimaryColor()
  const [typedText, setTypedText] = useState('')
  const motion = usePopupMotion('fadeInUpBig')
  const exit = { effect: 'fadeOutDownBig', layerDelay: 200 } as const
  const close = () => motion.leave(exit, closePopUp)
  const { press, isBusy } = usePopupButtons({
    props,
    typedText,
    close,
    isLeaving: motion.isLeaving,
    staysOpen: { primary: props.blockBackNavigationPrimary, secondary: props.blockBackNavigationSecondary },
  })

  const colored = (threshold: number) =>
    (props.primaryColoredButton ?? 0) > threshold ? colorPrimary : COLORS.LIGHT_GREY_3
  const colors: Record<Slot, string> = {
    primary: fourthButtonText ? COLORS.LIGHT_GREY_3 : colorPrimary,
    secondary: colored(1),
    tertiary: colored(2),
    fourth: colorPrimary,
  }
  const button = (slot: Slot) => (
    <PopupButton
      slot={slot}
      text={props[`${slot}ButtonText`]}
      kind={slot === 'primary' ? 'primary' : props[`${slot}ButtonStyle`]}
      color={colors[slot]}
      onPress={press}
      disabled={isBusy}
    />
  )

  const picture = props.pictureSize === 'small' ? smallPicture : standardPicture
  return (
    <PopupCard
      {...props}
      atBottom
      motion={motion}
      look={infoText ? look : closerLook}
      infoText={infoText || infoTextNoPicture}
      backgroundColor={props.popupBackgroundColor}
      onOutside={props.cancelable ? close : undefined}
      onX={xClose && (() => motion.leave({ ...exit, after: 600 }, xClose))}
      resize={(props.stretchImage && props.resize) || 'contain'}
      picture={picture}
      beforeText={
        props.progressBar && <WaitingTime estimate={Number(props.estimatedWaitingTime)} color={colorPrimary} />
      }
      feedback={props.showTextInput ? { text: typedText, onChange: setTypedText } : undefined}
    >
      {button('primary')}
      {button('secondary')}
      {button('tertiary')}
      {!!fourthButtonText && <RegularText center text={t('POPUP_OR')} style={styles.separator} />}
      {button('fourth')}
    </PopupCard>
  )
}

function WaitingTime({ estimate, color }: { estimate: number; color: string }) {
  const [seconds, setSeconds] = useState(0)
  useEffect(() => {
    const timer = setInterval(() => setSeconds((past) => past + 1), 1000)
    return () => clearInterval(timer)
  }, [])
  return (
    <View style={styles.waitingTime}>
      <ProgressBar fill={estimate > 1 && estimate > seconds ? seconds / estimate : 1} color={color} />
    </View>
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const standardPicture: PictureLook = {
  box: { alignSelf: 'stretch', marginVertical: PADDING_SMALL },
  picture: { width: '100%', height: 20 * ScreenMetrics.SafeArea.vh },
}
const smallPicture: PictureLook = {
  box: { alignSelf: 'stretch', height: 100, padding: PADDING_SMALL / 2, marginVertical: PADDING_SMALL },
  picture: { width: '100%', height: 100 },
}

const regular = {
  ...StyleSheet.flatten(textStyles.regular),
  marginVertical: PADDING_SMALL,
  textAlign: 'center',
} as const

const look = StyleSheet.create({
  card: { width: '100%' },
  content: {
    paddingTop: PADDING_SMALL,
    paddingHorizontal: PADDING_MEDIUM,
    paddingBottom: PADDING_MEDIUM + ScreenMetrics.paddingBottomHeight,
    alignItems: 'center',
  },
  header: { ...StyleSheet.flatten(textStyles.heading), marginVertical: PADDING_SMALL, textAlign: 'center' },
  animation: { width: 120, height: 120 },
  preText: regular,
  infoText: { ...regular, color: COLORS.DARK_GREY_2 },
  infoTextComponent: { alignSelf: 'stretch', marginVertical: PADDING_SMALL, marginHorizontal: HORIZONTAL_PADDING },
  component: { alignSelf: 'stretch' },
  feedback: { alignSelf: 'stretch', height: 400, marginHorizontal: HORIZONTAL_PADDING },
  x: { top: PADDING_SMALL, end: PADDING_SMALL, width: 44, height: 44 },
})
const closerLook = { ...look, infoText: { ...look.infoText, marginTop: -PADDING_SMALL / 2 } }

const styles = StyleSheet.create({
  separator: { marginVertical: PADDING_SMALL },
  waitingTime: { alignSelf: 'stretch', paddingHorizontal: HORIZONTAL_PADDING, marginVertical: PADDING_SMALL },
})
