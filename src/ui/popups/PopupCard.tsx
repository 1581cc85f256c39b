import { type ReactNode, useState } from 'react'
import {
  Animated,
  Image,
  type ImageResizeMode,
  type ImageSourcePropType,
  type ImageStyle,
  Platform,
  Pressable,
  ScrollView,
  StyleSheet,
  TextInput,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { t } from '#/texts/texts'
import { DOUBLE_TAP_MS } from '../buttons/goBackOnce'
import { Animation, type AnimationSource } from '../pictures/Animation'
import { Icon } from '../pictures/Icon'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { setTestID } from '../setTestID'
import { FixedText } from '../texts/FixedText'
import { PressShield } from './PressShield'
import type { PopupButtonProps } from './popupButtons'
import { useDialog } from './useDialog'
import type { usePopupMotion } from './usePopupMotion'

/** What every popup can show, from the top down. Empty texts count as not given. */
export interface PopupContent {
  header?: string
  /** Played once. */
  popupAnimationPath?: AnimationSource
  preText?: string
  /** A packaged picture, or the address of a file. */
  picturePath?: ImageSourcePropType | string
  resize?: ImageResizeMode
  pictureSize?: string
  component?: ReactNode
  /** In place of `infoText`, for texts with markup. */
  infoTextComponent?: ReactNode
  infoText?: string
  /** Opens without a press: presses on its way in were meant for the screen below. */
  opensByItself?: boolean
}

/** The props of cards that close by their buttons. */
export interface ClosingPopupProps extends PopupContent, PopupButtonProps {
  /** Called when the card has left after a button or a tap beside it. */
  closePopUp: () => void
  /** Shows the x button, and is called when the card has left after it. */
  xClose?: () => void
  /** A tap beside the card closes it. */
  cancelable?: boolean
  popupBackgroundColor?: string
  /** The picture fills the card's width instead of keeping its shape. */
  stretchImage?: boolean
}

export interface PictureLook {
  box: ViewStyle
  picture: ImageStyle
}

/** How the pieces look; their order and behaviour are the same on every card. */
interface PopupLook {
  card: ViewStyle
  content: ViewStyle
  header: TextStyle
  animation: ViewStyle
  preText: TextStyle
  infoText: TextStyle
  infoTextComponent: ViewStyle
  component: ViewStyle
  feedback: TextStyle
  x?: ViewStyle
}

interface Props extends PopupContent {
  look: PopupLook
  picture: PictureLook
  pictureLocked?: boolean
  motion: ReturnType<typeof usePopupMotion>
  atBottom?: boolean
  backgroundColor?: string
  /** A tap beside the card. */
  onOutside?: () => void
  onX?: () => void
  /** Stands between the component and the text. */
  beforeText?: ReactNode
  /** The field for what people want to say. */
  feedback?: { text: string; placeholder?: string; onChange: (text: string) => void }
  /** The buttons. */
  children: ReactNode
}

/** The dimmed layer and on it the card of a popup. What is too high for the screen scrolls. */
export function PopupCard(props: Props) {
  const { look, motion, atBottom, backgroundColor, onOutside, onX, picturePath, feedback, infoText } = props
  const leave = onX ?? onOutside
  // As `PressShield` does for presses: the back key was meant for the screen below.
  const dialog = useDialog(leave && (() => motion.isNoticed && leave()))
  const [openedAt] = useState(() => performance.now())
  // The second tap on what has opened the popup closes nothing.
  const tapOutside = () => performance.now() - openedAt > DOUBLE_TAP_MS && onOutside?.()
  return (
    <View
      ref={dialog}
      role="dialog"
      aria-modal
      // An iPhone knows `aria-modal` only by this name.
      accessibilityViewIsModal
      aria-label={props.header || infoText || undefined}
      style={[StyleSheet.absoluteFill, styles.place, atBottom && styles.atBottom]}
    >
      <Animated.View style={[StyleSheet.absoluteFill, styles.layer, motion.layerStyle]}>
        {onOutside && (
          <Pressable
            aria-label={t('BUTTON_BADGES__CLOSE')}
            tabIndex={-1}
            onPress={tapOutside}
            style={StyleSheet.absoluteFill}
          />
        )}
      </Animated.View>
      <Animated.View style={[styles.card, look.card, !!backgroundColor && { backgroundColor }, motion.cardStyle]}>
        <ScrollView
          automaticallyAdjustKeyboardInsets
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
          bounces={false}
          contentContainerStyle={look.content}
        >
          {!!props.header && <FixedText style={[look.header, !!onX && styles.besideX]}>{props.header}</FixedText>}
          {!!props.popupAnimationPath && <Animation source={props.popupAnimationPath} style={look.animation} />}
          {!!props.preText && <FixedText style={look.preText}>{props.preText}</FixedText>}
          {!!picturePath && (
            <View style={[styles.pictureBox, props.picture.box]}>
              <Image
                source={typeof picturePath === 'string' ? { uri: picturePath } : picturePath}
                resizeMode={props.resize}
                style={[styles.picture, props.picture.picture]}
              />
              {props.pictureLocked && (
                <View style={[StyleSheet.absoluteFill, styles.veil]}>
                  <Icon name="md-lock" size={80} color={COLORS.WHITE} />
                </View>
              )}
            </View>
          )}
          {!!props.component && <View style={look.component}>{props.component}</View>}
          {props.beforeText}
          {props.infoTextComponent ? (
            <View style={look.infoTextComponent}>{props.infoTextComponent}</View>
          ) : (
            !!infoText && <FixedText style={look.infoText}>{infoText}</FixedText>
          )}
          {feedback && <Feedback {...feedback} style={look.feedback} />}
          {props.children}
        </ScrollView>
        {onX && (
          <Pressable
            {...setTestID('PopupClose')}
            role="button"
            aria-label={t('BUTTON_BADGES__CLOSE')}
            onPress={onX}
            style={({ pressed }) => [styles.x, look.x, pressed && styles.pressed]}
          >
            <Icon name="ios-close" size={X_SIZE} color={COLORS.DARK_GREY_2} />
          </Pressable>
        )}
      </Animated.View>
      <PressShield {...motion} />
    </View>
  )
}

/** Enter hides the keyboard. */
function Feedback({ text, placeholder, onChange, style }: NonNullable<Props['feedback']> & { style: TextStyle }) {
  const hint = placeholder || t('POPOVER__CANCEL_FEEDBACK_CONTENT_PLACEHOLDER')
  return (
    <TextInput
      {...setTestID('PopupTextInput')}
      multiline
      blurOnSubmit
      maxLength={AppConfig.LONGEST_MESSAGE}
      allowFontScaling={false}
      aria-label={hint}
      placeholder={hint}
      placeholderTextColor={StyleConstants.PLACEHOLDER_TEXT_COLOR}
      value={text}
      onChangeText={onChange}
      style={[styles.feedback, style]}
    />
  )
}

const { BORDER_RADIUS_LARGE, BORDER_RADIUS_SMALL, COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_LARGE } =
  StyleConstants
const X_SIZE = Platform.OS === 'ios' ? 40 : 36

const styles = StyleSheet.create({
  place: { zIndex: 1000, alignItems: 'center', justifyContent: 'center' },
  atBottom: { justifyContent: 'flex-end' },
  layer: { backgroundColor: 'rgba(0,0,0,0.8)' },
  card: {
    maxHeight: 100 * ScreenMetrics.SafeArea.vh - 2 * PADDING_LARGE,
    // The keyboard leaves less.
    flexShrink: 1,
    backgroundColor: COLORS.LIGHT_GREY_1,
    overflow: 'hidden',
  },
  pictureBox: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BORDER_RADIUS_SMALL,
    overflow: 'hidden',
  },
  picture: { borderRadius: BORDER_RADIUS_SMALL },
  veil: { alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(0,0,0,0.6)' },
  feedback: {
    marginTop: 10,
    padding: StyleConstants.HORIZONTAL_PADDING,
    borderWidth: 1,
    borderColor: COLORS.LIGHT_GREY_2,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.LIGHT_GREY_1,
    color: COLORS.DARK_GREY_3,
    fontFamily: FONT_FAMILIES_REDESIGN.TEXT,
    fontSize: FONT_SIZES_REDESIGN.TEXT,
    textAlignVertical: 'top',
    // A browser frames the focused field in black.
    ...(Platform.OS === 'web' && { outlineColor: COLORS.LIGHT_GREY_3 }),
  },
  x: {
    position: 'absolute',
    top: 0,
    end: 0,
    width: X_SIZE + 8,
    height: X_SIZE + 8,
    alignItems: 'center',
    justifyContent: 'center',
  },
  besideX: { marginHorizontal: X_SIZE },
  pressed: { opacity: 0.4 },
})
