import { useNavigation } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { Animated, StyleSheet } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { useStore } from '#/core/useStore'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { codesBeside, groupSenses, joinPoses, type SenseGroup } from '../senses'
import { type DictionarySearchHit, type DictionarySense, VerbaroService } from '../VerbaroService'
import { SectionHeader } from './SectionHeader'
import { SenseList } from './SenseList'
import { SenseListElement } from './SenseListElement'
import { WordPage } from './WordPage'

interface Props {
  wordItem: DictionarySearchHit
  flag: string
  allLocales: LocaleTable
  languageCodes: string[]
  sponsorDictionaries: string[]
  senseClicked: (sense: DictionarySense) => void
  /** Whoever saves a sense keeps the link to the word's article. */
  wikipediaLinkChanged: (link: string) => void
  back: () => void
  close: () => void
}

/** A word with all its meanings. */
export function VerbaroDetails(props: Props) {
  const { wordItem, flag, allLocales, languageCodes, sponsorDictionaries, senseClicked, back, close } = props
  const { wikipediaLinkChanged } = props
  const { word, language, poses, contentLink = '' } = wordItem
  const { logger } = useStore()
  const colorPrimary = useStore((store) => store.colorPrimary)
  const userId = useStore((store) => store.user.getFirebaseId())
  const navigation = useNavigation()
  const [scrollY] = useState(() => new Animated.Value(0))
  const [groups, setGroups] = useState<SenseGroup[]>()
  const shownCodes = codesBeside(languageCodes, language)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the page is made anew for each word
  useEffect(() => {
    let isShown = true
    wikipediaLinkChanged(contentLink)
    new VerbaroService(logger)
      .senses(word, language, languageCodes, poses ?? [], sponsorDictionaries)
      .then(({ senses = [] }) => isShown && setGroups(groupSenses(senses, shownCodes)))
    return () => {
      isShown = false
    }
  }, [])

  const article = !!contentLink && !AppConfig.HIDE_WIKIPEDIA_LINK && (
    <Touchable role="link" onPress={() => navigation.navigate('Webview', { href: contentLink })} style={styles.link}>
      <Icon name="wikipedia" size={22} color={StyleConstants.COLORS.DARK_GREY_2} />
      <FixedText style={styles.linkText}>{ENCYCLOPAEDIA}</FixedText>
    </Touchable>
  )
  return (
    <WordPage
      word={word}
      flag={flag}
      details={joinPoses(poses)}
      scrollY={scrollY}
      colorPrimary={colorPrimary}
      back={() => {
        wikipediaLinkChanged('')
        back()
      }}
      close={close}
      below={article}
    >
      <SenseList
        groups={groups}
        scrollY={scrollY}
        renderTitle={(title) => <SectionHeader title={title} />}
        renderSense={(item, index) => (
          <SenseListElement
            item={item}
            index={index}
            languageCodes={shownCodes}
            allLocales={allLocales}
            wordItem={wordItem}
            userId={userId}
            senseClicked={senseClicked}
          />
        )}
      />
    </WordPage>
  )
}

const ENCYCLOPAEDIA = 'Wikipedia'
const { COLORS, FONT_FAMILIES, FONT_SIZES } = StyleConstants

const styles = StyleSheet.create({
  link: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  linkText: { fontFamily: FONT_FAMILIES.NORMAL, fontSize: FONT_SIZES.XSMALL, color: COLORS.DARK_GREY_2 },
})
