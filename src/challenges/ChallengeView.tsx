import { useState } from 'react'
import {
  Image,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  ScrollView,
  StyleSheet,
  View,
} from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { EVENT_NAMES } from '#/core/eventNames'
import type { ChallengePostRecord } from '#/core/records/challenges'
import type { ScreenProps } from '#/core/routes'
import { initTickerEventsHandler } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { isLayoutRightToLeft } from '#/platform/device'
import { FriendRequestService } from '#/social/friends/FriendRequestService'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { HeaderButton } from '#/ui/layout/HeaderButton'
import { ScreenStatusBarLook } from '#/ui/layout/ScreenStatusBarLook'
import { Loading } from '#/ui/progress/Loading'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { useOnce } from '#/ui/useOnce'
import { ChallengeLinks } from './ChallengeLinks'
import { ChallengePost, type OnPostLinkPressed, POST_WIDTH } from './ChallengePost'
import { Details, DivisionTable, Overview, Ranking, SectionTitle } from './ChallengeSections'
import { releasedPosts } from './standings'
import { useChallengePage } from './useChallengePage'
import { nameOf, useChallenges } from './useChallenges'

const MAX_POSTS = 5

/** How far the first post has moved away. From right to left, browsers count below 0 and phones from the last post. */
function distanceOf({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>): number {
  const { contentOffset, contentSize, layoutMeasurement } = nativeEvent
  if (!isLayoutRightToLeft()) return contentOffset.x
  return Platform.OS === 'web' ? -contentOffset.x : contentSize.width - layoutMeasurement.width - contentOffset.x
}

function Posts(props: { posts: readonly ChallengePostRecord[]; onPostLinkPressed: OnPostLinkPressed }) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const [activePost, setActivePost] = useState(0)
  return (
    <View>
      <ScrollView
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        onScroll={(event) => setActivePost(Math.round(distanceOf(event) / POST_WIDTH))}
        scrollEventThrottle={100}
      >
        {props.posts.map((post) => (
          <ChallengePost key={post.id} post={post} onPostLinkPressed={props.onPostLinkPressed} />
        ))}
      </ScrollView>
      <View style={styles.dots}>
        {props.posts.map(({ id }, index) => (
          <View key={id} style={[styles.dot, index === activePost && { backgroundColor: colorPrimary }]} />
        ))}
      </View>
    </View>
  )
}

/** The page of the active challenge: where the learner and the learner's division stand, and what there is to do. */
export function ChallengeView({ navigation }: Pick<ScreenProps, 'navigation'>) {
  const store = useStore()
  const { user, logger, stateContainer } = store
  const colorPrimary = useStore((current) => current.colorPrimary)
  const { activeChallengeId, activeChallenge } = useChallenges()
  const { standing, loading, setLoading, onPostLinkPressed } = useChallengePage(
    navigation,
    activeChallengeId,
    activeChallenge,
  )
  const { data } = activeChallenge
  const posts = data?.viewOptions?.showPosts ? releasedPosts(activeChallenge) : []

  useOnce(() => {
    logger.logEvent(EVENT_NAMES.CHALLENGE_SCREEN_OPENED, { name: data?.name.default })
    stateContainer.dispatch(initTickerEventsHandler(user))
    store.openInvitePopup()
    // So that a quiz opens at once.
    for (const { id, exercise } of posts.slice(0, MAX_POSTS))
      if (exercise)
        store.contentLoader.loadChallengeQuizData(activeChallengeId, id).catch((error) => logger.logWarning(error))
  })

  if (loading || !data)
    return (
      <View style={styles.screen}>
        <ScreenStatusBarLook color={colorPrimary} />
        <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
      </View>
    )

  const name = nameOf(activeChallenge)
  const { viewOptions = {}, links, logo } = data
  /** The tab mounts the page again when the learner comes back, which ends the loading state. */
  const leaveFor = (open: () => void) => () => {
    setLoading(true)
    open()
  }
  const invite = () =>
    new FriendRequestService(store)
      .onAddFriendChallenge(activeChallengeId, name)
      .catch((error) => logger.logWarning(error))
  const hasOverview = AppConfig.SHOW_CHALLENGES_OVERVIEW_SCREEN
  return (
    <View style={styles.screen}>
      <ScreenStatusBarLook color={colorPrimary} />
      <View style={[styles.header, { backgroundColor: colorPrimary }]}>
        <FixedText numberOfLines={2} style={styles.title}>
          {name}
        </FixedText>
        {!!logo && <Image source={{ uri: logo }} resizeMode="contain" style={styles.logo} />}
        <HeaderButton
          atEnd
          icon={hasOverview ? 'ios-settings' : 'ios-help-circle-outline'}
          label={t(hasOverview ? 'USER_CHALLENGES_HEADLINE' : 'CHALLENGE__FAQS_CONDITIONS')}
          color={COLORS.WHITE}
          onPress={leaveFor(() => {
            if (hasOverview) navigation.navigate('ChangeChallenge')
            else navigation.navigate('ChallengesFAQs', { registration: activeChallenge.registration })
          })}
        />
      </View>
      <ScrollView contentContainerStyle={styles.content}>
        <Overview challenge={activeChallenge} standing={standing} />
        {viewOptions.showDetails && <Details data={data} standing={standing} />}
        {posts.length > 0 && (
          <View>
            <SectionTitle
              title={t('CHALLENGE__POSTS')}
              action={t('VIEW_ALL')}
              onAction={leaveFor(() => navigation.navigate('ChallengeAllPosts', { onPostLinkPressed }))}
            />
            <Posts posts={posts.slice(0, MAX_POSTS)} onPostLinkPressed={onPostLinkPressed} />
          </View>
        )}
        {viewOptions.showLinks && links?.links && <ChallengeLinks content={links} color={viewOptions.primaryColor} />}
        {viewOptions.showDivisions && <DivisionTable challenge={activeChallenge} own={standing.userCountry} />}
        {viewOptions.showTopRankings && <Ranking data={data} standing={standing} />}
        <ButtonPrimary
          text={t('PREVIOUS_LIVE_MATCHES')}
          buttonPressed={leaveFor(() => navigation.navigate('ChallengeMatches', { title: name }))}
        />
        <ButtonSecondary text={t('COMPETITION_INVITE_TITLE')} buttonPressed={() => void invite()} />
      </ScrollView>
    </View>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } =
  StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: PADDING_SMALL,
    minHeight: ScreenMetrics.topAreaHeight,
    paddingTop: ScreenMetrics.statusBarHeight,
    paddingStart: PADDING_LARGE,
  },
  title: {
    flex: 1,
    color: COLORS.WHITE,
    fontFamily: FONT_FAMILIES_REDESIGN.HEADLINE_SMALL,
    fontSize: FONT_SIZES_REDESIGN.HEADLINE_SMALL,
  },
  logo: { width: 85, height: 35 },
  content: { gap: PADDING_LARGE, padding: PADDING_LARGE },
  dots: { flexDirection: 'row', justifyContent: 'center', gap: PADDING_SMALL, marginTop: PADDING_MEDIUM },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: COLORS.LIGHT_GREY_3 },
})
