import { StyleSheet, View } from 'react-native'
import { StyleConstants } from '#/ui/StyleConstants'
import { useFilterLearnt } from '../sense/useFilterLearnt'
import { shownTranslations } from '../senses'
import { Definition } from './Definition'
import { SenseCard, type SenseListElementProps } from './SenseCard'
import { Translation } from './Translation'

/** One meaning of a word. Without translations, the definition takes their place. */
export function SenseListElement(props: SenseListElementProps) {
  const { item, languageCodes, allLocales, wordItem } = props
  const translated = shownTranslations(item, languageCodes)
  const readsEnglish = languageCodes.includes('en') || wordItem.language === 'ENGLISH'
  const definition = readsEnglish && !!item.definition && <Definition text={item.definition} />
  const entries = translated.map((name) => (
    <Translation key={name} sense={item} languageName={name} allLocales={allLocales} />
  ))
  return (
    <SenseCard
      {...props}
      filterLearnt={useFilterLearnt()}
      entries={<View style={styles.entries}>{entries.length > 0 ? entries : definition}</View>}
    >
      {entries.length > 0 && definition}
    </SenseCard>
  )
}

const { PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  entries: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: PADDING_MEDIUM, rowGap: PADDING_SMALL },
})
