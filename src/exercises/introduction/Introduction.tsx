import { WordWithTranslation } from '../cards/WordWithTranslation'
import { IntroductionCard, type IntroductionProps } from './IntroductionCard'

export function Introduction(exercise: IntroductionProps) {
  const { word, language, colorPrimary, navigation, logger, onXClose } = exercise
  return (
    <IntroductionCard {...exercise}>
      <WordWithTranslation
        {...{ word, language, colorPrimary, navigation, logger }}
        linkCorner={onXClose ? 'start' : 'end'}
      />
    </IntroductionCard>
  )
}
