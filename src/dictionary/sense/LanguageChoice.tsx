import { ScrollView, StyleSheet } from 'react-native'
import type { TextKey } from '#/texts/texts'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { Overlay } from '../Overlay'

export type Purpose = 'add' | 'report'

interface Props {
  type: Purpose
  /** By the dictionary's names. */
  languages: string[]
  nameOf: (languageName: string) => string
  onChoice: (languages: string[]) => void
  /** Called when the card has left, after a choice too. */
  onGone: () => void
}

const texts: Record<Purpose, [title: TextKey, question: TextKey]> = {
  add: ['TITLE_DICTIONARY__ADD_WORD', 'INFO__VERBARO_DICTIONARY_CHOOSE_DICTIONARY_TO_ADD'],
  report: ['DESCRIPTION_SETTINGS__REPORT_DICTIONARY', 'INFO__VERBARO_DICTIONARY_CHOOSE_DICTIONARY_TO_REPORT'],
}

/** Asks for which language a word is to be learnt, or a report is meant. */
export function LanguageChoice({ type, languages, nameOf, onChoice, onGone }: Props) {
  const [title, question] = texts[type]
  return (
    <Overlay label={t(title)} onGone={onGone} cardStyle={styles.card}>
      {(close) => (
        <ScrollView contentContainerStyle={styles.content}>
          <HeadingSmall text={t(title)} style={styles.title} />
          <RegularText center text={t(question)} />
          {languages.map((name) => (
            <ButtonSecondary key={name} text={nameOf(name)} buttonPressed={() => close(() => onChoice([name]))} />
          ))}
          {type === 'add' && (
            <ButtonPrimary
              text={t('INFO__VERBARO_DICTIONARY_ALL_COURSES')}
              buttonPressed={() => close(() => onChoice(languages))}
            />
          )}
        </ScrollView>
      )}
    </Overlay>
  )
}

const styles = StyleSheet.create({
  card: { maxWidth: 500 },
  content: { gap: StyleConstants.PADDING_MEDIUM, padding: StyleConstants.PADDING_MEDIUM },
  title: { marginEnd: 30 },
})
