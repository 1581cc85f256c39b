import LottieView, { type AnimationObject } from 'lottie-react-native'
import { StyleSheet } from 'react-native'

interface Props {
  source: object
  loop: boolean
}

export function AnimationPlayer({ source, loop }: Props) {
  return <LottieView autoPlay loop={loop} source={source as AnimationObject} style={StyleSheet.absoluteFill} />
}
