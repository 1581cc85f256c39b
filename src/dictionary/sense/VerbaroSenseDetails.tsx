import { ActivityIndicator, type Animated, StyleSheet, View } from 'react-native'
import { LanguageTables } from '#/core/LanguageTables'
import { useStore } from '#/core/useStore'
import { useUserSettings } from '#/core/useUserSettings'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { StyleConstants } from '#/ui/StyleConstants'
import { languageName } from '../languages/languageName'
import { codesBeside } from '../senses'
import { DictionaryName } from '../word/DictionaryName'
import { Section, SensePage, type VerbaroSenseDetailsProps } from '../word/SensePage'
import { AudioPlayContainer, PLAY_BUTTON_SIZE } from './AudioPlayContainer'
import { LanguageChoice } from './LanguageChoice'
import { EnglishExplanations, Practice, Report, Translations } from './SenseSections'
import { usePronunciation } from './usePronunciation'
import { useSenseActions } from './useSenseActions'
import { VerbaroImageComponent } from './VerbaroImageComponent'

interface Props extends VerbaroSenseDetailsProps {
  translationClicked: (text: string, languageName: string) => void
}

/** One meaning of a word, to be read, heard and put into practice. */
export function VerbaroSenseDetails(props: Props) {
  const { item, wordItem, flag, languageCodes, allLocales, translationClicked, back, close } = props
  const { word, language } = wordItem
  const colorPrimary = useStore((store) => store.colorPrimary)
  const reportContent = useUserSettings().getReportContent()
  const shownCodes = language === 'ENGLISH' ? languageCodes : codesBeside(languageCodes, language)
  const { inDict, loadingInDict, canAdd, canReport, remove, begin, choice } = useSenseActions(props, shownCodes)
  const audioSource = usePronunciation(item, wordItem)
  const nameOf = (code = '') => languageName(allLocales, code)

  return (
    <View style={styles.screen}>
      <SensePage
        item={item}
        word={word}
        flag={flag}
        colorPrimary={colorPrimary}
        back={back}
        close={close}
        beside={(scale) => <Pronunciation source={audioSource} scale={scale} />}
        footer={
          canAdd && (
            <View style={styles.button}>
              <ButtonPrimary
                icon="add"
                text={t('BUTTON__VERBARO_ADD_TO_PRACTICE')}
                buttonPressed={() => begin('add')}
              />
            </View>
          )
        }
      >
        {!!item.dictionary && (
          <Section title={t('INFO__VERBARO_DICTIONARY')}>
            <DictionaryName id={item.dictionary} colorPrimary={colorPrimary} />
          </Section>
        )}
        <Practice {...{ item, wordItem, nameOf }} codes={inDict} isLoading={loadingInDict} onRemove={remove} />
        <Translations {...{ item, wordItem, shownCodes, allLocales }} onPress={translationClicked} />
        {languageCodes.includes('en') && <EnglishExplanations item={item} />}
        {!!item.imageFileId && (
          <Section title={t('INFO__VERBARO_IMAGE')}>
            <VerbaroImageComponent imageId={item.imageFileId} style={styles.picture} />
          </Section>
        )}
        {reportContent && canReport && <Report onPress={() => begin('report')} />}
      </SensePage>
      {choice && <LanguageChoice {...choice} nameOf={(name) => nameOf(LanguageTables.ATOL[name])} />}
    </View>
  )
}

interface PronunciationProps {
  /** '' for none, undefined while it is fetched. */
  source: string | undefined
  scale: Animated.AnimatedInterpolation<number>
}

function Pronunciation({ source, scale }: PronunciationProps) {
  const { logger } = useStore()
  const colorPrimary = useStore((store) => store.colorPrimary)
  if (source === undefined) return <ActivityIndicator style={styles.sound} color={COLORS.LIGHT_GREY_3} />
  return !!source && <AudioPlayContainer {...{ source, logger, colorPrimary }} style={{ transform: [{ scale }] }} />
}

const { COLORS, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1 },
  picture: { width: '100%', height: 250 },
  sound: { width: PLAY_BUTTON_SIZE, height: PLAY_BUTTON_SIZE },
  button: {
    padding: PADDING_MEDIUM,
    borderTopWidth: 1,
    borderTopColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.WHITE,
  },
})
