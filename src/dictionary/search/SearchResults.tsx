/*
 * Chooses what stands below the search field: a spinner, the list of hits, the start page or a
 * notice that nothing was found. The cases are tested in that order, and the first that fits wins.
 * It keeps no hits itself; the host passes them in together with the state of the search.
 */
import type { ComponentType, ReactNode } from 'react'
import { ActivityIndicator, FlatList } from 'react-native'
import { t } from '#/texts/texts'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { useOpening } from '#/ui/useOpening'
import type { DictionarySearchHit } from '../dictionaryRequests'
import { flagOf } from '../senses'
import type { ListElementProps } from './ListElement'
import { Notice } from './Notice'
import { SHORTEST } from './useWordSearch'

interface Props extends Pick<ListElementProps, 'userId' | 'allLocales' | 'filterLearnt' | 'wordClicked'> {
  filter: string
  data: DictionarySearchHit[]
  /**
   * Wins over the data, so hits of an earlier search are hidden while a new one runs.
   */
  loading: boolean
  /** Shown while the text is too short for a search. */
  start: ReactNode
  /** Where the button leads when there is no such word. */
  nothingFoundPressed: () => void
  colorPrimary: string
  ListElement: ComponentType<ListElementProps>
}

/** The found words, or why there are none. */
export function SearchResults(props: Props) {
  // What is left in row is the same for every list element and is spread into each.
  const { filter, data, loading, start, nothingFoundPressed, colorPrimary, ListElement, ...row } = props
  // As the key of the list: when it changes, React mounts a new list, which begins at the top and
  // not where the former one was scrolled to.
  const listKey = useOpening(data)
  if (loading)
    return (
      <Notice>
        <ActivityIndicator size="large" color={StyleConstants.COLORS.LIGHT_GREY_3} />
      </Notice>
    )
  if (data.length > 0)
    return (
      <FlatList
        key={listKey}
        data={data}
        keyExtractor={(_, index) => `entry${index}`}
        keyboardShouldPersistTaps="handled"
        renderItem={({ item }) => <ListElement {...row} wordItem={item} flag={flagOf(row.allLocales, item)} />}
      />
    )
  // Reached only without hits. A text too short to be searched must not be reported as not found.
  if (filter.length < SHORTEST) return start
  return (
    <Notice>
      <RegularText center text={t('INFO_DICTIONARY__ERROR_NO_LANG_FOUND')} />
      <ButtonSecondary
        text={t('INFO_DICTIONARY__ERROR_NO_LANG_FOUND_BUTTON_TEXT')}
        buttonPressed={nothingFoundPressed}
      />
    </Notice>
  )
}
