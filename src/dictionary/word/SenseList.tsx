import type { ReactElement } from 'react'
import { Animated, SectionList, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import type { DictionarySense } from '../dictionaryRequests'
import type { SenseGroup } from '../senses'
import { HEADER_ROOM } from './WordPage'

interface Props {
  /** Missing while they are fetched. */
  groups?: SenseGroup[]
  scrollY: Animated.Value
  renderTitle: (title: string) => ReactElement
  /** `index` is the place within the group. */
  renderSense: (sense: DictionarySense, index: number) => ReactElement
}

/** The meanings of a word below its header. */
export function SenseList({ groups, scrollY, renderTitle, renderSense }: Props) {
  if (!groups) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
  if (groups.length === 0)
    return (
      <View style={styles.notice}>
        <RegularText center text={t('INFO__VERBARO_DICTIONARY_NO_RESULTS_SENSES')} />
      </View>
    )
  return (
    <SectionList
      sections={groups}
      keyExtractor={({ id }, index) => `id${id}${index}`}
      stickySectionHeadersEnabled={false}
      ListHeaderComponent={<View style={styles.room} />}
      scrollEventThrottle={16}
      onScroll={Animated.event([{ nativeEvent: { contentOffset: { y: scrollY } } }], { useNativeDriver: false })}
      renderSectionHeader={({ section }) => renderTitle(section.title)}
      renderItem={({ item, index }) => renderSense(item, index)}
    />
  )
}

const { PADDING_LARGE } = StyleConstants

const styles = StyleSheet.create({
  room: { height: HEADER_ROOM },
  notice: { flex: 1, justifyContent: 'center', paddingTop: HEADER_ROOM, paddingHorizontal: PADDING_LARGE },
})
