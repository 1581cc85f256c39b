import type { WordModel } from '#/core/records/WordModel'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { ImageComponent } from '../cards/ImageComponent'
import { AnswerColumn, OptionText } from './AnswerColumn'
import type { AnswerGridProps } from './useAnswerGrid'

interface Props extends AnswerGridProps {
  /** The options are named in the course's language. */
  isIntroduction?: boolean
  /** "motherlanguage": what has no translation is named by its word. */
  language?: string
  /** Takes less room on small screens. */
  isTestMatch?: boolean
}

const { vh } = ScreenMetrics.SafeArea
const height = Math.min(70, 9 * vh)

/** Pictures to choose from, each with its name. */
export function AnswerFourImages({ isIntroduction, language, isTestMatch, ...grid }: Props) {
  function nameOf(word: WordModel) {
    if (isIntroduction) return word.getWord()
    return word.getTranslation() || (language === 'motherlanguage' ? word.getWord() : '')
  }
  const isSmall = isTestMatch && vh < 7
  return (
    <AnswerColumn
      {...grid}
      height={height}
      render={(word) =>
        // Only a word without this column counts as one without a picture.
        word.getPicture() == null ? (
          <OptionText isMeaning height={height} isSmall={isSmall}>
            {word.getTranslation()}
          </OptionText>
        ) : (
          <>
            <ImageComponent word={word} style={{ width: height, height }} />
            <OptionText height={height} isSmall={isSmall} isMeaning={!isIntroduction} beside={height}>
              {nameOf(word)}
            </OptionText>
          </>
        )
      }
    />
  )
}
