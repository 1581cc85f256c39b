import { Image, Pressable, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { FlagImages } from '#/ui/courses/FlagImages'
import { Icon } from '#/ui/pictures/Icon'
import type { IconName } from '#/ui/pictures/icons'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

interface Props {
  text: string
  flagName?: string
  /** Shown instead of a flag. */
  icon?: IconName
  /** Makes the whole chip a button. */
  onClick?: () => void
  /** Adds a cross. */
  onClose?: () => void
}

/** A language as a white pill. */
export function FlagChip({ text, flagName = '', icon, onClick, onClose }: Props) {
  const content = (
    <>
      {icon ? (
        <Icon name={icon} size={20} color={StyleConstants.COLORS.GRAY_300} />
      ) : (
        <Image source={FlagImages[flagName]} resizeMode="cover" style={styles.flag} />
      )}
      <FixedText numberOfLines={1} style={styles.text}>
        {text}
      </FixedText>
    </>
  )
  if (onClick)
    return (
      <Touchable onPress={onClick} style={({ pressed }) => [styles.chip, pressed && styles.pressed]}>
        {content}
      </Touchable>
    )
  return (
    <View style={styles.chip}>
      {content}
      {onClose && (
        <Pressable role="button" aria-label={`${t('BUTTON_BADGES__CLOSE')} ${text}`} hitSlop={12} onPress={onClose}>
          <Icon name="times-circle" size={20} color={StyleConstants.COLORS.GRAY_300} />
        </Pressable>
      )}
    </View>
  )
}

const { BORDER_RADIUS_SMALL, COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_SMALL, WINDOW_WIDTH } =
  StyleConstants

const styles = StyleSheet.create({
  chip: {
    height: 32,
    maxWidth: WINDOW_WIDTH - 32,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    margin: PADDING_SMALL,
    paddingHorizontal: PADDING_SMALL,
    borderRadius: BORDER_RADIUS_SMALL,
    backgroundColor: COLORS.WHITE,
  },
  pressed: { backgroundColor: COLORS.LIGHT_GREY_2 },
  flag: { width: 20, height: 20, borderRadius: 10 },
  text: {
    flexShrink: 1,
    fontFamily: FONT_FAMILIES_REDESIGN.BUTTON,
    fontSize: FONT_SIZES_REDESIGN.TEXT,
    color: COLORS.DARK_GREY_2,
  },
})
