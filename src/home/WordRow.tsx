import { memo } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { withContext } from '#/exercises/cards/wordTexts'
import { Icon } from '#/ui/pictures/Icon'
import { ProgressBar } from '#/ui/progress/ProgressBar'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { untranslated } from '#/ui/untranslated'

const BOXES = { all: 'check-square-o', some: 'minus-square-o', none: 'square-o' } as const

interface BoxProps {
  state: keyof typeof BOXES
  label: string
  onPress: () => void
}

export function CheckBox({ state, label, onPress }: BoxProps) {
  return (
    <Pressable
      role="checkbox"
      aria-label={label}
      aria-checked={state === 'some' ? 'mixed' : state === 'all'}
      onPress={onPress}
      style={styles.box}
    >
      <Icon name={BOXES[state]} size={24} color={COLORS.DARK_GREY_2} />
    </Pressable>
  )
}

interface Props {
  word: WordModel
  showTranslations: boolean
  /** Missing when nothing can be picked; "closed" keeps its place free. */
  box?: 'all' | 'none' | 'closed'
  colorPrimary: string
  onBox: (word: WordModel) => void
  onPress: (word: WordModel) => void
}

/** A word with its phase. */
export const WordRow = memo(function WordRow({ word, showTranslations, box, colorPrimary, onBox, onPress }: Props) {
  const [phase, isOff] = [word.getPhase(), word.getDisabled()]
  const isActive = phase > 1 && !isOff
  const text = withContext(showTranslations ? word.getTranslation() : word.getWord(), word)
  const fill = phase > 1 ? Math.min(phase, 10) : 0
  return (
    <View style={styles.row}>
      <Pressable role="button" onPress={() => onPress(word)} style={styles.texts}>
        <FixedText
          ref={showTranslations ? undefined : untranslated}
          numberOfLines={1}
          style={[styles.word, isActive && { color: '#000' }]}
        >
          {text}
        </FixedText>
        {(!box || phase > 1) && (
          <View style={box && isOff && { opacity: 0.3 }}>
            <ProgressBar
              fill={fill / 10}
              color={colorPrimary}
              backgroundColor={box && isOff ? '#CCCCCC' : COLORS.LIGHT_GREY_2}
            />
          </View>
        )}
      </Pressable>
      {box === 'closed' ? (
        <View style={styles.box} />
      ) : (
        box && <CheckBox state={box} label={text} onPress={() => onBox(word)} />
      )}
    </View>
  )
})

const { COLORS, FONT_FAMILIES, HORIZONTAL_PADDING } = StyleConstants
export const WORD_ROW_HEIGHT = 64
/** The side of a box to pick words. */
export const BOX = 44

const styles = StyleSheet.create({
  row: { height: WORD_ROW_HEIGHT, flexDirection: 'row', alignItems: 'center', paddingHorizontal: HORIZONTAL_PADDING },
  texts: { flex: 1, height: '100%', justifyContent: 'center', gap: 8 },
  word: { fontFamily: FONT_FAMILIES.NORMAL, fontSize: 16, color: COLORS.DARK_GREY_2 },
  box: { width: BOX, height: BOX, alignItems: 'center', justifyContent: 'center' },
})
