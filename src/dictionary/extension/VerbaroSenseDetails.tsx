import { useEffect, useState } from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { LanguageTables } from '#/core/LanguageTables'
import { SharedStorageService } from '#/core/SharedStorageService'
import { t } from '#/texts/texts'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { languageName } from '../languages/languageName'
import { codesBeside, courseLanguages, interfaceCode, isUnderstood, shownTranslations } from '../senses'
import { Definition } from '../word/Definition'
import { DictionaryName } from '../word/DictionaryName'
import { Section, SensePage, type VerbaroSenseDetailsProps } from '../word/SensePage'
import { Translation } from '../word/Translation'
import { BottomSheet } from './BottomSheet'
import { ExtensionChip } from './ExtensionChip'
import type { ExtensionStore } from './ExtensionStore'
import { usePractice } from './usePractice'

interface Props extends VerbaroSenseDetailsProps {
  store: ExtensionStore
}

/** One meaning of a word, to be read and put into practice. */
export function VerbaroSenseDetails(props: Props) {
  const { store, item, wordItem, flag, languageCodes, allLocales, wikipediaUrl, back, close } = props
  const { word, language } = wordItem
  const { colorPrimary } = store
  /** Sponsors can switch the practice off. */
  const [dict, setDict] = useState<string | null>('active')
  useEffect(() => {
    new SharedStorageService().getSponsorDict().then(setDict, (error) => console.warn(error))
  }, [])

  const shownCodes = language === 'ENGLISH' ? languageCodes : codesBeside(languageCodes, language)
  const usedTranslations = courseLanguages(item, wordItem, shownCodes)
  const practice = usePractice({ store, item, wordItem, wikipediaUrl, usedTranslations, languageCodes })

  const nameOf = (code = '') => languageName(allLocales, code)

  function renderAddToPractice() {
    const isOwnWord = language === LanguageTables.LTOA[interfaceCode()]
    if (!isOwnWord && !isUnderstood(item))
      return <RegularText text={t('INFO__VERBARO_DICTIONARY_TO_FEW_INFORMATION')} />
    if (!store.user.getFirebaseId()) return <RegularText text={t('INFO__VERBARO_DICTIONARY_NOT_REGISTERED')} />
    if (practice.loadingInDict) return <ActivityIndicator style={styles.busy} color={colorPrimary} />
    return (
      <>
        <View style={styles.chips}>
          {practice.inDict.map((code) => (
            <ExtensionChip key={code} text={nameOf(code)} language={code} onClose={practice.removeFromDictionary} />
          ))}
          {practice.canAdd && (
            <ExtensionChip text={t('BUTTON__VERBARO_ADD_TO_PRACTICE')} icon="md-add" onClick={practice.addToPractice} />
          )}
        </View>
        {practice.error && <RegularText text={t(practice.error)} style={styles.error} />}
      </>
    )
  }

  const readsEnglish = languageCodes.includes('en')
  const translated = shownTranslations(item, shownCodes).filter((name) => name !== language)
  const { buttons = [] } = practice
  const titleStyle = [styles.title, { color: colorPrimary }]
  return (
    <>
      <SensePage item={item} word={word} flag={flag} colorPrimary={colorPrimary} back={back} close={close}>
        {dict !== 'inactive' && (
          <Section title={t('BUTTON__VERBARO_ADD_TO_PRACTICE')} titleStyle={titleStyle}>
            {renderAddToPractice()}
          </Section>
        )}
        {Object.keys(item.translations ?? {}).length > 0 && (
          <Section title={t('INFO__VERBARO_TRANSLATIONS')} titleStyle={titleStyle}>
            {translated.map((name) => (
              <Translation key={name} sense={item} languageName={name} allLocales={allLocales} />
            ))}
          </Section>
        )}
        {!!item.definition && readsEnglish && (
          <Section title={t('INFO__VERBARO_DEFINITION')} titleStyle={titleStyle}>
            <Definition text={item.definition} barColor={colorPrimary} />
          </Section>
        )}
        {readsEnglish && !!item.examples?.length && (
          <Section title={t('INFO__VERBARO_EXAMPLES')} titleStyle={titleStyle}>
            {item.examples.map(({ text }) => (
              <View key={text} style={styles.example}>
                <Definition text={text} />
              </View>
            ))}
          </Section>
        )}
        {!!item.dictionary && (
          <Section title={t('INFO__VERBARO_DICTIONARY')} titleStyle={titleStyle}>
            <DictionaryName id={item.dictionary} colorPrimary={colorPrimary} />
          </Section>
        )}
      </SensePage>
      {buttons.length > 0 && (
        <BottomSheet
          title={t('INFO__VERBARO_DICTIONARY_CHOOSE_DICTIONARY_TO_ADD')}
          rows={[
            ...buttons.map((name) => ({
              text: nameOf(LanguageTables.ATOL[name]),
              onPress: () => practice.save([name]),
            })),
            { text: t('INFO__VERBARO_DICTIONARY_ALL_COURSES'), onPress: () => practice.save(buttons) },
          ]}
          onGone={practice.hideButtons}
          onCancel={practice.cancel}
        />
      )}
    </>
  )
}

const { COLORS, FONT_SIZES, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  title: { fontSize: FONT_SIZES.NORMAL },
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
  busy: { alignSelf: 'flex-start', height: 28 },
  error: { color: COLORS.WRONG_ANSWER_RED },
  example: { padding: PADDING_SMALL, borderRadius: 8, backgroundColor: COLORS.LIGHT_GREY_2 },
})
