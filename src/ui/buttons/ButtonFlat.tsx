import { usePrimaryColor } from '../usePrimaryColor'
import { LabelledButton, type LabelledButtonProps } from './LabelledButton'

export function ButtonFlat({ colorPrimary, ...others }: LabelledButtonProps) {
  const sponsorColor = usePrimaryColor()
  return (
    <LabelledButton
      {...others}
      wraps
      color={colorPrimary ?? sponsorColor}
      faceStyle={(pressed) => ({ minHeight: 50, opacity: others.disabled ? 0.4 : pressed ? 0.6 : 1 })}
    />
  )
}
