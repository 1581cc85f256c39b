import { ActivityIndicator, StyleSheet, View } from 'react-native'
import type { Navigation } from '#/core/navigationRef'
import { useStore } from '#/core/useStore'
import { sortFriends } from '#/social/friends/FriendsList'
import { FriendsListEntry } from '#/social/friends/FriendsListEntry'
import { useFriendInvitations } from '#/social/friends/useFriendInvitations'
import { useFriends } from '#/social/friends/useFriends'
import { t } from '#/texts/texts'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { Block } from './Block'

const MOST_SHOWN = 3

/** The first friends by name, and the way to all of them and to new ones. */
export function ProfileFriends({ navigation }: { navigation: Navigation }) {
  const colorPrimary = useStore((current) => current.colorPrimary)
  const known = useFriends()
  const friends = sortFriends(known ?? {})
  const { invitedId, challengeFriend, isSharing, addFriend } = useFriendInvitations()

  // Without a connection, the number of friends may be unknown.
  const title = t('TITLE__FRIENDS') + (known ? ` (${friends.length})` : '')
  const add = isSharing ? (
    <ActivityIndicator color={colorPrimary} />
  ) : (
    <Touchable
      aria-label={t('BUTTON_FRIENDS_LIST__ADD_FRIEND')}
      hitSlop={8}
      onPress={() => void addFriend()}
      style={({ pressed }) => pressed && styles.pressed}
    >
      <Icon name="md-person-add" size={28} color={colorPrimary} />
    </Touchable>
  )
  return (
    <Block title={title} end={add}>
      {friends.slice(0, MOST_SHOWN).map((user) => (
        <FriendsListEntry
          key={user.firebaseId}
          friend={user}
          onPress={() => navigation.navigate('FriendsUserProfile', { isFriend: true, user, challengeFriend })}
          challengeFriend={challengeFriend}
          isInviting={user.firebaseId === invitedId}
        />
      ))}
      {known && friends.length === 0 && (
        <RegularText text={t('MESSAGE_FRIENDS__NO_FRIENDS_YET_INVITE_SOME')} style={styles.padded} />
      )}
      <View style={[styles.padded, styles.button]}>
        <ButtonSecondary
          wraps
          text={t('BUTTON__SHOW_FRIENDS')}
          buttonPressed={() => navigation.navigate('FriendsList')}
        />
      </View>
    </Block>
  )
}

const styles = StyleSheet.create({
  pressed: { opacity: 0.7 },
  padded: { paddingHorizontal: StyleConstants.HORIZONTAL_PADDING },
  button: { paddingTop: StyleConstants.PADDING_MEDIUM },
})
