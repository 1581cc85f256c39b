import { useRef } from 'react'
import { type GestureResponderEvent, Platform, StyleSheet, View } from 'react-native'
import { Directed } from '#/exercises/cards/Directed'
import { t } from '#/texts/texts'
import { StyleConstants } from '#/ui/StyleConstants'
import { DateFormat } from '#/ui/texts/DateFormat'
import { FixedText } from '#/ui/texts/FixedText'

interface Props {
  position: number
  duration: number
  /** Called while the finger moves; without a place when the system interrupts the touch. */
  onSeeking: (seconds?: number) => void
  onSeek: (seconds: number) => void
}

const STEP_SECONDS = 5
/** On iPhones, screen readers can't change a "slider". */
const ROLE = Platform.OS === 'ios' ? ({ accessibilityRole: 'adjustable' } as const) : ({ role: 'slider' } as const)
/** Phones have `accessibilityActions` instead. */
const KEYS: Record<string, number> = { ArrowLeft: -1, ArrowDown: -1, ArrowRight: 1, ArrowUp: 1 }

/** Shows how far a film has come, and moves it. Time runs from left to right in every language. */
export function SeekBar({ position, duration, onSeeking, onSeek }: Props) {
  const width = useRef(1)
  const at = ({ nativeEvent }: GestureResponderEvent) =>
    duration * Math.max(0, Math.min(1, nativeEvent.locationX / width.current))
  function step(direction = 0) {
    if (direction) onSeek(Math.max(0, Math.min(duration, position + direction * STEP_SECONDS)))
  }
  const played = `${duration ? Math.min(100, Math.round((1000 * position) / duration) / 10) : 0}%` as const
  return (
    <Directed direction="ltr" style={styles.row}>
      <FixedText style={styles.time}>{DateFormat.formatSecondsToMinutes(position)}</FixedText>
      <View
        {...ROLE}
        accessible
        tabIndex={0}
        aria-label={t('TITLE__PLAYBACK_POSITION')}
        aria-valuemin={0}
        aria-valuemax={Math.round(duration)}
        aria-valuenow={Math.round(position)}
        aria-valuetext={DateFormat.formatSecondsToMinutes(position)}
        {...{ onKeyDown: ({ key }: { key: string }) => step(KEYS[key]) }}
        accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
        onAccessibilityAction={({ nativeEvent }) => step(nativeEvent.actionName === 'increment' ? 1 : -1)}
        onLayout={({ nativeEvent }) => {
          width.current = nativeEvent.layout.width
        }}
        onStartShouldSetResponder={() => duration > 0}
        onResponderTerminationRequest={() => false}
        onResponderGrant={(event) => onSeeking(at(event))}
        onResponderMove={(event) => onSeeking(at(event))}
        onResponderRelease={(event) => onSeek(at(event))}
        onResponderTerminate={() => onSeeking()}
        style={styles.area}
      >
        <View style={styles.track}>
          <View style={[styles.played, { width: played }]} />
          <View style={[styles.thumb, { left: played }]} />
        </View>
      </View>
      <FixedText style={styles.time}>{DateFormat.formatSecondsToMinutes(duration)}</FixedText>
    </Directed>
  )
}

const { COLORS, FONT_FAMILIES } = StyleConstants

/** On computers with a touch screen, a long drag to the right would be the browser's way back. */
const onlyForUs = { touchAction: 'none' }

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  time: { minWidth: 40, textAlign: 'center', fontFamily: FONT_FAMILIES.NORMAL, fontSize: 12, color: COLORS.WHITE },
  area: { ...onlyForUs, flex: 1, height: 40, justifyContent: 'center' },
  track: { height: 4, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.5)', pointerEvents: 'none' },
  played: { height: 4, borderRadius: 2, backgroundColor: COLORS.WHITE },
  thumb: {
    position: 'absolute',
    top: -5,
    width: 14,
    height: 14,
    marginLeft: -7,
    borderRadius: 7,
    backgroundColor: '#fff',
  },
})
