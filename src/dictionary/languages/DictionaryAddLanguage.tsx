import { useState } from 'react'
import { FlatList, Image, Platform, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Touchable } from '#/ui/buttons/Touchable'
import { FlagImages } from '#/ui/courses/FlagImages'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { SmallText } from '#/ui/texts/SmallText'
import { Overlay } from '../Overlay'
import type { SelectableLanguage } from './dictionaryLanguages'

interface Props {
  languages: SelectableLanguage[]
  color: string
  onAddLanguagesClicked: (languages: SelectableLanguage[]) => void
  onCancelClicked: () => void
}

/** The sheet in which the learner ticks up to three languages. */
export function DictionaryAddLanguage({ languages, color, onAddLanguagesClicked, onCancelClicked }: Props) {
  const [rows, setRows] = useState(languages)

  function toggle({ langCode, selected }: SelectableLanguage) {
    const isFull = rows.filter((row) => row.selected).length >= AppConfig.MAX_LANG_DICTIONARY
    if (!selected && isFull) return
    setRows(rows.map((row) => (row.langCode === langCode ? { ...row, selected: !selected } : row)))
  }

  const title = t('INFO_DICTIONARY__ERROR_NO_LANG_FOUND_BUTTON_TEXT')
  return (
    <Overlay label={title} onGone={onCancelClicked} cardStyle={styles.card}>
      {(close) => (
        <>
          <HeadingSmall text={title} style={styles.title} />
          <FlatList
            data={rows}
            keyExtractor={({ langCode }) => langCode}
            initialNumToRender={12}
            renderItem={({ item }) => (
              <Touchable
                role="checkbox"
                aria-checked={item.selected}
                onPress={() => toggle(item)}
                style={({ pressed }) => [styles.row, pressed && styles.pressed]}
              >
                <Image source={FlagImages[item.image]} resizeMode="cover" style={styles.flag} />
                <SmallText text={item.language} style={styles.name} />
                {item.selected && <Icon name="md-checkmark" size={TICK_SIZE} color={color} />}
              </Touchable>
            )}
          />
          <View style={styles.button}>
            <ButtonPrimary
              text={t('BUTTON__SAVE')}
              colorPrimary={color}
              buttonPressed={() => {
                onAddLanguagesClicked(rows)
                close()
              }}
            />
          </View>
        </>
      )}
    </Overlay>
  )
}

const { COLORS, PADDING_MEDIUM } = StyleConstants
const TICK_SIZE = Platform.OS === 'ios' ? 33 : 30

const styles = StyleSheet.create({
  card: { maxHeight: '70%' },
  title: { margin: PADDING_MEDIUM, marginEnd: 46 },
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: PADDING_MEDIUM,
    paddingHorizontal: PADDING_MEDIUM,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: COLORS.LIGHT_GREY_3,
  },
  pressed: { backgroundColor: COLORS.LIGHT_GREY_2 },
  flag: { width: 40, height: 40, borderRadius: 20 },
  name: { flex: 1 },
  button: { padding: PADDING_MEDIUM },
})
