import { useState } from 'react'
import { Keyboard, type KeyboardTypeOptions, StyleSheet, TextInput, View } from 'react-native'
import type { RegistrationEntry, SelectorItem } from '#/core/records/challenges'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { FixedText } from '#/ui/texts/FixedText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { CountryFlag } from './CountryFlag'
import { SelectorBottom } from './SelectorBottom'
import type { Answers } from './signUp'

interface PickFieldProps {
  question: string
  infoText: string
  items: readonly SelectorItem[]
  chosen?: SelectorItem
  /** The key of the flag beside the choice. */
  flag: string
  onChoose(item: SelectorItem): void
}

/** Shows the choice; a touch opens the list. */
export function PickField({ question, infoText, items, chosen, flag, onChoose }: PickFieldProps) {
  const [isOpen, setIsOpen] = useState(false)
  const close = () => {
    setIsOpen(false)
    Keyboard.dismiss()
  }
  return (
    <View>
      <HeadingSmall text={question} />
      <Touchable aria-label={question} aria-expanded={isOpen} onPress={() => setIsOpen(true)} style={styles.pick}>
        {!!flag && <CountryFlag country={flag} />}
        <FixedText style={styles.choice}>{localized(chosen?.name)}</FixedText>
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={16} color={COLORS.GRAY_500} />
      </Touchable>
      <SelectorBottom
        visible={isOpen}
        items={items}
        infoText={infoText}
        onCancel={close}
        onSelect={(item) => {
          onChoose(item)
          close()
        }}
      />
    </View>
  )
}

const keyboards: Partial<Record<RegistrationEntry['type'], KeyboardTypeOptions>> = {
  phone: 'phone-pad',
  email: 'email-address',
  text: 'default',
  textarea: 'default',
}

interface Props {
  form: readonly RegistrationEntry[]
  answers: Answers
  onAnswer(parameter: string, answer: SelectorItem | string): void
}

/** Questions and answers of a challenge's organisers, for the sign-up. */
export function RegistrationForm({ form, answers, onAnswer }: Props) {
  return form.map((entry, index) => {
    const { type, parameter = '', question, optional, placeholder, itemList, infoText, headline, infoArray } = entry
    const key = `${index}`
    const text = localized(question)
    if (type === 'select' && itemList?.length) {
      const chosen = answers[parameter] as SelectorItem | undefined
      return (
        <PickField
          key={key}
          question={optional ? text + t('OPTIONAL') : text}
          infoText={localized(infoText)}
          items={itemList}
          chosen={chosen}
          flag={chosen?.imagePath ?? ''}
          onChoose={(item) => onAnswer(parameter, item)}
        />
      )
    }
    if (type === 'faqs')
      return (
        <View key={key} style={styles.faqs}>
          <HeadingSmall text={localized(headline)} />
          {infoArray?.map((info) => (
            <View key={localized(info.heading)}>
              <BoldText text={localized(info.heading)} />
              <RegularText text={localized(info.text)} />
            </View>
          ))}
        </View>
      )
    const keyboardType = keyboards[type]
    if (!keyboardType) return null
    const isLong = type === 'textarea'
    const label = optional ? `${text} ${t('OPTIONAL')}` : text
    return (
      <View key={key}>
        <HeadingSmall text={label} />
        <TextInput
          aria-label={label}
          value={(answers[parameter] as string | undefined) ?? ''}
          onChangeText={(answer) => onAnswer(parameter, answer)}
          placeholder={isLong ? '' : (placeholder ?? '')}
          placeholderTextColor={COLORS.GRAY_400}
          keyboardType={keyboardType}
          autoCapitalize={type === 'email' ? 'none' : 'sentences'}
          multiline={isLong}
          style={[styles.input, isLong && styles.longInput]}
        />
      </View>
    )
  })
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_MEDIUM, PADDING_SMALL } =
  StyleConstants

const frame = {
  borderWidth: 1,
  borderColor: COLORS.GRAY_200,
  borderRadius: BORDER_RADIUS_LARGE,
  backgroundColor: COLORS.WHITE,
} as const
const text = { fontFamily: FONT_FAMILIES_REDESIGN.TEXT, fontSize: FONT_SIZES_REDESIGN.TEXT }

const styles = StyleSheet.create({
  pick: {
    ...frame,
    flexDirection: 'row',
    alignItems: 'center',
    gap: PADDING_MEDIUM,
    minHeight: 56,
    paddingHorizontal: PADDING_MEDIUM,
    paddingVertical: PADDING_SMALL,
  },
  choice: { ...text, flex: 1 },
  faqs: { gap: PADDING_SMALL },
  input: { ...frame, ...text, minHeight: 50, paddingHorizontal: PADDING_MEDIUM, color: COLORS.GRAY_700 },
  longInput: { height: 200, paddingVertical: PADDING_SMALL, textAlignVertical: 'top' },
})
