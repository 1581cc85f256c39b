import { useEffect, useState } from 'react'
import { exists } from '#/platform/files'
import { WordWithSentence } from '../cards/WordWithSentence'
import { IntroductionCard, type IntroductionProps } from './IntroductionCard'

/** In the course's language alone. Without its picture on the device a word has no sound here, either. */
export function IntroductionMonolingual(exercise: IntroductionProps) {
  const { word, colorPrimary } = exercise
  const [hasPicture, setHasPicture] = useState(false)
  const picture = word.getPicture()
  useEffect(() => {
    if (picture) exists(picture).then(setHasPicture, () => setHasPicture(false))
  }, [picture])
  return (
    <IntroductionCard {...exercise} hasMedia={hasPicture}>
      <WordWithSentence word={word} colorPrimary={colorPrimary} withSentence />
    </IntroductionCard>
  )
}
