import { StyleSheet } from 'react-native'
import { useStore } from '#/core/useStore'
import { Button } from '../buttons/Button'
import { Icon } from '../pictures/Icon'
import { StyleConstants } from '../StyleConstants'
import { FixedText } from '../texts/FixedText'
import { FlagComponent } from './FlagComponent'

interface Props {
  name: string
  /** A key of the flags' pictures. */
  flag: string
  isSelected?: boolean
  /** A press shows others to choose from. */
  opensList?: boolean
  /** A press tells why it can't be chosen. */
  isBlocked?: boolean
  onPress: () => void
}

/** A language to choose, with its flag. */
export function LanguageEntry({ name, flag, isSelected = false, opensList, isBlocked, onPress }: Props) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  return (
    <Button
      aria-selected={isSelected}
      onPress={onPress}
      innerContainerStyle={[
        styles.face,
        isBlocked && styles.blocked,
        isSelected && [styles.selected, { borderColor: colorPrimary }],
      ]}
    >
      <FlagComponent imgName={flag} width={40} height={40} style={styles.flag} />
      <FixedText style={styles.name}>{name}</FixedText>
      {opensList && <Icon name="chevron-down" size={16} color={COLORS.GRAY_500} />}
      {isBlocked && <Icon name="md-information-circle-outline" size={28} color={COLORS.DARK_GREY_2} />}
    </Button>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  face: {
    minHeight: 72,
    justifyContent: 'flex-start',
    gap: PADDING_MEDIUM,
    paddingTop: 1,
    paddingHorizontal: PADDING_MEDIUM,
    backgroundColor: COLORS.WHITE,
    borderWidth: 1,
    borderBottomWidth: 2,
    borderColor: COLORS.LIGHT_GREY_2,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  /** The thicker frame takes its width from the padding, so that flag and name don't move. */
  selected: { borderWidth: 2, paddingTop: 0, paddingHorizontal: PADDING_MEDIUM - 1 },
  blocked: { opacity: 0.6, backgroundColor: COLORS.LIGHT_GREY_2 },
  flag: { width: 40, height: 40, overflow: 'hidden', borderRadius: 20 },
  name: {
    flex: 1,
    color: COLORS.DARK_GREY_3,
    fontFamily: FONT_FAMILIES_REDESIGN.HEADLINE_SMALL,
    fontSize: FONT_SIZES_REDESIGN.HEADLINE_SMALL,
  },
})
