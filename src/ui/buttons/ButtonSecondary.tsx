import type { IoniconName } from '../pictures/Ionicon'
import { StyleConstants } from '../StyleConstants'
import { usePrimaryColor } from '../usePrimaryColor'
import { buttonStyles, LabelledButton, type LabelledButtonProps } from './LabelledButton'
import { HAS_RIPPLE } from './Touchable'

interface Props extends Omit<LabelledButtonProps, 'text'> {
  /** Without it, the button shows only its icon. */
  text?: string
  icon?: IoniconName
  fontSize?: number
}

const { WHITE, LIGHT_GREY_2, LIGHT_GREY_3 } = StyleConstants.COLORS

export function ButtonSecondary({ colorPrimary, ...others }: Props) {
  const sponsorColor = usePrimaryColor()
  return (
    <LabelledButton
      {...others}
      color={colorPrimary ?? sponsorColor}
      ripple={LIGHT_GREY_3}
      faceStyle={(pressed) => [
        buttonStyles.edged,
        { backgroundColor: WHITE, borderColor: pressed ? WHITE : LIGHT_GREY_2 },
        pressed && !HAS_RIPPLE && { backgroundColor: LIGHT_GREY_2, borderColor: LIGHT_GREY_2 },
        others.disabled && { opacity: 0.6 },
      ]}
    />
  )
}
