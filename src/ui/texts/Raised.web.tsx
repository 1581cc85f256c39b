import type { ComponentProps } from 'react'
import { View } from 'react-native'
import type { Raised as OnPhones } from './Raised'

const movement = { transitionProperty: 'transform', transitionDuration: '150ms' } as object

/** Moved by CSS, since `Animated` takes long to load, and the first screen of the edition for professions has fields. */
export const Raised = ({ isRaised, lowered, style, children }: ComponentProps<typeof OnPhones>) => {
  const { translateY, scale } = isRaised ? { translateY: 0, scale: 1 } : lowered
  return (
    <View aria-hidden style={[style, movement, { transform: [{ translateY }, { scale }] }]}>
      {children}
    </View>
  )
}
