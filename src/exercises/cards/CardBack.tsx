import { type Ref, useImperativeHandle } from 'react'
import { FixedText } from '#/ui/FixedText'
import type { ExerciseProps } from './ExerciseContract'

export interface CardBackControls {
  playWord(): void
  resetAudioContainerState(): void
}

export type CardBackProps = Omit<ExerciseProps, 'ref'> & { ref?: Ref<CardBackControls> }

export function CardBack({ ref, word }: CardBackProps) {
  useImperativeHandle(ref, () => ({ playWord() {}, resetAudioContainerState() {} }))
  return <FixedText>{word.getWord()}</FixedText>
}
