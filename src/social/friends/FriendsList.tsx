import { FlatList, StyleSheet, View } from 'react-native'
import type { RouteName, ScreenProps } from '#/core/routes'
import type { Friend } from '#/core/untrusted'
import { useStore } from '#/core/useStore'
import { stickerFriendsOf } from '#/match/screen/stickerSets'
import { t } from '#/texts/texts'
import { ButtonLoading } from '#/ui/buttons/ButtonLoading'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Touchable } from '#/ui/buttons/Touchable'
import { AD_SPACES } from '#/ui/courses/adSpaces'
import { Header } from '#/ui/layout/Header'
import { Icon } from '#/ui/pictures/Icon'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { Loading } from '#/ui/progress/Loading'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'
import { type ChallengeFriend, FriendsListEntry, type ShownUser } from './FriendsListEntry'
import { StickerPopup, StickerReward } from './StickerReward'
import { useFriendInvitations } from './useFriendInvitations'
import { useFriends } from './useFriends'
import { useTapLock } from './useTapLock'

const profileRoutes = {
  FriendsList: 'FriendsUserProfile',
  MatchFriendsList: 'MatchFriendsUserProfile',
  MatchCenterFriendsList: 'MatchCenterUserProfile',
} as const satisfies Partial<Record<RouteName, RouteName>>

/** By name, upper case first. */
export function sortFriends(friends: Record<string, Friend>): ShownUser[] {
  const entries = Object.entries(friends).map(([firebaseId, friend]) => ({ ...friend, firebaseId }))
  const nameOf = (friend: Friend) => friend.name ?? ''
  return entries.sort((a, b) => Number(nameOf(a) > nameOf(b)) - Number(nameOf(a) < nameOf(b)))
}

/** The user's friends, and the ways to have more. */
export function FriendsList({ navigation, route }: ScreenProps<'FriendsList'>) {
  const { userLanguage, friendsCount } = route.params ?? {}
  const { sponsor } = useStore()
  const colorPrimary = useStore((current) => current.colorPrimary)
  const isConnected = useStore((current) => current.isConnected)
  const friends = useFriends()
  const { invitedId, isSharing, ...invitations } = useFriendInvitations(userLanguage)
  const onTap = useTapLock()
  const startsMatch = route.name === 'MatchCenterFriendsList'
  const count = friendsCount ?? (friends && Object.keys(friends).length)

  const onAddFriend = (withMatch: boolean) => isConnected && invitations.addFriend(withMatch)
  const challengeFriend: ChallengeFriend = (id, name) => onTap(() => invitations.challengeFriend(id, name))
  const open = (user: ShownUser) => {
    const profile = profileRoutes[route.name as keyof typeof profileRoutes]
    onTap(() => navigation.navigate(profile, { isFriend: true, user, challengeFriend }))
  }

  return (
    <View style={styles.screen}>
      <Header
        title={t('TITLE__FRIENDS')}
        onBack={() => goBackFrom({ navigation, route })}
        colorPrimary={colorPrimary}
        sponsorRight={sponsor}
        adSpace={AD_SPACES.FRIENDS_LIST}
      />
      <FlatList
        data={friends && sortFriends(friends)}
        keyExtractor={({ firebaseId }) => firebaseId}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.content}
        ListHeaderComponent={
          <>
            <StickerReward friendsCount={count} />
            <View style={styles.button}>
              {isSharing ? (
                <ButtonLoading testID="addFriendButtonLoading" />
              ) : (
                <ButtonPrimary
                  wraps
                  icon="person-add"
                  text={t(startsMatch ? 'BUTTON__ADD_FRIEND_AND_START_MATCH' : 'BUTTON__ADD_FRIEND')}
                  buttonPressed={() => onAddFriend(startsMatch)}
                />
              )}
            </View>
            <View style={styles.title}>
              <Heading text={t('TITLE__FRIENDS')} />
              <Touchable
                aria-label={t('BUTTON_FRIENDS_LIST__ADD_FRIEND')}
                hitSlop={8}
                onPress={() => onAddFriend(false)}
                style={({ pressed }) => pressed && { opacity: 0.7 }}
              >
                <Icon name="md-person-add" size={28} color={colorPrimary} />
              </Touchable>
            </View>
          </>
        }
        renderItem={({ item }) => (
          <FriendsListEntry
            friend={item}
            onPress={() => open(item)}
            challengeFriend={challengeFriend}
            isInviting={item.firebaseId === invitedId}
          />
        )}
        ListEmptyComponent={
          friends || !isConnected ? (
            <RegularText
              center
              style={styles.note}
              text={t(friends ? 'MESSAGE_FRIENDS__NO_FRIENDS_YET_INVITE_SOME' : 'MESSAGE__NO_CONNECTION')}
            />
          ) : (
            <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
          )
        }
      />
      <StickerPopup
        // The match tab keeps this screen: each set has a popup of its own.
        key={stickerFriendsOf(count ?? 0)}
        friendsCount={count}
        openMatches={() => navigation.navigate('DuzuDuverOverview')}
      />
    </View>
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  content: { flexGrow: 1, paddingBottom: PADDING_LARGE + ScreenMetrics.paddingBottomHeight },
  button: { paddingHorizontal: HORIZONTAL_PADDING },
  title: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingTop: PADDING_LARGE,
    paddingBottom: PADDING_MEDIUM,
    paddingHorizontal: HORIZONTAL_PADDING,
  },
  note: { alignSelf: 'center', padding: HORIZONTAL_PADDING },
})
