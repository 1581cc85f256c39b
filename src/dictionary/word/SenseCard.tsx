import { type ReactNode, useEffect, useState } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { SharedStorageService } from '#/core/SharedStorageService'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { Touchable } from '#/ui/buttons/Touchable'
import { FlagComponent } from '#/ui/courses/FlagComponent'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import type { DictionarySense } from '../dictionaryRequests'
import { flagIn, identifierOf, type SearchedWord } from '../senses'

/** What a list shows each meaning of a word with. */
export interface SenseListElementProps {
  item: DictionarySense
  /** Within its group, from 0. */
  index: number
  /** The languages whose translations are shown. */
  languageCodes: string[]
  allLocales: LocaleTable
  wordItem: SearchedWord
  colorPrimary: string
  userId: string
  senseClicked: (sense: DictionarySense) => void
}

interface Props extends Pick<SenseListElementProps, 'item' | 'index' | 'allLocales' | 'userId' | 'senseClicked'> {
  /** Stands beside the number. */
  entries: ReactNode
  /** Stands below. */
  children: ReactNode
  /** Returns those of the languages whose personal course the learner still has. */
  filterLearnt?: (codes: string[]) => Promise<string[]>
  Flag?: typeof FlagComponent
  style?: StyleProp<ViewStyle>
}

/** One meaning of a word, with the flags of the personal courses that have it already. */
export function SenseCard(props: Props) {
  const { item, index, allLocales, userId, senseClicked, entries, children, style } = props
  const { Flag = FlagComponent, filterLearnt } = props
  const [codes, setCodes] = useState<string[]>([])
  useEffect(() => {
    const added = new SharedStorageService().isWordIdentifierInIndices(userId, identifierOf(item))
    added.then(filterLearnt).then(setCodes, (error) => console.warn(error))
  }, [userId, item, filterLearnt])

  const flags = codes.map((code) => flagIn(allLocales, code)).filter(Boolean)
  return (
    <Touchable
      onPress={() => senseClicked(item)}
      style={({ pressed }) => [styles.card, style, flags.length > 0 && styles.belowFlags, pressed && styles.pressed]}
    >
      <View style={styles.content}>
        <View style={styles.line}>
          <FixedText style={styles.number}>{index + 1}</FixedText>
          {entries}
        </View>
        {children}
      </View>
      <Icon name="ios-arrow-forward" size={18} color={StyleConstants.COLORS.LIGHT_GREY_3} />
      <View style={styles.flags}>
        {flags.map((name) => (
          <View key={name} style={styles.flag}>
            <Flag imgName={name} width={14} height={10} />
          </View>
        ))}
      </View>
    </Touchable>
  )
}

const { BORDER_RADIUS_SMALL, COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  card: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: PADDING_SMALL,
    marginHorizontal: PADDING_SMALL,
    marginBottom: PADDING_SMALL,
    padding: PADDING_MEDIUM,
    borderRadius: BORDER_RADIUS_SMALL,
    borderWidth: 1,
    borderColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.WHITE,
  },
  pressed: { opacity: 0.8 },
  belowFlags: { paddingTop: PADDING_MEDIUM + 12 },
  content: { flex: 1, gap: PADDING_SMALL },
  line: { flexDirection: 'row' },
  number: { minWidth: 24, fontFamily: FONT_FAMILIES.LARGE, fontSize: FONT_SIZES.LARGE, color: COLORS.DARK_GREY_2 },
  flags: { position: 'absolute', top: 0, end: PADDING_MEDIUM, flexDirection: 'row', gap: 2 },
  flag: {
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomStartRadius: BORDER_RADIUS_SMALL,
    borderBottomEndRadius: BORDER_RADIUS_SMALL,
    backgroundColor: COLORS.LIGHT_GREY_2,
  },
})
