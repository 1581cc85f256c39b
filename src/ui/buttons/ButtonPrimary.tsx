import { ColorHelper } from '../ColorHelper'
import type { IoniconName } from '../pictures/Ionicon'
import { StyleConstants } from '../StyleConstants'
import { buttonStyles, LabelledButton, type LabelledButtonProps } from './LabelledButton'
import { HAS_RIPPLE } from './Touchable'

/** A screen's main action. */
export function ButtonPrimary({ colorPrimary, ...others }: LabelledButtonProps & { icon?: IoniconName }) {
  const { disabled } = others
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
