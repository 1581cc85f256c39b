import { CardBackFrame, type CardBackProps } from './CardBack'
import { WordWithSentence } from './WordWithSentence'

/** The back for those who see the course's language only. */
export function CardBackMonolingual(exercise: CardBackProps) {
  // An empty path is a word whose picture is missing; without any, it has no media at all.
  const hasMedia = typeof exercise.word.getPicture() === 'string'
  return (
    <CardBackFrame {...exercise} hasMedia={hasMedia}>
      <WordWithSentence word={exercise.word} colorPrimary={exercise.colorPrimary} withSentence />
    </CardBackFrame>
  )
}
