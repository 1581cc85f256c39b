import { useMemo } from 'react'
import { ActivityIndicator, Image, StyleSheet, Text, View } from 'react-native'
import type { EventModel } from '#/core/records/EventModel'
import { useStore } from '#/core/useStore'
import { isStreakAlive } from '#/people/streak'
import { getCurrentLocale } from '#/texts/texts'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { DateFormat } from '#/ui/texts/DateFormat'
import { FixedText, weightOf } from '#/ui/texts/FixedText'
import { useLoaded } from '#/ui/useLoaded'
import { useShown } from '#/ui/useShown'
import { TickerEventButtons } from '../buttons/TickerEventButtons'
import { UNTOLD } from './eventKinds'
import { getSymbolImagePath } from './eventPictures'
import { readEventText } from './eventRuns'
import { resolveEvent } from './tickerTexts'
import { useEventPicture } from './useEventPicture'

interface Props {
  event: EventModel
}

/** A key for lists, since an event has no key of its own. */
export const keyOfEvent = (event: EventModel) =>
  [event.getEventId(), event.getTimestamp(), event.getPairKey(), ...event.getEventValues()].join(' ')

/**
 * An event of the feed as a block of a list, for any screen: its words, its pictures and its buttons. It loads its
 * pictures again for another event object, so hand over the same one as long as nothing has changed.
 */
export function TickerEvent({ event }: Props) {
  const user = useStore((store) => store.user)
  const locale = getCurrentLocale()
  const picture = useEventPicture(event)
  // The event has grown older, and a streak may have ended.
  useShown()
  // biome-ignore lint/correctness/useExhaustiveDependencies: the words come in the language of the app
  const { text, runs, buttons } = useMemo(() => {
    const text = resolveEvent(event, user)
    return { text, ...readEventText(text) }
  }, [event, user, locale])

  return (
    <View style={styles.card}>
      <View style={styles.top}>
        <SymbolPicture event={event} />
        <FixedText style={styles.text}>
          {runs.map(({ text, isBold }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a text stay in their places
            <Text key={index} style={isBold && [styles.bold, weightOf(styles.bold)]}>
              {text}
            </Text>
          ))}
        </FixedText>
        <FixedText style={styles.age}>{DateFormat.howLong(event.getTimestamp())}</FixedText>
      </View>
      {picture === undefined ? (
        <View style={[styles.picture, styles.loading]}>
          <ActivityIndicator color="#000" />
        </View>
      ) : (
        !!picture && <Image source={{ uri: picture }} resizeMode="contain" style={styles.picture} />
      )}
      {text !== UNTOLD && <TickerEventButtons event={event} insideCount={buttons} />}
    </View>
  )
}

/** A flame marks a friend with whom the user plays every day. */
function SymbolPicture({ event }: Props) {
  const store = useStore()
  const { value: symbol } = useLoaded((isWanted) => getSymbolImagePath(event, store, isWanted), [event, store])
  const { picture, friendId = '' } = symbol ?? {}
  const hasStreak = useStore(({ streaks }) => isStreakAlive(streaks[friendId]))
  return (
    <View style={styles.symbol}>
      {picture && <Image source={picture} resizeMode="contain" style={styles.symbolPicture} />}
      {hasStreak && (
        <View style={styles.flame}>
          <Icon name="md-flame" size={15} color="#db3901" />
        </View>
      )}
    </View>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_MEDIUM, PADDING_SMALL, WINDOW_WIDTH } =
  StyleConstants
const SYMBOL = 40

const styles = StyleSheet.create({
  card: {
    alignSelf: 'stretch',
    marginBottom: PADDING_SMALL,
    paddingBottom: PADDING_SMALL,
    backgroundColor: COLORS.WHITE,
  },
  loading: { alignItems: 'center', justifyContent: 'center' },
  top: { flexDirection: 'row', alignItems: 'flex-start', padding: PADDING_MEDIUM, paddingBottom: PADDING_SMALL },
  symbol: { width: SYMBOL, height: SYMBOL, marginTop: 4, marginEnd: PADDING_SMALL },
  symbolPicture: { width: SYMBOL, height: SYMBOL, borderRadius: SYMBOL / 2 },
  flame: { position: 'absolute', end: 0, bottom: -5, width: 15, height: 15, alignItems: 'center' },
  text: {
    flex: 1,
    // Else a long word pushes the age out of the card.
    minWidth: 0,
    lineHeight: 24,
    color: COLORS.DARK_GREY_3,
    fontFamily: FONT_FAMILIES_REDESIGN.TEXT,
    fontSize: FONT_SIZES_REDESIGN.TEXT,
  },
  bold: { fontFamily: FONT_FAMILIES_REDESIGN.BOLD },
  age: {
    maxWidth: 80,
    marginStart: PADDING_SMALL,
    lineHeight: 24,
    textAlign: 'right',
    color: COLORS.DARK_GREY_1,
    fontFamily: FONT_FAMILIES_REDESIGN.SMALL,
    fontSize: FONT_SIZES_REDESIGN.SMALL,
  },
  picture: { width: '100%', height: 0.5625 * WINDOW_WIDTH, marginBottom: PADDING_SMALL },
})
