import type { WordModel } from '#/core/records/WordModel'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { withTransliteration } from '../cards/wordTexts'
import { AnswerColumn, OptionText } from './AnswerColumn'
import type { AnswerGridProps } from './useAnswerGrid'

interface Props extends AnswerGridProps {
  /** The options show their translations. */
  mode?: 'translation'
  useJapaneseTransliterations?: boolean
  /** Takes less room on small screens. */
  isTestMatch?: boolean
}

const { vh } = ScreenMetrics.SafeArea

/** Words to choose from. */
export function AnswerFourWords({ mode, useJapaneseTransliterations, isTestMatch, ...grid }: Props) {
  const isCompact = isTestMatch && vh < 7
  const height = Math.min(50, (isCompact ? 6 : 8) * vh)
  const textOf = (word: WordModel) =>
    mode === 'translation' ? word.getTranslation() : withTransliteration(word, useJapaneseTransliterations)
  return (
    <AnswerColumn
      {...grid}
      height={height}
      style={isCompact && { marginTop: StyleConstants.PADDING_SMALL, marginBottom: 0 }}
      render={(word) => (
        <OptionText height={height} isSmall={isCompact} isMeaning={mode === 'translation'}>
          {textOf(word)}
        </OptionText>
      )}
    />
  )
}
