import type { ReactNode } from 'react'
import { FlexContainer } from '#/ui/layout/FlexContainer'
import { AnimatableCard } from './AnimatableCard'
import { CardBack } from './CardBack'
import { CardBackMonolingual } from './CardBackMonolingual'
import { CardFooter, NextButton } from './CardFooter'
import type { ExerciseCardCourse } from './useExerciseCard'

interface Props {
  card: ExerciseCardCourse
  front: ReactNode
  /** The back shows nothing in the learner's language. */
  monolingual?: boolean
  /** Without it the card leaves room for buttons from the start. */
  size?: 'nosponsor'
  trainingSmall?: boolean
  /** Buttons beneath the card until it is solved. */
  footer?: ReactNode
  /** Lies over card and buttons. */
  children?: ReactNode
}

/** Shows a card with a back, and the buttons beneath it. */
export function ExerciseCard({ card, front, monolingual, size, trainingSmall, footer, children }: Props) {
  const { exercise, cardBackRef } = card
  const Back = monolingual ? CardBackMonolingual : CardBack
  return (
    <FlexContainer>
      <AnimatableCard
        ref={card.cardRef}
        size={size}
        trainingSmall={trainingSmall}
        front={front}
        back={<Back {...exercise} ref={cardBackRef} />}
        cardSwipedIn={card.cardSwipedIn}
        cardFlipped={card.cardFlipped}
        cardReleased={() => cardBackRef.current?.resetAudioContainerState()}
        cardSwipedOut={card.cardSwipedOut}
      />
      {card.isTurned ? (
        <NextButton rises onPress={card.next} />
      ) : (
        footer && !card.isSolved && <CardFooter>{footer}</CardFooter>
      )}
      {children}
    </FlexContainer>
  )
}
