import { useNavigation } from '@react-navigation/native'
import { useState } from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { LanguageTables } from '#/core/LanguageTables'
import { useStore } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import type { TextKey } from '#/texts/texts'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Touchable } from '#/ui/buttons/Touchable'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { useLoaded } from '#/ui/useLoaded'
import { Chip } from '../languages/Chip'
import { languageName } from '../languages/languageName'
import {
  canBeAdded,
  codesBeside,
  courseLanguages,
  firstTranslation,
  interfaceCode,
  isUnderstood,
  openLanguages,
  shownTranslations,
} from '../senses'
import { Definition } from '../word/Definition'
import { DictionaryName } from '../word/DictionaryName'
import { Section, SensePage, type VerbaroSenseDetailsProps } from '../word/SensePage'
import { Translation } from '../word/Translation'
import { AudioPlayContainer, PLAY_BUTTON_SIZE } from './AudioPlayContainer'
import { LanguageChoice, type Purpose } from './LanguageChoice'
import { addSense, importSenses, languagesWith, removeSense, reportOf } from './personalSenses'
import { usePronunciation } from './usePronunciation'
import { VerbaroImageComponent } from './VerbaroImageComponent'

interface Props extends VerbaroSenseDetailsProps {
  translationClicked: (text: string, languageName: string) => void
}

const tell = (title: TextKey, text: TextKey) => alert(t(title), t(text), [{ text: t('ALERT__OK') }])

/** The learner's languages in which the sense is trained, and what changes them. */
function useOwnLanguages(item: Props['item']) {
  const store = useStore()
  const userId = useStore((current) => current.user.getFirebaseId())
  const [isChanging, setIsChanging] = useState(false)
  const { value: inDict = [], isLoading, retry } = useLoaded(() => languagesWith(userId, item), [])

  /** Shows the page as busy while the cloud is asked for something. */
  async function change(work: () => Promise<void>) {
    if (!store.isConnected) return tell('ALERT__ERROR_TITLE', 'ALERT__NO_CONNECTION_MESSAGE')
    setIsChanging(true)
    try {
      await work()
    } catch (error) {
      store.logger.logWarning(error)
    }
    retry()
    setIsChanging(false)
  }
  return { inDict, loadingInDict: isLoading || isChanging, change }
}

/** One meaning of a word, to be read, heard and put into practice. */
export function VerbaroSenseDetails(props: Props) {
  const { item, wordItem, flag, languageCodes, allLocales, wikipediaUrl, translationClicked, back, close } = props
  const { word, language } = wordItem
  const store = useStore()
  const colorPrimary = useStore((current) => current.colorPrimary)
  const userId = useStore((current) => current.user.getFirebaseId())
  const reportContent = useStore((current) => current.reportContent)
  const navigation = useNavigation()
  const { inDict, loadingInDict, change } = useOwnLanguages(item)
  const [choice, setChoice] = useState<{ type: Purpose; languages: string[] }>()
  const audioSource = usePronunciation(item, wordItem)

  const shownCodes = language === 'ENGLISH' ? languageCodes : codesBeside(languageCodes, language)
  const offered = courseLanguages(item, wordItem, shownCodes)
  const open = openLanguages(item, offered, wordItem, inDict)
  const nameOfCode = (code = '') => languageName(allLocales, code)

  const add = (languages: string[]) =>
    change(async () => {
      const { written, isTooLong } = await addSense(store, item, wordItem, wikipediaUrl, languages)
      if (isTooLong && languages.length > 1)
        tell(
          'INFO__VERBARO_DICTIONARY_ONE_OR_MORE_WORDS_TOO_LONG_TITLE',
          'INFO__VERBARO_DICTIONARY_ONE_OR_MORE_WORDS_TOO_LONG',
        )
      else if (isTooLong) tell('INFO__VERBARO_DICTIONARY_WORD_TOO_LONG_TITLE', 'INFO__VERBARO_DICTIONARY_WORD_TOO_LONG')
      if (written.length > 0) await importSenses(store, written)
    })

  /** Reports lie in the cloud under these names, whatever the learner reads. */
  const reportedName = (code: string) => TranslationsHelper.translateLocale(code, store.getLocalesTranslations())
  const report = ([name]: string[]) =>
    navigation.navigate('ContentReportPopup', reportOf(item, wordItem, name, store.user.getLocale(), reportedName))

  /** Once all languages have the word, each of them can be meant. */
  const reportable = open.length > 0 ? open : openLanguages(item, offered, wordItem, [])
  const actions = { add, report }
  function ask(type: Purpose) {
    const languages = type === 'add' ? open : reportable
    if (languages.length > 1) setChoice({ type, languages })
    else if (languages.length === 1) void actions[type](languages)
  }

  const translated = shownTranslations(item, shownCodes).filter((name) => name !== language)
  const readsEnglish = languageCodes.includes('en')
  const isOwnWord = language === LanguageTables.LTOA[interfaceCode()]
  const canAdd = isUnderstood(item) && !loadingInDict && !!userId && canBeAdded(offered, open, inDict)

  return (
    <View style={styles.screen}>
      <SensePage
        item={item}
        word={word}
        flag={flag}
        colorPrimary={colorPrimary}
        back={back}
        close={close}
        beside={(scale) =>
          audioSource === undefined ? (
            <ActivityIndicator style={styles.sound} color={StyleConstants.COLORS.LIGHT_GREY_3} />
          ) : (
            !!audioSource && (
              <AudioPlayContainer
                source={audioSource}
                logger={store.logger}
                colorPrimary={colorPrimary}
                style={{ transform: [{ scale }] }}
              />
            )
          )
        }
        footer={
          canAdd && (
            <View style={styles.button}>
              <ButtonPrimary
                icon="add"
                text={t('BUTTON__VERBARO_ADD_TO_PRACTICE')}
                colorPrimary={colorPrimary}
                buttonPressed={() => ask('add')}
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
        {!isOwnWord && !isUnderstood(item) ? (
          <Section title={t('BUTTON__VERBARO_ADD_TO_PRACTICE')}>
            <RegularText text={t('INFO__VERBARO_DICTIONARY_TO_FEW_INFORMATION')} />
          </Section>
        ) : !userId ? (
          <Section title={t('BUTTON__VERBARO_ADD_TO_PRACTICE')}>
            <RegularText text={t('INFO__VERBARO_DICTIONARY_NOT_REGISTERED')} />
          </Section>
        ) : (
          <OwnLanguages
            codes={inDict}
            isLoading={loadingInDict}
            nameOf={nameOfCode}
            onRemove={(code) => void change(() => removeSense(store, item, code))}
          />
        )}
        {Object.keys(item.translations ?? {}).length > 0 && (
          <Section title={t('INFO__VERBARO_TRANSLATIONS')}>
            {translated.map((name) => (
              <Touchable
                key={name}
                role="link"
                onPress={() => translationClicked(firstTranslation(item, name), name)}
                style={({ pressed }) => [styles.translation, pressed && styles.pressed]}
              >
                <Translation sense={item} languageName={name} allLocales={allLocales} isLink />
              </Touchable>
            ))}
          </Section>
        )}
        {readsEnglish && <EnglishExplanations item={item} />}
        {!!item.imageFileId && (
          <Section title={t('INFO__VERBARO_IMAGE')}>
            <VerbaroImageComponent imageId={item.imageFileId} style={styles.picture} />
          </Section>
        )}
        {reportContent && reportable.length > 0 && (
          <Section title={t('DESCRIPTION_SETTINGS__REPORT_DICTIONARY')}>
            {userId ? (
              <View style={styles.chips}>
                <Chip
                  text={t('DESCRIPTION_SETTINGS__REPORT_DICTIONARY')}
                  icon="md-information-circle-outline"
                  onClick={() => ask('report')}
                />
              </View>
            ) : (
              <RegularText text={t('INFO__VERBARO_DICTIONARY_NOT_REGISTERED')} />
            )}
          </Section>
        )}
      </SensePage>
      {choice && (
        <LanguageChoice
          {...choice}
          nameOf={(name) => nameOfCode(LanguageTables.ATOL[name])}
          colorPrimary={colorPrimary}
          onChoice={(languages) => void actions[choice.type](languages)}
          onGone={() => setChoice(undefined)}
        />
      )}
    </View>
  )
}

interface OwnLanguagesProps {
  codes: readonly string[]
  isLoading: boolean
  nameOf: (code: string) => string
  onRemove: (code: string) => void
}

/** In which of the learner's languages the sense is trained already. */
function OwnLanguages({ codes, isLoading, nameOf, onRemove }: OwnLanguagesProps) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  if (!isLoading && codes.length === 0) return null
  return (
    <Section title={t('TITLE_DICTIONARY__ALREADY_ADDED_FOR_THESE_LANGUAGES')}>
      {isLoading ? (
        <ActivityIndicator style={styles.busy} color={colorPrimary} />
      ) : (
        <View style={styles.chips}>
          {codes.map((code) => (
            <Chip key={code} text={nameOf(code)} language={code} onClose={() => onRemove(code)} />
          ))}
        </View>
      )}
    </Section>
  )
}

const EnglishExplanations = ({ item }: Pick<Props, 'item'>) => (
  <>
    {!!item.definition && (
      <Section title={t('INFO__VERBARO_DEFINITION')}>
        <Definition text={item.definition} />
      </Section>
    )}
    {!!item.examples?.length && (
      <Section title={t('INFO__VERBARO_EXAMPLES')}>
        {item.examples.map(({ text }) => (
          <Definition key={text} text={text} />
        ))}
      </Section>
    )}
  </>
)

const { COLORS, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
  busy: { alignSelf: 'flex-start', height: 28 },
  translation: { minHeight: 32, justifyContent: 'center' },
  pressed: { opacity: 0.6 },
  picture: { width: '100%', height: 250 },
  sound: { width: PLAY_BUTTON_SIZE, height: PLAY_BUTTON_SIZE },
  button: {
    padding: PADDING_MEDIUM,
    borderTopWidth: 1,
    borderTopColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.WHITE,
  },
})
