import { createRef } from 'react'
import {
  Platform,
  TextInput as PlatformTextInput,
  type StyleProp,
  StyleSheet,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { PromiseComponent } from '../PromiseComponent'
import { StyleConstants } from '../StyleConstants'
import { FixedText } from './FixedText'
import { Raised } from './Raised'

interface Props extends TextInputProps {
  label: string
  /** The text is counted against it, never cut: give `maxLength` for that. */
  characterRestriction?: number
  inputFontSize?: number
  containerStyle?: StyleProp<ViewStyle>
  /**
   * Cleans the typed text. The field shows the result only on blur: a keyboard that still composes a word may put blanks
   * between its syllables, and would add the word again if the text changed meanwhile.
   */
  clean?: (text: string) => string
  /** Keeps the text when the label changes. */
  noLabelDeletion?: boolean
}

interface State {
  text: string
  focused: boolean
}

/** The app's text field. */
export class TextInput extends PromiseComponent<Props, State> {
  state = { text: this.props.value ?? this.props.defaultValue ?? '', focused: false }
  private readonly field = createRef<PlatformTextInput>()

  componentDidUpdate(previous: Props) {
    if (`${previous.label}` !== `${this.props.label}` && !this.props.noLabelDeletion) this.clear()
  }

  focus() {
    this.field.current?.focus()
  }

  blur() {
    this.field.current?.blur()
  }

  private text() {
    const { value, clean } = this.props
    const { text, focused } = this.state
    return value === undefined || (focused && clean?.(text) === value) ? text : value
  }

  /** The label stands small above the text, else it fills the empty field. */
  private isRaised() {
    return this.state.focused || this.text() !== '' || !!this.props.placeholder
  }

  private clear() {
    if (this.text() === '') return
    this.field.current?.clear()
    this.change('')
  }

  private change = (text: string) => {
    const { clean, onChangeText } = this.props
    this.setState({ text })
    onChangeText?.(clean ? clean(text) : text)
  }

  render() {
    const { label, characterRestriction = 15, inputFontSize = 16, containerStyle, clean, ...others } = this.props
    const { focused } = this.state
    const { length } = this.text()
    const count = `${length} / ${characterRestriction}`
    const isTooLong = length > characterRestriction
    return (
      <View style={[styles.box, focused && styles.focusedBox, containerStyle]}>
        <Raised
          isRaised={this.isRaised()}
          lowered={{ translateY: 13, scale: 16 / 12 }}
          style={[styles.label, { transformOrigin: isLayoutRightToLeft() ? 'top right' : 'top left' }]}
        >
          <FixedText numberOfLines={1} style={[styles.labelText, focused && styles.focusedLabel]}>
            {label}
          </FixedText>
        </Raised>
        {/* The count shows when it starts to matter. */}
        {length > 0.8 * characterRestriction && (
          <FixedText style={[styles.count, isTooLong && styles.tooLong]}>{count}</FixedText>
        )}
        <PlatformTextInput
          aria-label={label}
          allowFontScaling={false}
          underlineColorAndroid="transparent"
          placeholderTextColor={StyleConstants.PLACEHOLDER_TEXT_COLOR}
          selectionColor={COLORS.DARK_GREY_2}
          {...others}
          value={clean ? this.text() : others.value}
          ref={this.field}
          style={[styles.input, { fontSize: inputFontSize }, focused && styles.focusedInput, others.style]}
          onChangeText={this.change}
          onFocus={(event) => {
            this.setState({ focused: true })
            others.onFocus?.(event)
          }}
          onBlur={(event) => {
            this.setState({ focused: false, text: this.props.value ?? this.state.text })
            others.onBlur?.(event)
          }}
        />
      </View>
    )
  }
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES_REDESIGN, PADDING_LARGE, PADDING_SMALL, WINDOW_WIDTH } =
  StyleConstants

const styles = StyleSheet.create({
  box: {
    width: '100%',
    maxWidth: WINDOW_WIDTH - 2 * PADDING_LARGE,
    height: 66,
    marginBottom: PADDING_SMALL,
    paddingTop: 8,
    borderRadius: BORDER_RADIUS_LARGE,
    borderWidth: 1,
    borderColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.WHITE,
  },
  focusedBox: { borderColor: COLORS.LIGHT_GREY_3 },
  label: { position: 'absolute', top: 8, start: 12, end: 12, pointerEvents: 'none' },
  // At rest it is drawn a third larger.
  labelText: { maxWidth: '75%', fontFamily: FONT_FAMILIES_REDESIGN.NORMAL, fontSize: 12, color: COLORS.LIGHT_GREY_3 },
  focusedLabel: { color: COLORS.DARK_GREY_2 },
  count: {
    position: 'absolute',
    top: 8,
    end: 12,
    fontFamily: FONT_FAMILIES_REDESIGN.NORMAL,
    fontSize: 12,
    color: COLORS.DARK_GREY_2,
  },
  tooLong: { color: COLORS.WRONG_ANSWER_RED },
  input: {
    flex: 1,
    paddingTop: 14,
    paddingBottom: 0,
    paddingHorizontal: 12,
    fontFamily: FONT_FAMILIES_REDESIGN.NORMAL,
    color: COLORS.DARK_GREY_3,
    // The box shows the focus. A browser would also align the text by its first letter, away from the label.
    ...(Platform.OS === 'web' && ({ outlineStyle: 'none', textAlign: 'start' } as object)),
  },
  // Android offers stored passwords only in a field that was laid out after its screen was attached. One that comes with
  // its screen was laid out before: an invisible change lays it out again.
  focusedInput: Platform.OS === 'android' ? { paddingBottom: 0.01 } : {},
})
