import { StyleSheet, View } from 'react-native'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { ImageComponent } from '../cards/ImageComponent'
import { AnswerOption } from './AnswerOption'
import { nearlySquare } from './nearlySquare'
import { type AnswerGridProps, useAnswerGrid } from './useAnswerGrid'

/** Bare pictures to choose from, in rows of two. They fill the space that the grid is given. */
export function AnswerFourImagesMonolingual(props: AnswerGridProps) {
  const grid = useAnswerGrid(props)
  return (
    <View style={styles.grid}>
      {props.words.map((word, place) => (
        <AnswerOption
          // biome-ignore lint/suspicious/noArrayIndexKey: the options keep their places
          key={place}
          grid={grid}
          word={word}
          label={word.getTranslationOrDefinition() || word.getWord()}
          style={styles.cell}
          lightStyle={styles.light}
        >
          <ImageComponent word={word} borderRadius={BORDER_RADIUS_LARGE} style={styles.picture} />
        </AnswerOption>
      ))}
    </View>
  )
}

const { BORDER_RADIUS_LARGE, HORIZONTAL_PADDING, PADDING_MEDIUM } = StyleConstants
const { vw, vh } = ScreenMetrics.SafeArea
const WIDTH = 50 * vw - HORIZONTAL_PADDING - 2 * PADDING_MEDIUM

const styles = StyleSheet.create({
  grid: { flex: 1, alignSelf: 'stretch', flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  cell: { width: '50%', height: '50%', padding: PADDING_MEDIUM, borderRadius: BORDER_RADIUS_LARGE },
  light: { borderWidth: 3, borderColor: 'green' },
  picture: { ...nearlySquare(WIDTH), maxHeight: Math.min(25 * vh, WIDTH) },
})
