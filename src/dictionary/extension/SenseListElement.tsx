import { StyleSheet, View } from 'react-native'
import { StyleConstants } from '#/ui/StyleConstants'
import { shownTranslations } from '../senses'
import { Definition } from '../word/Definition'
import { DictionaryName } from '../word/DictionaryName'
import { SenseCard, type SenseListElementProps } from '../word/SenseCard'
import { Translation } from '../word/Translation'
import { FlagComponent } from './FlagComponent'

/** One meaning of a word, and the dictionary that it comes from. */
export function SenseListElement(props: SenseListElementProps) {
  const { item, languageCodes, allLocales, wordItem, colorPrimary } = props
  const readsEnglish = languageCodes.includes('en') || wordItem.language === 'ENGLISH'
  const entries = shownTranslations(item, languageCodes).map((name) => (
    <Translation key={name} sense={item} languageName={name} allLocales={allLocales} />
  ))
  return (
    <SenseCard
      {...props}
      entries={<View style={styles.entries}>{entries}</View>}
      Flag={FlagComponent}
      style={styles.card}
    >
      {readsEnglish && !!item.definition && <Definition text={item.definition} barColor={colorPrimary} />}
      <DictionaryName id={item.dictionary || undefined} colorPrimary={colorPrimary} />
    </SenseCard>
  )
}

const { BORDER_RADIUS_LARGE, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  card: { borderRadius: BORDER_RADIUS_LARGE },
  entries: { flex: 1, gap: PADDING_SMALL },
})
