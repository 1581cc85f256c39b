import { ColorHelper } from '../ColorHelper'
import type { IoniconName } from '../pictures/Ionicon'
import { StyleConstants } from '../StyleConstants'
import { usePrimaryColor } from '../usePrimaryColor'
import { buttonStyles, LabelledButton, type LabelledButtonProps } from './LabelledButton'
import { HAS_RIPPLE } from './Touchable'

/** A screen's main action. */
export function ButtonPrimary({ colorPrimary: ownColor, ...others }: LabelledButtonProps & { icon?: IoniconName }) {
  const { disabled } = others
  const sponsorColor = usePrimaryColor()
  const colorPrimary = ownColor ?? sponsorColor
  const edge = ColorHelper.lightenDarkenColor(colorPrimary, -25)
  return (
    <LabelledButton
      {...others}
      color={StyleConstants.COLORS.WHITE}
      ripple="rgba(0,0,0,0.12)"
      frameStyle={[{ backgroundColor: colorPrimary }, disabled && { opacity: 0.6 }]}
      faceStyle={(pressed) => [
        buttonStyles.edged,
        { backgroundColor: colorPrimary, borderColor: pressed || disabled ? colorPrimary : edge },
        pressed && !HAS_RIPPLE && { backgroundColor: edge, borderColor: edge },
      ]}
    />
  )
}
