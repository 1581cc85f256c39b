import { type ComponentType, type ReactNode, useRef, useState } from 'react'
import { SectionList, StyleSheet, View } from 'react-native'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { t } from '#/texts/texts'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { useOnce } from '#/ui/useOnce'
import { useReconnection } from '#/ui/useReconnection'
import type { DictionarySearchHit, DictionarySense, DictionarySensesResult } from '../dictionaryRequests'
import { NoConnection } from '../search/Notice'
import { codesBeside, joinTexts, type SenseGroup } from '../senses'
import type { VerbaroService } from '../VerbaroService'
import type { SenseListElementProps } from './SenseCard'
import { HEADER_ROOM, WordPage } from './WordPage'

/** What a search opens a word with. */
export interface VerbaroDetailsProps {
  wordItem: DictionarySearchHit
  flag: string
  allLocales: LocaleTable
  languageCodes: string[]
  sponsorDictionaries: string[]
  senseClicked: (sense: DictionarySense) => void
  /** Takes the link to the word's article, to save it with a sense. */
  wikipediaLinkChanged: (link: string) => void
  back: () => void
  close: () => void
}

interface Props extends VerbaroDetailsProps {
  service: Pick<VerbaroService, 'senses'>
  groupSenses: (senses: readonly DictionarySense[], codes: readonly string[]) => SenseGroup[]
  onAnswer: (answer: DictionarySensesResult) => void
  /** Stands in the lower corner of the header. */
  below?: ReactNode
  colorPrimary: string
  userId: string
  SectionHeader: ComponentType<{ title: string }>
  SenseListElement: ComponentType<SenseListElementProps>
}

/** A word with all its meanings, as the app and the extension show it. */
export function WordDetails(props: Props) {
  const { wordItem, flag, allLocales, languageCodes, sponsorDictionaries, colorPrimary, userId, below } = props
  const { service, groupSenses, onAnswer, senseClicked, wikipediaLinkChanged, back, close } = props
  const { SectionHeader, SenseListElement } = props
  const { word, language, poses } = wordItem
  const [groups, setGroups] = useState<SenseGroup[]>()
  const [hasFailed, setHasFailed] = useState(false)
  const shownCodes = codesBeside(languageCodes, language)

  const isShown = useRef(false)
  async function load() {
    setHasFailed(false)
    // The service's client has logged its failure.
    const answer = await service
      .senses(word, language, languageCodes, poses ?? [], sponsorDictionaries)
      .catch(() => undefined)
    if (!isShown.current) return
    setHasFailed(!answer)
    if (!answer) return
    setGroups(groupSenses(answer.senses ?? [], shownCodes))
    onAnswer(answer)
  }
  useOnce(() => {
    isShown.current = true
    void load()
    return () => {
      isShown.current = false
    }
  })
  useReconnection(hasFailed, () => void load())

  return (
    <WordPage
      word={word}
      flag={flag}
      details={joinTexts(poses)}
      colorPrimary={colorPrimary}
      back={() => {
        wikipediaLinkChanged('')
        back()
      }}
      close={close}
      below={below}
    >
      {(onScroll) =>
        hasFailed ? (
          <NoConnection />
        ) : !groups ? (
          <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
        ) : groups.length === 0 ? (
          <View style={styles.notice}>
            <RegularText center text={t('INFO__VERBARO_DICTIONARY_NO_RESULTS_SENSES')} />
          </View>
        ) : (
          <SectionList
            sections={groups}
            keyExtractor={({ id }, index) => `id${id}${index}`}
            stickySectionHeadersEnabled={false}
            ListHeaderComponent={<View style={styles.room} />}
            scrollEventThrottle={16}
            onScroll={onScroll}
            renderSectionHeader={({ section }) => <SectionHeader title={section.title} />}
            renderItem={({ item, index }) => (
              <SenseListElement
                item={item}
                index={index}
                languageCodes={shownCodes}
                allLocales={allLocales}
                wordItem={wordItem}
                colorPrimary={colorPrimary}
                userId={userId}
                senseClicked={senseClicked}
              />
            )}
          />
        )
      }
    </WordPage>
  )
}

const styles = StyleSheet.create({
  room: { height: HEADER_ROOM },
  notice: {
    flex: 1,
    justifyContent: 'center',
    paddingTop: HEADER_ROOM,
    paddingHorizontal: StyleConstants.PADDING_LARGE,
  },
})
