import { useIsFocused } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { FlatList, Pressable, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import { AppConfig } from '#/core/AppConfig'
import { EVENT_NAMES } from '#/core/eventNames'
import type { ScreenProps } from '#/core/routes'
import { clearNotifications, updateEvents } from '#/core/state/actions'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { readRequest } from '#/people/friendship'
import { t } from '#/texts/texts'
import { SegmentedControl } from '#/ui/buttons/SegmentedControl'
import { Header } from '#/ui/layout/Header'
import { Animation } from '#/ui/pictures/Animation'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { useShown } from '#/ui/useShown'
import { useFriends } from '../friends/useFriends'
import { openAddress } from './openAddress'
import { keyOfEvent, TickerEvent } from './TickerEvent'
import type { EventCategory } from './tickerTexts'

/** The feed: what the app has to tell, and the news of the user's sponsor. */
export function Ticker({ navigation }: ScreenProps) {
  const store = useStore()
  const { stateContainer } = store
  const sponsor = useStore((store) => store.sponsor)
  const ticker = useSelector((state: AppState) => state.ticker)
  const { loading, generalEvents, sponsorEvents, generalNotifications, sponsorNotifications } = ticker
  const [category, setCategory] = useState<EventCategory>('GENERAL')
  const isGeneral = category === 'GENERAL'
  const friends = useFriends() ?? {}
  // A request that was accepted on another device may still stand in the feed.
  const events = (isGeneral ? generalEvents : sponsorEvents).filter(
    (event) => !Object.hasOwn(friends, readRequest(event).friendId),
  )

  // Another window may have stored more events.
  useShown(() => void stateContainer.dispatch(updateEvents(store.user)))

  // The tab stays mounted while another one is focused.
  const isFocused = useIsFocused()
  const unseen = (isGeneral ? generalNotifications : sponsorNotifications).length
  useEffect(() => {
    if (isFocused && unseen > 0) stateContainer.dispatch(clearNotifications(category))
  }, [stateContainer, category, isFocused, unseen])

  return (
    <View style={styles.screen}>
      <Header title={t('TITLE__NOTIFICATIONS')} sponsorRight={sponsor} />
      <SegmentedControl
        buttons={[
          {
            text: t('SEGMENT_BUTTON__GENERAL'),
            numbers: generalNotifications.length,
            onPress: () => setCategory('GENERAL'),
          },
          {
            text: sponsor.getName() ?? '',
            numbers: sponsorNotifications.length,
            onPress: () => setCategory('SPONSOR'),
          },
        ]}
      />
      {loading ? (
        <View style={styles.center}>
          <Animation loop source={AppConfig.MASCOT_MAP.loadingAnimation} style={styles.animation} />
        </View>
      ) : (
        <FlatList
          key={category}
          data={events}
          // Two milestones can come at the same moment. Counted from the oldest, a new event leaves the other cards alone.
          keyExtractor={(event, index) => `${keyOfEvent(event)} ${events.length - index}`}
          renderItem={({ item }) => <TickerEvent event={item} />}
          initialNumToRender={6}
          contentContainerStyle={styles.list}
          ListHeaderComponent={isGeneral ? null : <SponsorLinks navigation={navigation} />}
          ListEmptyComponent={
            <View style={isGeneral ? styles.center : undefined}>
              <FixedText style={styles.empty}>{t('TICKER__NO_NOTIFICATIONS_GENERAL')}</FixedText>
            </View>
          }
        />
      )}
    </View>
  )
}

function SponsorLinks({ navigation }: Pick<ScreenProps, 'navigation'>) {
  const { logger } = useStore()
  const links = useStore((store) => store.sponsor).getLinks()
  const open = (url: string) => {
    logger.logEvent(EVENT_NAMES.SPONSOR_LINK_OPENED, { url })
    openAddress(navigation, url)
  }
  return (
    <View style={styles.links}>
      {links?.map(({ text, url }) => (
        <Pressable
          key={`${text} ${url}`}
          role="link"
          onPress={() => open(url)}
          style={({ pressed }) => [styles.link, pressed && styles.pressed]}
        >
          <FixedText numberOfLines={1} style={styles.linkText}>
            {text}
          </FixedText>
        </Pressable>
      ))}
      <HeadingSmall text={t('TICKER_HEADING__NEWS')} style={styles.heading} />
    </View>
  )
}

const { COLORS, FONT_FAMILIES, FONT_FAMILIES_REDESIGN, FONT_SIZES, FONT_SIZES_REDESIGN, HORIZONTAL_PADDING } =
  StyleConstants
const WIDTH = StyleConstants.WINDOW_WIDTH - HORIZONTAL_PADDING

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  list: { flexGrow: 1 },
  center: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  animation: { width: WIDTH, height: 0.5 * WIDTH },
  empty: {
    paddingHorizontal: HORIZONTAL_PADDING,
    textAlign: 'center',
    color: COLORS.GRAY_300,
    fontFamily: FONT_FAMILIES.NORMAL,
    fontSize: FONT_SIZES.NORMAL,
  },
  links: { paddingHorizontal: HORIZONTAL_PADDING },
  link: {
    height: 50,
    justifyContent: 'center',
    marginBottom: StyleConstants.PADDING_SMALL,
    borderRadius: StyleConstants.BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.WHITE,
  },
  pressed: { backgroundColor: COLORS.LIGHT_GREY_2 },
  linkText: {
    marginHorizontal: HORIZONTAL_PADDING,
    fontFamily: FONT_FAMILIES_REDESIGN.BUTTON,
    fontSize: FONT_SIZES_REDESIGN.BUTTON,
  },
  heading: { alignSelf: 'flex-start', marginTop: 0 },
})
