import type { ComponentProps, ReactNode } from 'react'
import { ScrollView, type StyleProp, StyleSheet, type TextStyle, View } from 'react-native'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import type { DictionarySearchHit, DictionarySense } from '../dictionaryRequests'
import { joinTexts } from '../senses'
import { HEADER_ROOM, WordPage } from './WordPage'

/** What a search opens a meaning with. */
export interface VerbaroSenseDetailsProps {
  item: DictionarySense
  wordItem: DictionarySearchHit
  flag: string
  languageCodes: string[]
  allLocales: LocaleTable
  wikipediaUrl: string
  back: () => void
  close: () => void
}

interface Props extends Omit<ComponentProps<typeof WordPage>, 'details' | 'below' | 'children'> {
  item: DictionarySense
  /** Stands below what is scrolled. */
  footer?: ReactNode
  children: ReactNode
}

/** One meaning of a word, section by section. */
export const SensePage = ({ item, footer, children, ...header }: Props) => (
  <WordPage {...header} details={joinTexts(item.variants?.map(({ word }) => word))}>
    {(onScroll) => (
      <>
        <ScrollView contentContainerStyle={styles.content} scrollEventThrottle={30} onScroll={onScroll}>
          {children}
        </ScrollView>
        {footer}
      </>
    )}
  </WordPage>
)

interface SectionProps {
  title: string
  titleStyle?: StyleProp<TextStyle>
  children: ReactNode
}

export const Section = ({ title, titleStyle, children }: SectionProps) => (
  <View style={styles.section}>
    <FixedText role="heading" style={[styles.title, titleStyle]}>
      {title}
    </FixedText>
    {children}
  </View>
)

const { COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  content: { gap: PADDING_LARGE, padding: PADDING_MEDIUM, paddingTop: HEADER_ROOM + PADDING_SMALL },
  section: { gap: PADDING_SMALL },
  title: { fontFamily: FONT_FAMILIES.LARGE, fontSize: FONT_SIZES.SMALL, color: COLORS.DARK_GREY_1 },
})
