import { useCallback, useRef, useState } from 'react'
import { AppConfig } from '#/core/AppConfig'
import type { WordModel } from '#/core/records/WordModel'
import { t } from '#/texts/texts'
import type { HomeNavigation } from './useOverview'
import { noChoice, toggleSection, toggleWord, type WordSection, wordsOfChoice } from './wordChoice'

const { NEW_WORDS_SOFT_LIMIT: softLimit, NEW_WORDS_HARD_LIMIT: hardLimit } = AppConfig

/** The words that the learner picks from a list. After many new ones, a popup tells how many are enough. */
export function useWordChoice(navigation: HomeNavigation, sections: readonly WordSection[]) {
  const [choice, setChoice] = useState(noChoice)

  function choose(next: typeof choice, isSectionTap: boolean) {
    const [before, after] = [wordsOfChoice(choice).length, wordsOfChoice(next).length]
    setChoice(next)
    const isMany = isSectionTap ? after >= softLimit : after === softLimit && after > before
    if (next.kind !== 'training' || !isMany) return
    navigation.navigate('NavigateablePopupBottom', {
      header: t('TITLE__SOFT_LIMIT_REACHED'),
      infoText: t('INFO__SOFT_LIMIT_REACHED', { softLimit, hardLimit }),
      primaryButtonText: t('GLOBAL__OK'),
    })
  }
  const pick = (word: WordModel) => {
    const section = sections.find(({ data }) => data.includes(word))
    if (section) choose(toggleWord(choice, section, word), false)
  }
  const latest = useRef(pick)
  latest.current = pick

  return {
    choice,
    clearChoice: () => setChoice(noChoice),
    pickSection: (section: WordSection) => choose(toggleSection(choice, section), true),
    /** Always the same function, so that only the rows that have changed are drawn again. */
    pickWord: useCallback((word: WordModel) => latest.current(word), []),
  }
}
