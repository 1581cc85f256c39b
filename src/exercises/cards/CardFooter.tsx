import { type ReactNode, useEffect, useRef } from 'react'
import { Animated, Easing } from 'react-native'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { BottomContainer } from '#/ui/layout/BottomContainer'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { useEnterKey } from './useEnterKey'

/** The place for buttons beneath a card. */
export function CardFooter({ children }: { children: ReactNode }) {
  return (
    <BottomContainer>
      <SafeAreaContainer type="training">{children}</SafeAreaContainer>
    </BottomContainer>
  )
}

interface NextButtonProps {
  onPress: () => void
  /** Comes up from below instead of being there. */
  rises?: boolean
}

/** Sends the card away. */
export function NextButton({ onPress, rises }: NextButtonProps) {
  const position = useRef(new Animated.Value(rises ? 0 : 1)).current
  useEnterKey(onPress)
  useEffect(() => {
    const easing = Easing.out(Easing.back(1.5))
    Animated.timing(position, { toValue: 1, duration: 200, easing, useNativeDriver: NATIVE_DRIVER }).start()
  }, [position])
  const translateY = position.interpolate({ inputRange: [0, 1], outputRange: [40, 0] })
  return (
    <CardFooter>
      <Animated.View style={{ alignSelf: 'stretch', opacity: position, transform: [{ translateY }] }}>
        <ButtonPrimary text={t('BUTTON__NEXT')} buttonPressed={onPress} />
      </Animated.View>
    </CardFooter>
  )
}
