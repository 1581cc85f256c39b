import { LabelledButton, type LabelledButtonProps } from './LabelledButton'

export function ButtonFlat({ colorPrimary, ...others }: LabelledButtonProps) {
  return (
    <LabelledButton
      {...others}
      wraps
      color={colorPrimary}
      faceStyle={(pressed) => ({ minHeight: 50, opacity: others.disabled ? 0.4 : pressed ? 0.6 : 1 })}
    />
  )
}
