import { StyleSheet, View } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { SentenceRow } from './SentenceRow'
import { WordHeading } from './WordHeading'

interface Props {
  word: WordModel
  colorPrimary: string
  withSentence?: boolean
}

/** A word in the course's language alone. */
export function WordWithSentence({ word, colorPrimary, withSentence }: Props) {
  const sentences = withSentence && word.getPhrase() ? [word.getPhrase(), word.getPhraseTransliteration()] : []
  return (
    <View style={wordBlock.block}>
      <WordHeading word={word} colorPrimary={colorPrimary} />
      {sentences.filter(Boolean).map((sentence) => (
        <SentenceRow key={sentence} sentence={sentence} />
      ))}
    </View>
  )
}

export const BLOCK_WIDTH = 100 * ScreenMetrics.SafeAreaWithHeader.vw - 4 * StyleConstants.HORIZONTAL_PADDING

export const wordBlock = StyleSheet.create({
  block: {
    zIndex: 10,
    width: BLOCK_WIDTH,
    alignItems: 'center',
  },
})
