import { useState } from 'react'
import { FlatList, StyleSheet, View } from 'react-native'
import { Touchable } from '#/ui/buttons/Touchable'
import { Modal } from '#/ui/layout/Modal'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'

interface Props {
  title: string
  /** What is chosen now. */
  value: string
  options: readonly string[]
  onChoose(index: number): void
  /** The back key, which an open list would swallow. */
  onBack(): void
}

/** A box with the current choice; a touch lists all others. The list closes with a choice. */
export function Choice({ title, value, options, onChoose, onBack }: Props) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <View>
      <HeadingSmall text={title} style={styles.title} />
      <Touchable
        aria-label={title}
        aria-expanded={isOpen}
        onPress={() => setIsOpen(true)}
        style={({ pressed }) => [styles.box, pressed && styles.pressed]}
      >
        <FixedText numberOfLines={1} style={[styles.text, styles.value]}>
          {value}
        </FixedText>
        <Icon name="chevron-down" size={16} color={COLORS.GRAY_500} />
      </Touchable>
      <Modal transparent visible={isOpen} animationType="fade" onRequestClose={onBack}>
        <View style={styles.backdrop}>
          <View style={styles.list}>
            <FlatList
              data={options}
              initialNumToRender={15}
              keyExtractor={(_, index) => `${index}`}
              renderItem={({ item, index }) => (
                <Touchable
                  onPress={() => {
                    setIsOpen(false)
                    onChoose(index)
                  }}
                  style={({ pressed }) => [styles.row, pressed && styles.pressed]}
                >
                  <FixedText style={[styles.text, item === value && styles.chosen]}>{item}</FixedText>
                </Touchable>
              )}
            />
          </View>
        </View>
      </Modal>
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_MEDIUM, PADDING_SMALL } =
  StyleConstants
const { SafeArea, SafeAreaWithHeader } = ScreenMetrics

const styles = StyleSheet.create({
  title: { marginBottom: PADDING_SMALL, color: COLORS.GRAY_700 },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    paddingHorizontal: PADDING_MEDIUM,
    backgroundColor: COLORS.WHITE,
    borderWidth: 1,
    borderColor: COLORS.GRAY_200,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  pressed: { backgroundColor: COLORS.LIGHT_GREY_2 },
  value: { flex: 1 },
  text: {
    fontFamily: FONT_FAMILIES_REDESIGN.TEXT,
    fontSize: FONT_SIZES_REDESIGN.TEXT,
    color: COLORS.GRAY_700,
  },
  chosen: { fontFamily: FONT_FAMILIES_REDESIGN.BOLD },
  backdrop: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(33, 33, 33, 0.5)' },
  list: {
    width: 80 * SafeArea.vw,
    height: 60 * SafeAreaWithHeader.vh,
    overflow: 'hidden',
    backgroundColor: COLORS.WHITE,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  row: { minHeight: 48, justifyContent: 'center', paddingHorizontal: PADDING_MEDIUM },
})
