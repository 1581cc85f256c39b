import { type ReactNode, useEffect, useImperativeHandle, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { useAutoplay } from '#/core/useUserSettings'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { FlexContainer } from '#/ui/layout/FlexContainer'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { AnimatableCard } from '../cards/AnimatableCard'
import type { AudioContainerControls } from '../cards/AudioContainer'
import { NextButton } from '../cards/CardFooter'
import type { ExerciseProps } from '../cards/ExerciseContract'
import { WordMedia } from '../cards/WordMedia'

export interface IntroductionProps extends ExerciseProps {
  /** The card doesn't wait for the host. */
  swipeInAutomatically?: boolean
  /** Shows an X that calls it, in place of the Next button. */
  onXClose?(): void
}

interface Props extends IntroductionProps {
  hasMedia?: boolean
  /** The word block. */
  children: ReactNode
}

/** Shows a word that the learner meets for the first time, and asks nothing. */
export function IntroductionCard({ hasMedia = true, children, ...exercise }: Props) {
  const { ref, swipeInAutomatically, onXClose, completed } = exercise
  const card = useRef<AnimatableCard>(null)
  const audio = useRef<AudioContainerControls>(null)
  const autoplay = useAutoplay()

  useImperativeHandle(ref, () => ({ swipeCardIn: () => card.current?.swipeCardIn() }), [])
  useEffect(() => {
    if (swipeInAutomatically) card.current?.swipeCardIn()
  }, [swipeInAutomatically])

  const silence = () => audio.current?.resetState()

  function cardSwipedIn() {
    if (autoplay) audio.current?.playWord()
    card.current?.setMoveAvailable(true)
  }

  function next() {
    silence()
    card.current?.swipeCardOut()
  }

  return (
    <FlexContainer>
      <AnimatableCard
        ref={card}
        front={
          <View style={styles.front}>
            {children}
            {hasMedia && <WordMedia {...exercise} audioRef={audio} />}
            {onXClose && (
              <Touchable aria-label={t('BUTTON_BADGES__CLOSE')} onPress={onXClose} style={styles.close}>
                <Icon name="md-close" size={30} color={COLORS.GRAY_400} />
              </Touchable>
            )}
          </View>
        }
        cardSwipedIn={cardSwipedIn}
        cardReleased={silence}
        cardSwipedOut={completed}
      />
      {!onXClose && <NextButton onPress={next} />}
    </FlexContainer>
  )
}

const { COLORS, HORIZONTAL_PADDING } = StyleConstants

const styles = StyleSheet.create({
  front: {
    flex: 1,
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: HORIZONTAL_PADDING,
  },
  close: { position: 'absolute', zIndex: 20, top: HORIZONTAL_PADDING, end: HORIZONTAL_PADDING, width: 30, height: 30 },
})
