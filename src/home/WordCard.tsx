import { StyleSheet, View } from 'react-native'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { WordModel } from '#/core/records/WordModel'
import { useStore } from '#/core/useStore'
import { Introduction } from '#/exercises/introduction/Introduction'

interface Props {
  word: WordModel
  language?: UserLanguageModel
  /** Without `byX`, the learner has thrown the card away, as in a training. */
  onClose: (byX: boolean) => void
}

/** A word's introduction card, outside of a training. */
export function WordCard({ word, language, onClose }: Props) {
  const { colorPrimary, logger } = useStore()
  return (
    <View style={styles.area}>
      <Introduction
        word={word}
        language={language?.getLanguage()}
        title={language?.getTitle()}
        colorPrimary={colorPrimary}
        logger={logger}
        swipeInAutomatically
        onXClose={() => onClose(true)}
        completed={() => onClose(false)}
      />
    </View>
  )
}

const styles = StyleSheet.create({ area: { flex: 1 } })
