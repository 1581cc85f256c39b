import { useEffect, useState } from 'react'
import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { LanguageTables } from '#/core/LanguageTables'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { directionOf } from '#/exercises/cards/cutSentence'
import { Directed } from '#/exercises/cards/Directed'
import { useLookUp } from '#/exercises/cards/useLookUp'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { useOpening } from '#/ui/useOpening'
import { TappableWords } from './TappableWords'
import { TranslatedText } from './TranslatedText'
import { usePictures } from './usePictures'

/** An article in the course's language; each of its words can be translated. */
export function ArticleComponent(screen: ScreenProps<'ArticleComponent'>) {
  return <Article key={useOpening(screen.route.params.article)} {...screen} />
}

function Article({ navigation, route }: ScreenProps<'ArticleComponent'>) {
  const { course, article, onBack } = route.params
  const store = useStore()
  const colorPrimary = useStore((current) => current.colorPrimary)
  const language = course.getLanguage()
  const { block, lookUp, search, close } = useLookUp(language, store.logger)
  const content = article.content ?? []
  const pictures = usePictures(
    content.flatMap(({ image }) => image || []),
    'error_downloading_article_image',
  )
  if (!pictures) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />

  const askToClose = () =>
    navigation.navigate('NavigateablePopupCenter', {
      header: t('POPUP_TITLE__CANCEL_ARTICLE_QUESTION'),
      infoText: t('POPUP_TEXT__CANCEL_ARTICLE_QUESTION'),
      primaryColoredButton: 2,
      cancelable: true,
      blockBackNavigationPrimary: true,
      primaryButtonText: t('GLOBAL__YES'),
      primaryButtonAfterClose: onBack,
      secondaryButtonText: t('GLOBAL__NO'),
      secondaryButtonStyle: 'secondary',
    })
  const description = localized(article.description, LanguageTables.LLONGTOL[language] ?? 'default')
  return (
    <View style={styles.screen}>
      <Header
        title={t('TITLE__ARTICLE')}
        colorPrimary={colorPrimary}
        onCloseLeft={askToClose}
        sponsorRight={store.sponsor}
      />
      <ScrollView style={{ flex: 1 }} contentContainerStyle={styles.content}>
        {description !== '' && (
          <Directed direction={directionOf(description)}>
            <BoldText text={description} />
          </Directed>
        )}
        <TranslatedText block={block} lookUp={lookUp} onClose={close} style={styles.items}>
          {content.map(({ id, text, image }) => {
            if (!text) return image && pictures[image] ? <ArticlePicture key={id} uri={pictures[image]} /> : null
            const words = text.split(' ')
            return (
              <TappableWords
                key={id}
                words={words.map((word) => ({ text: word, color: COLORS.DARK_GREY_3 }))}
                onPress={(index, element) => search(String(id), { text: words[index], index, element })}
              />
            )
          })}
        </TranslatedText>
      </ScrollView>
      <SafeAreaContainer>
        <ButtonPrimary wraps text={t('BUTTON__SKIP_ARTICLE')} buttonPressed={onBack} />
      </SafeAreaContainer>
    </View>
  )
}

/** Takes the picture's own shape, so that its corners are round and not those of an empty frame. */
function ArticlePicture({ uri }: { uri: string }) {
  const [aspectRatio, setAspectRatio] = useState(LINE / HIGHEST)
  useEffect(() => {
    // Without its size, it still fits into the frame.
    Image.getSize(
      uri,
      (width, height) => setAspectRatio(width / height),
      () => {},
    )
  }, [uri])
  const width = Math.min(LINE, HIGHEST * aspectRatio)
  return <Image source={{ uri }} resizeMode="contain" style={[styles.picture, { width, aspectRatio }]} />
}

const { BORDER_RADIUS_LARGE, COLORS, HORIZONTAL_PADDING, PADDING_LARGE, PADDING_MEDIUM, WINDOW_WIDTH } = StyleConstants
const LINE = WINDOW_WIDTH - 2 * HORIZONTAL_PADDING
const HIGHEST = 150

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: {
    gap: PADDING_MEDIUM,
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingTop: PADDING_MEDIUM,
    // Room for the translation of a word in the last line.
    paddingBottom: 80,
  },
  items: { gap: PADDING_LARGE },
  picture: { alignSelf: 'center', borderRadius: BORDER_RADIUS_LARGE },
})
