import { useState } from 'react'
import { Platform, Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { Icon } from '../pictures/Icon'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { FixedText } from '../texts/FixedText'
import { fits } from '../texts/fitWords'
import { Modal } from './Modal'

const LIMIT = Platform.OS === 'ios' ? 34 : 30

/** Shortens what doesn't fit a header. */
export const cutTitle = (title: string, kept = 28) => (title.length > LIMIT ? `${title.slice(0, kept)}...` : title)

interface TitleProps {
  title: string
  color?: string
  /** Leaves room for something below a title of two lines. */
  isLow?: boolean
}

export function HeaderTitle({ title, color, isLow }: TitleProps) {
  const text = cutTitle(title)
  const isSmall = isLow || !fits(text, FONT_SIZES_REDESIGN.HEADLINE_SMALL, TWO_LINES)
  // Some screens have a bar with buttons and no title.
  const role = text.trim() ? 'heading' : undefined
  return (
    <FixedText role={role} numberOfLines={2} style={[styles.title, isSmall && styles.small, color && { color }]}>
      {text}
    </FixedText>
  )
}

interface ListProps {
  titles: string[]
  current: number
  color?: string
  onSelect?: (index: number, title: string) => void
}

/** A title that is one of several: a tap lists them all. */
export function HeaderTitleList({ titles, current, color, onSelect }: ListProps) {
  const [isOpen, setOpen] = useState(false)
  const title = titles[current] ?? ''
  const close = () => setOpen(false)

  return (
    <>
      <Pressable role="button" aria-expanded={isOpen} onPress={() => setOpen(true)} style={styles.block}>
        <HeaderTitle title={title} color={color} isLow={!fits(title, FONT_SIZES_REDESIGN.HEADLINE_SMALL, ONE_LINE)} />
        <Icon
          name={isOpen ? 'chevron-up' : 'chevron-down'}
          size={FONT_SIZES_REDESIGN.SMALL}
          color={color ?? COLORS.GRAY_700}
        />
      </Pressable>
      <Modal transparent visible={isOpen} animationType="fade" onRequestClose={close}>
        <Pressable aria-hidden tabIndex={-1} onPress={close} style={StyleSheet.absoluteFill} />
        <View style={styles.list}>
          <ScrollView>
            {titles.map((each, index) => (
              <Pressable
                // biome-ignore lint/suspicious/noArrayIndexKey: two glossaries may have the same name
                key={index}
                role="option"
                aria-selected={index === current}
                onPress={() => {
                  close()
                  onSelect?.(index, each)
                }}
                style={({ pressed }) => [styles.row, pressed && styles.pressedRow]}
              >
                <HeaderTitle title={each} />
              </Pressable>
            ))}
          </ScrollView>
        </View>
      </Modal>
    </>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_SMALL, WINDOW_WIDTH } = StyleConstants
/** Between the header's buttons. */
const ONE_LINE = { width: WINDOW_WIDTH - 148, height: 23 }
const TWO_LINES = { ...ONE_LINE, height: 2 * ONE_LINE.height }

const styles = StyleSheet.create({
  title: {
    textAlign: 'center',
    fontFamily: FONT_FAMILIES_REDESIGN.HEADLINE_SMALL,
    fontSize: FONT_SIZES_REDESIGN.HEADLINE_SMALL,
    // Two lines fit the lowest header.
    lineHeight: 21,
    color: COLORS.GRAY_700,
    // Arabic and Thai letters reach below their line.
    paddingBottom: 4,
    marginBottom: -4,
  },
  small: { fontSize: 14, lineHeight: 16 },
  block: { maxWidth: '100%', alignItems: 'center', justifyContent: 'center', minHeight: 44, marginBottom: 2 },
  list: {
    position: 'absolute',
    top: ScreenMetrics.androidStatusBarHeight + ScreenMetrics.topAreaHeight + 4,
    maxHeight: 100 * ScreenMetrics.SafeAreaWithHeader.vh - PADDING_SMALL,
    start: 0.05 * WINDOW_WIDTH,
    width: 0.9 * WINDOW_WIDTH,
    borderRadius: 5,
    overflow: 'hidden',
    backgroundColor: COLORS.WHITE,
    boxShadow: '0 4px 24px rgba(33,33,33,0.25)',
  },
  row: { minHeight: 44, justifyContent: 'center', padding: PADDING_SMALL },
  pressedRow: { backgroundColor: COLORS.LIGHT_GREY_2 },
})
