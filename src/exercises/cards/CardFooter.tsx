import type { ReactNode } from 'react'
import { t } from '#/texts/texts'
import { BottomContainer } from '#/ui/BottomContainer'
import { ButtonPrimary } from '#/ui/ButtonPrimary'
import { SafeAreaContainer } from '#/ui/SafeAreaContainer'

/** The place for buttons beneath a card. */
export function CardFooter({ children }: { children: ReactNode }) {
  return (
    <BottomContainer>
      <SafeAreaContainer type="training">{children}</SafeAreaContainer>
    </BottomContainer>
  )
}

/** Sends the card away. */
export function NextButton({ colorPrimary, onPress }: { colorPrimary: string; onPress: () => void }) {
  return (
    <CardFooter>
      <ButtonPrimary text={t('BUTTON__NEXT')} buttonPressed={onPress} colorPrimary={colorPrimary} />
    </CardFooter>
  )
}
