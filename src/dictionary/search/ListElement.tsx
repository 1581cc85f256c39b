/*
 * Draws one row of the found words: the flag of the word's language, the word with its parts of
 * speech, and small flags for the courses that hold it. The word and its main flag come from the
 * host and show at once. The small flags come from a lookup in storage after the row has been
 * drawn, so they can appear a moment later.
 */
import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { SharedStorageService } from '#/core/SharedStorageService'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { Touchable } from '#/ui/buttons/Touchable'
import { FlagComponent } from '#/ui/courses/FlagComponent'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { untranslated } from '#/ui/untranslated'
import { flagIn, joinTexts } from '../senses'
import type { DictionarySearchHit } from '../VerbaroService'

/**
 * The host gives the same user, locales and callbacks to all rows; only the hit and its flag
 * differ.
 */
export interface ListElementProps {
  wordItem: DictionarySearchHit
  flag: string
  userId: string
  allLocales: LocaleTable
  /** Returns those of the languages whose personal course the learner still has. */
  filterLearnt?: (codes: string[]) => Promise<string[]>
  /**
   * Gets the flag along with the hit, so that the page that opens can show the same one without
   * working it out again.
   */
  wordClicked: (wordItem: DictionarySearchHit, flag: string) => void
  /** It points the same way in every layout. */
  isArrowFixed?: boolean
  /**
   * Replaces the font size of the word only. Undefined or 0 keeps the size from the styles.
   */
  wordSize?: number
}

/** A found word, with the flags of the personal courses that have it already. */
export function ListElement(props: ListElementProps) {
  const { wordItem, flag, userId, allLocales, filterLearnt, wordClicked, isArrowFixed, wordSize } = props
  // Empty until the lookup has answered, and also after a failed first lookup: the row then simply
  // has no small flags.
  const [codes, setCodes] = useState<string[]>([])
  // The lookup runs again when the user, the word or filterLearnt changes. A host should therefore
  // pass the same filterLearnt from render to render, since a new function each time would make
  // every row read the storage again.
  useEffect(() => {
    // Despite the name of the method, the answer is used as a list of language codes, not as a yes
    // or no.
    const added = new SharedStorageService().isWordInIndices(userId, wordItem.word)
    // Without filterLearnt, then(undefined) hands the codes on unchanged, so all of them are
    // shown. An error in either step ends in the warning.
    added.then(filterLearnt).then(setCodes, (error) => console.warn(error))
  }, [userId, wordItem.word, filterLearnt])

  // Codes for which there is no flag are dropped, so that no empty tile is drawn.
  const flags = codes.map((code) => flagIn(allLocales, code)).filter(Boolean)
  return (
    <Touchable
      onPress={() => wordClicked(wordItem, flag)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <FlagComponent imgName={flag} width={20} height={15} />
      <View style={styles.texts}>
        <FixedText ref={untranslated} style={[styles.word, !!wordSize && { fontSize: wordSize }]}>
          {wordItem.word}
        </FixedText>
        <FixedText style={styles.poses}>{joinTexts(wordItem.poses)}</FixedText>
      </View>
      {flags.map((name) => (
        <View key={name} style={styles.tile}>
          <FlagComponent imgName={name} width={12} height={9} />
        </View>
      ))}
      <Icon name="ios-arrow-forward" isFixed={isArrowFixed} size={18} color={StyleConstants.COLORS.LIGHT_GREY_3} />
    </Touchable>
  )
}

const { COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  row: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingVertical: PADDING_SMALL,
    paddingHorizontal: PADDING_MEDIUM,
    borderBottomWidth: 1,
    borderBottomColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.WHITE,
  },
  pressed: { opacity: 0.8 },
  /** Not one text: a right-to-left layout would show two English ones in the wrong order. */
  texts: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    columnGap: PADDING_SMALL,
    marginStart: PADDING_SMALL,
  },
  word: { fontFamily: FONT_FAMILIES.NORMAL, fontSize: FONT_SIZES.LARGE, color: COLORS.DARK_GREY_3 },
  poses: { fontFamily: FONT_FAMILIES.NORMAL, fontSize: FONT_SIZES.NORMAL, color: COLORS.DARK_GREY_1 },
  tile: {
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 4,
    backgroundColor: COLORS.LIGHT_GREY_2,
  },
})
