import { Pressable, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import type { IconName } from '#/ui/pictures/icons'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

interface Props {
  text: string
  icon?: IconName
  /** What the chip stands for: handed to its callbacks. */
  language?: string
  onClick?: (language: string) => void
  onClose?: (language: string) => void
}

/** A grey pill. */
export function Chip({ text, icon, language = 'en', onClick, onClose }: Props) {
  const content = (
    <>
      {icon && <Disc icon={icon} />}
      <FixedText numberOfLines={1} style={styles.text}>
        {text}
      </FixedText>
      {onClose && (
        <Pressable
          role="button"
          aria-label={`${t('BUTTON__VERBARO_REMOVE_FROM_PRACTICE')}: ${text}`}
          hitSlop={12}
          onPress={() => onClose(language)}
        >
          <Disc icon="md-close" />
        </Pressable>
      )}
    </>
  )
  if (!onClick) return <View style={styles.chip}>{content}</View>
  return (
    <Touchable onPress={() => onClick(language)} hitSlop={8} style={styles.chip}>
      {content}
    </Touchable>
  )
}

const Disc = ({ icon }: { icon: IconName }) => (
  <View style={styles.disc}>
    <Icon name={icon} size={StyleConstants.FONT_SIZES_REDESIGN.SMALL} color="#e0e0e0" />
  </View>
)

const styles = StyleSheet.create({
  chip: {
    height: 28,
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 10,
    marginEnd: 4,
    marginBottom: 4,
    borderRadius: 14,
    backgroundColor: '#e0e0e0',
  },
  text: { flexShrink: 1, fontFamily: StyleConstants.FONT_FAMILIES.NORMAL, color: 'rgba(0,0,0,0.87)' },
  disc: {
    width: 16,
    height: 16,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#a6a6a6',
  },
})
