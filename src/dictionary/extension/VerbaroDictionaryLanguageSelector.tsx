import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { t, tDynamic } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { interfaceCode } from '../senses'
import { BottomSheet } from './BottomSheet'
import type { ExtensionStore } from './ExtensionStore'
import { FlagComponent } from './FlagComponent'
import { ViewWithTitle } from './ViewWithTitle'

interface Props {
  store: ExtensionStore
  dictionaryLanguages: string[]
  /** Those that can be added. */
  choosableLanguages: string[]
  allLocales: LocaleTable
  back: () => void
  addDictionaryLanguage: (code: string) => void
  removeDictionaryLanguage: (code: string) => void
}

const nameOf = (code: string) => tDynamic(`GLOBAL_LANGUAGE__${code.toUpperCase()}`)

/** The languages in which the dictionary is searched. */
export function VerbaroDictionaryLanguageSelector(props: Props) {
  const { store, dictionaryLanguages, choosableLanguages, allLocales, back } = props
  const { addDictionaryLanguage, removeDictionaryLanguage } = props
  const [showLanguageSelection, setShowLanguageSelection] = useState(false)
  const flag = (code: string) => <FlagComponent imgName={allLocales[code]?.image ?? ''} width={60} height={40} />
  const offered = choosableLanguages.filter((code) => store.localesTranslations[code] && nameOf(code))

  return (
    <ViewWithTitle title={t('BUTTON_TITLE__DICTIONARY')} colorPrimary={store.colorPrimary} onBack={back}>
      <ScrollView contentContainerStyle={styles.content}>
        <RegularText text={t('TITLE_DICTIONARY_CHOOSE_LANGUAGE__DESC_TEXT')} />
        <HeadingSmall text={t('TITLE_DICTIONARY_CHOOSE_LANGUAGE__SUBTITLE_NATIVE_LANGUAGE')} />
        <View style={styles.chips}>{flag(interfaceCode())}</View>
        <HeadingSmall text={t('TITLE_DICTIONARY_CHOOSE_LANGUAGE__SUBTITLE_CHOOSE_MORE')} />
        <View style={styles.chips}>
          {dictionaryLanguages.map((code) => (
            <Touchable
              key={code}
              aria-label={`${t('BUTTON_BADGES__CLOSE')} ${nameOf(code)}`}
              onPress={() => removeDictionaryLanguage(code)}
            >
              {flag(code)}
              <View style={styles.cross}>
                <Icon name="md-close-circle" size={20} color={StyleConstants.COLORS.DARK_GREY_2} />
              </View>
            </Touchable>
          ))}
          {dictionaryLanguages.length < AppConfig.MAX_LANG_DICTIONARY && (
            <Touchable
              aria-label={t('INFO_DICTIONARY_CHOOSE_LANGUAGE__CHOOSE_NEW_LANGUAGE')}
              onPress={() => setShowLanguageSelection(true)}
              style={styles.add}
            >
              <Icon name="md-add-circle" size={24} color={StyleConstants.COLORS.DARK_GREY_2} />
            </Touchable>
          )}
        </View>
      </ScrollView>
      {showLanguageSelection && (
        <BottomSheet
          title={t('INFO_DICTIONARY_CHOOSE_LANGUAGE__CHOOSE_NEW_LANGUAGE')}
          rows={offered.map((code) => ({
            text: nameOf(code),
            onPress: (hidden) => void hidden.then(() => addDictionaryLanguage(code)),
          }))}
          onGone={() => setShowLanguageSelection(false)}
        />
      )}
    </ViewWithTitle>
  )
}

const { COLORS, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  content: { gap: PADDING_MEDIUM, padding: PADDING_MEDIUM },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: PADDING_MEDIUM },
  cross: { position: 'absolute', top: -8, end: -8, borderRadius: 10, backgroundColor: COLORS.WHITE },
  add: { width: 60, height: 40, alignItems: 'center', justifyContent: 'center', backgroundColor: COLORS.LIGHT_GREY_2 },
})
