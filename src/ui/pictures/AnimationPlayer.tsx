import LottieView, { type AnimationObject } from 'lottie-react-native'
import { StyleSheet } from 'react-native'

interface Props {
  source: object
  loop: boolean
  onFinish?: () => void
}

export function AnimationPlayer({ source, loop, onFinish }: Props) {
  return (
    <LottieView
      autoPlay
      loop={loop}
      source={source as AnimationObject}
      style={StyleSheet.absoluteFill}
      onAnimationFinish={(cancelled) => !cancelled && onFinish?.()}
    />
  )
}
