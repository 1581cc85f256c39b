import { ActivityIndicator, StyleSheet, View } from 'react-native'
import type { Friend } from '#/core/untrusted'
import { useStore } from '#/core/useStore'
import { isStreakAlive } from '#/people/streak'
import { t, tPlural } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { ProfilePicture } from '#/ui/people/ProfilePicture'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { fitText, sized } from '#/ui/texts/fitWords'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { SmallText } from '#/ui/texts/SmallText'
import { useShown } from '#/ui/useShown'

/** A user as lists and profiles show one. */
export interface ShownUser extends Friend {
  firebaseId: string
}

/** Invites a friend to a match. */
export type ChallengeFriend = (friendId: string, name: string, character?: string) => unknown

interface Props {
  friend: ShownUser
  onPress: () => void
  challengeFriend: ChallengeFriend
  /** An invitation to this friend is on its way. */
  isInviting?: boolean
}

/** A friend in a list, with the way to the profile and to a match. */
export function FriendsListEntry({ friend, onPress, challengeFriend, isInviting }: Props) {
  const colorPrimary = useStore((current) => current.colorPrimary)
  const streak = useStore(({ streaks }) => streaks[friend.firebaseId])
  const { firebaseId, character, name = '' } = friend
  // The streak may have ended.
  useShown()
  return (
    <View style={styles.row}>
      <Touchable onPress={onPress} style={({ pressed }) => [styles.friend, pressed && styles.pressed]}>
        <ProfilePicture size={SIDE} firebaseUserId={firebaseId} character={character} />
        <View style={styles.texts}>
          <HeadingSmall
            numberOfLines={1}
            text={name}
            style={[styles.name, sized(fitText(name, FONT_SIZES_REDESIGN.HEADLINE_SMALL, NAME))]}
          />
          {isStreakAlive(streak) && (
            <View style={styles.streak}>
              <Icon name="md-flame" size={16} color="#db3901" />
              <SmallText text={tPlural('MESSAGE_FRIENDS__X_STREAKS', streak.daysPlayed)} />
            </View>
          )}
        </View>
      </Touchable>
      <Touchable
        aria-label={`${t('BUTTON__CHALLENGE')}: ${name}`}
        aria-busy={isInviting}
        disabled={isInviting}
        hitSlop={4}
        onPress={() => challengeFriend(firebaseId, name, character)}
        style={({ pressed }) => [styles.challenge, pressed && styles.pressed]}
      >
        {isInviting ? (
          <ActivityIndicator color={colorPrimary} />
        ) : (
          <Icon name="md-trophy" size={22} color={colorPrimary} />
        )}
      </Touchable>
    </View>
  )
}

const { BORDER_RADIUS_SMALL, COLORS, FONT_SIZES_REDESIGN, HORIZONTAL_PADDING, PADDING_SMALL, WINDOW_WIDTH } =
  StyleConstants
/** Height and width of the picture and of the button. */
const SIDE = 40
/** One line between them. */
const NAME = { width: WINDOW_WIDTH - 3 * HORIZONTAL_PADDING - 2 * SIDE - PADDING_SMALL, height: 23 }

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingEnd: HORIZONTAL_PADDING,
    borderBottomWidth: 1,
    borderBottomColor: COLORS.LIGHT_GREY_2,
  },
  friend: {
    flex: 1,
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: PADDING_SMALL,
    paddingHorizontal: HORIZONTAL_PADDING,
  },
  /** A name in Latin letters begins on the right, too, where the layout does. */
  texts: { flex: 1, alignItems: 'flex-start' },
  name: { maxWidth: '100%', marginVertical: 0 },
  streak: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  challenge: {
    width: SIDE,
    height: SIDE,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: COLORS.LIGHT_GREY_2,
    borderRadius: BORDER_RADIUS_SMALL,
    backgroundColor: COLORS.WHITE,
  },
  pressed: { opacity: 0.7 },
})
