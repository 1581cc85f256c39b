import { type ReactNode, useRef, useState } from 'react'
import { Animated, FlatList, ScrollView, StyleSheet, View } from 'react-native'
import type { GameConstants } from '#/core/GameConstants'
import { type TextKey, t } from '#/texts/texts'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { Touchable } from '#/ui/buttons/Touchable'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { useDialog } from '#/ui/popups/useDialog'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { useOnce } from '#/ui/useOnce'
import { type EmojiCategory, useEmojis } from '../emojis'
import { Emojis } from '../views/EmojiView'
import { Sticker } from '../views/Sticker'

type StickerSets = typeof GameConstants.ALL_STICKER_CATEGORYS

interface Props {
  visible: boolean
  /** The sticker sets to choose from, in the order of their tabs. */
  unlockedCategorys: Partial<StickerSets>
  /** Each is called when the board has closed. */
  emojiPressed(emojiName: string): void
  stickerPressed(stickerNumber: number): void
  back(): void
}

/** In the order of their tabs, with what a screen reader calls them. */
const EMOJI_CATEGORIES: [category: EmojiCategory, name: TextKey][] = [
  ['people', 'EMOJI_CATEGORY__PEOPLE'],
  ['nature', 'EMOJI_CATEGORY__NATURE'],
  ['food', 'EMOJI_CATEGORY__FOOD'],
  ['activities', 'EMOJI_CATEGORY__ACTIVITIES'],
  ['travel', 'EMOJI_CATEGORY__TRAVEL'],
  ['objects', 'EMOJI_CATEGORY__OBJECTS'],
  ['symbols', 'EMOJI_CATEGORY__SYMBOLS'],
  ['flags', 'EMOJI_CATEGORY__FLAGS'],
]

/** Where a player picks an emoji or a sticker after a match. It opens on the list that was chosen last. */
export function EmojiBoard({ visible, ...props }: Props) {
  const [category, setCategory] = useState<string>('people')
  return visible ? <Board {...props} category={category} setCategory={setCategory} /> : null
}

interface BoardProps extends Omit<Props, 'visible'> {
  category: string
  setCategory(category: string): void
}

function Board({ unlockedCategorys, emojiPressed, stickerPressed, back, category, setCategory }: BoardProps) {
  const emojis = useEmojis()
  /** Part of the list's key: a tap on the chosen tab scrolls back to the top. */
  const [taps, setTaps] = useState(0)
  const presence = useRef(new Animated.Value(0)).current
  const isLeaving = useRef(false)

  function move(toValue: number, then?: () => void) {
    Animated.timing(presence, { toValue, duration: 200, useNativeDriver: NATIVE_DRIVER }).start(then)
  }
  useOnce(() => {
    move(1)
    return () => presence.stopAnimation()
  })

  function close(then: () => void) {
    if (isLeaving.current) return
    isLeaving.current = true
    move(0, then)
  }
  const dialog = useDialog(() => close(back))

  function choose(name: string) {
    setCategory(name)
    setTaps(taps + 1)
  }

  const sets = Object.values(unlockedCategorys)
  const stickers = sets.find((set) => set.name === category)
  const translateY = presence.interpolate({ inputRange: [0, 1], outputRange: [-100 * vh, 0] })
  return (
    <View
      ref={dialog}
      role="dialog"
      aria-modal
      accessibilityViewIsModal
      aria-label={t('BUTTON_SEND_EMOJI')}
      style={styles.board}
    >
      <Animated.View style={[StyleSheet.absoluteFill, styles.veil, { opacity: presence }]} />
      <Animated.View style={{ transform: [{ translateY }] }}>
        <View style={styles.card}>
          <View style={styles.tabs}>
            <ScrollView horizontal showsHorizontalScrollIndicator={false} role="tablist">
              {sets.map(({ name, coverSticker }, index) => (
                <Tab
                  key={name}
                  label={`${t('TITLE__STICKER').trim()} ${index + 1}`}
                  isSelected={name === category}
                  onSelect={() => choose(name)}
                >
                  <Sticker stickerNumber={coverSticker} size={13 * vw} />
                </Tab>
              ))}
              {EMOJI_CATEGORIES.map(([name, label]) => (
                <Tab key={name} label={t(label)} isSelected={name === category} onSelect={() => choose(name)}>
                  <Emojis emojiName={emojis?.categories[name][1] ?? ''} style={styles.tabEmoji} />
                </Tab>
              ))}
            </ScrollView>
          </View>
          {stickers ? (
            <Grid
              key={`${category} ${taps}`}
              items={stickers.stickerNumbers}
              columns={3}
              render={(stickerNumber) => (
                <Sticker
                  stickerNumber={stickerNumber}
                  size={21 * vw}
                  touchable
                  stickerPressed={() => close(() => stickerPressed(stickerNumber))}
                />
              )}
            />
          ) : (
            emojis && (
              <Grid
                key={`${category} ${taps}`}
                items={emojis.categories[category as EmojiCategory]}
                columns={5}
                render={(emojiName) => (
                  <Emojis
                    emojiName={emojiName}
                    style={styles.emoji}
                    touchable
                    emojiPressed={() => close(() => emojiPressed(emojiName))}
                  />
                )}
              />
            )
          )}
        </View>
        <View style={styles.cancel}>
          <ButtonSecondary text={t('GLOBAL__CANCEL')} buttonPressed={() => close(back)} />
        </View>
      </Animated.View>
    </View>
  )
}

interface TabProps {
  label: string
  isSelected: boolean
  onSelect(): void
  children: ReactNode
}

function Tab({ label, isSelected, onSelect, children }: TabProps) {
  return (
    <Touchable
      role="tab"
      aria-label={label}
      aria-selected={isSelected}
      onPress={onSelect}
      style={({ pressed }) => [styles.tab, pressed && styles.pressed]}
    >
      {children}
      {isSelected && <View style={styles.selection} />}
    </Touchable>
  )
}

interface GridProps<Item> {
  items: readonly Item[]
  columns: number
  render(item: Item): ReactNode
}

/**
 * Builds its rows when they come into view: some categories have hundreds of emojis. In the browser, a list that begins
 * empty never gets further than its first rows: show this one when the items are there.
 */
function Grid<Item extends string | number>({ items, columns, render }: GridProps<Item>) {
  return (
    <FlatList
      data={items}
      keyExtractor={String}
      numColumns={columns}
      initialNumToRender={Math.ceil(25 / columns)}
      windowSize={3}
      renderItem={({ item }) => (
        <View style={columns === 3 ? styles.stickerCell : styles.emojiCell}>{render(item)}</View>
      )}
      contentContainerStyle={styles.grid}
      style={styles.list}
    />
  )
}

const { COLORS, WINDOW_WIDTH } = StyleConstants
const vw = WINDOW_WIDTH / 100
const vh = ScreenMetrics.AllArea.vh - 0.2

const styles = StyleSheet.create({
  board: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  veil: { backgroundColor: 'rgba(0,0,0,0.6)' },
  card: { width: 80 * vw, height: 50 * vh, borderRadius: 5, overflow: 'hidden', backgroundColor: COLORS.WHITE },
  tabs: { backgroundColor: COLORS.LIGHT_GREY_1, borderBottomWidth: 1, borderBottomColor: COLORS.LIGHT_GREY_2 },
  tab: { width: 15 * vw, height: 15 * vw, alignItems: 'center', justifyContent: 'center' },
  tabEmoji: { fontSize: 8 * vw, lineHeight: Math.round(10 * vw), textAlign: 'center' },
  pressed: { opacity: 0.7 },
  selection: { position: 'absolute', bottom: 0, width: 15 * vw, height: 5, backgroundColor: COLORS.DARK_GREY_1 },
  list: { flex: 1 },
  grid: { alignItems: 'center' },
  stickerCell: { width: 25 * vw, height: 25 * vw, alignItems: 'center', justifyContent: 'center' },
  emojiCell: { width: 15 * vw },
  emoji: { width: 15 * vw, fontSize: 8 * vw, lineHeight: Math.round(13.5 * vw), textAlign: 'center' },
  cancel: { width: 80 * vw, marginTop: 2 * vh },
})
