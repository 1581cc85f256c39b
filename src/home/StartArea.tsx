import { Platform, StyleSheet, View } from 'react-native'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { ButtonTraining } from '#/ui/buttons/ButtonTraining'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

/** Returns "+50" for more than fifty. */
export const bubbleText = (count: number) => (count > 50 ? '+50' : String(count))

interface Props {
  text: string
  onStart: () => void
  /** Without it, there is no button for settings. */
  onSettings?: () => void
  dueWords?: number
}

/** The way into the next training, over the end of a list. */
export function StartArea({ text, onStart, onSettings, dueWords = 0 }: Props) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  return (
    <BottomFade>
      {onSettings && (
        <View style={{ flex: 1 }}>
          <ButtonSecondary text={DOTS} label={t('TITLE_SETTINGS')} fontSize={24} buttonPressed={onSettings} />
        </View>
      )}
      <View style={{ flex: 4 }}>
        <ButtonTraining text={text} buttonPressed={onStart} />
        {dueWords > 0 && (
          <View style={[styles.bubble, { backgroundColor: colorPrimary }]}>
            <FixedText style={styles.count}>{bubbleText(dueWords)}</FixedText>
          </View>
        )}
      </View>
    </BottomFade>
  )
}

/** Lies over the end of a list, which shines through at its upper edge. */
export function BottomFade({ children }: { children?: React.ReactNode }) {
  return <View style={[styles.area, fade]}>{children}</View>
}

const { COLORS, FONT_FAMILIES, HORIZONTAL_PADDING, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const DOTS = '...'
/** How much of a list lies under it. */
export const START_AREA_HEIGHT = 54 + 2 * PADDING_MEDIUM

const gradient = 'linear-gradient(to bottom, rgba(255,255,255,0), #fff 40%)'
const fade = Platform.OS === 'web' ? { backgroundImage: gradient } : { experimental_backgroundImage: gradient }

const styles = StyleSheet.create({
  area: {
    position: 'absolute',
    bottom: 0,
    start: 0,
    end: 0,
    flexDirection: 'row',
    gap: PADDING_SMALL,
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingTop: PADDING_MEDIUM,
    paddingBottom: PADDING_SMALL,
    pointerEvents: 'box-none',
  },
  bubble: {
    position: 'absolute',
    top: -PADDING_SMALL,
    end: -PADDING_SMALL,
    minWidth: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: COLORS.LIGHT_GREY_1,
    pointerEvents: 'none',
  },
  count: { fontSize: 14, fontFamily: FONT_FAMILIES.NORMAL, color: COLORS.WHITE },
})
