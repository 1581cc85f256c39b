import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import type { Logger } from '#/core/Logger'
import type { Navigation } from '#/core/navigationRef'
import type { WordModel } from '#/core/records/WordModel'
import { openLink } from '#/platform/links'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitWords } from '#/ui/texts/fitWords'
import { SentenceRow } from './SentenceRow'
import { TranslationOverlay } from './TranslationOverlay'
import { canTranslate } from './translateToken'
import { useLookUp } from './useLookUp'
import { WordHeading } from './WordHeading'
import { BLOCK_WIDTH, wordBlock } from './WordWithSentence'

interface Props {
  word: WordModel
  /** The course's language by its long name. */
  language?: string
  colorPrimary: string
  navigation?: Navigation
  logger: Logger
  /** The upper corner of the link, for cards that need the other one themselves. */
  linkCorner?: 'start' | 'end'
}

/** A word with all that a learner may want to know. A touch on a piece of its sentence shows what that means. */
export function WordWithTranslation({
  word,
  language = '',
  colorPrimary,
  navigation,
  logger,
  linkCorner = 'end',
}: Props) {
  const { block, lookUp, search, close } = useLookUp(language, logger)
  const [width, setWidth] = useState(0)
  const sentences = word.getPhrase() ? [word.getPhrase(), word.getPhraseTransliteration()].filter(Boolean) : []
  const translation = word.getTranslationOrDefinition()
  const sentenceTranslation = word.getPhraseTranslation()
  const link = word.getLink()

  return (
    <View ref={block} style={wordBlock.block} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <WordHeading word={word} colorPrimary={colorPrimary} />
      {sentences.map((sentence) => (
        <SentenceRow
          key={sentence}
          sentence={sentence}
          onPress={canTranslate() ? (piece) => search(sentence, piece) : undefined}
          chosen={lookUp?.sentence === sentence ? lookUp.index : undefined}
          chosenColor={colorPrimary}
        />
      ))}
      {!!(translation || sentenceTranslation) && (
        <View style={styles.translations}>
          {!!translation && translation !== '-' && <Translation text={translation} size={HEADLINE_SMALL} />}
          {!!sentenceTranslation && <Translation text={sentenceTranslation} size={TEXT} />}
        </View>
      )}
      {/^https?:\/\//i.test(link) && (
        <Touchable
          aria-label={link}
          onPress={() => (navigation ? navigation.navigate('Webview', { href: link }) : void openLink(link))}
          hitSlop={8}
          style={[styles.link, { [linkCorner]: 0 }]}
        >
          <Icon name="external-link" size={22} color={colorPrimary} />
        </Touchable>
      )}
      {lookUp?.anchor && (
        <TranslationOverlay anchor={lookUp.anchor} width={width} text={lookUp.translations} onPress={close} />
      )}
    </View>
  )
}

const Translation = ({ text, size }: { text: string; size: number }) => (
  <FixedText style={[styles.translation, { fontSize: fitWords(text, size, BLOCK_WIDTH) }]}>{text}</FixedText>
)

const { COLORS, FONT_FAMILIES, PADDING_SMALL } = StyleConstants
const { HEADLINE_SMALL, TEXT } = StyleConstants.FONT_SIZES_REDESIGN

const styles = StyleSheet.create({
  translations: {
    alignSelf: 'stretch',
    alignItems: 'center',
    marginTop: PADDING_SMALL,
    paddingTop: PADDING_SMALL,
    borderTopWidth: 1,
    borderTopColor: '#dddddd',
  },
  translation: {
    textAlign: 'center',
    fontFamily: FONT_FAMILIES.NORMAL,
    color: COLORS.DARK_GREY_2,
  },
  link: { position: 'absolute', top: 0 },
})
