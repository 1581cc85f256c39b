import { StyleSheet, View } from 'react-native'
import type { Streak } from '#/core/ApplicationServices'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import { StreakComponent } from '#/people/StreakComponent'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { fitText, sized } from '#/ui/texts/fitWords'

interface Props {
  matchUser: MatchUserModel
  colorPrimary: string
  showBorder?: boolean
  showReadyIcon?: boolean
  showUserName?: boolean
  showAddFriendIcon?: boolean
  /** Disables the icon. */
  friendRequestSent?: boolean
  onAddFriendPressed?: () => void
  showStreak?: boolean
  /** By the players' back-end ids. */
  streaks?: Record<string, Streak> | null
  /** With null, nothing can be pressed. */
  onAvatarPressed?: (() => void) | null
}

/** A player of a match, with what there is to know or to do about them. */
export function MatchAvatarContainer(props: Props) {
  const { matchUser, colorPrimary, onAvatarPressed } = props
  const character = matchUser.getUserCharacter()
  const name = matchUser.getUserName()
  const streak = props.showStreak && props.streaks?.[matchUser.getUserId()]
  return (
    <View style={styles.player}>
      <View style={[styles.frame, props.showBorder && { borderColor: colorPrimary }]}>
        <Touchable
          aria-label={name}
          disabled={onAvatarPressed === null}
          onPress={() => onAvatarPressed?.()}
          style={({ pressed }) => [styles.avatar, pressed && styles.pressed]}
        >
          <TrikotComponent
            key={character}
            character={character}
            size="Large"
            userSponsorId={matchUser.getSponsorId() || 0}
            style={styles.picture}
          />
        </Touchable>
        {props.showAddFriendIcon && (
          <Touchable
            aria-label={t('BUTTON_FRIENDS_LIST__ADD_FRIEND')}
            disabled={props.friendRequestSent}
            onPress={props.onAddFriendPressed}
            hitSlop={16}
            style={[styles.mark, styles.addFriend, props.friendRequestSent && styles.sent]}
          >
            <Icon name={props.friendRequestSent ? 'user-tag' : 'user-plus'} size={ICON_SIZE} color={colorPrimary} />
          </Touchable>
        )}
        {!!streak && (
          <View style={[styles.mark, styles.streak]}>
            <StreakComponent streak={streak} />
          </View>
        )}
        {props.showReadyIcon && (
          <View style={[styles.mark, styles.ready]}>
            <Icon name="md-checkmark-circle" size={7 * vw} color={colorPrimary} />
          </View>
        )}
      </View>
      {props.showUserName && (
        <BoldText text={name} style={[styles.name, sized(fitText(name, FONT_SIZES_REDESIGN.TEXT_IMPORTANT, NAME))]} />
      )}
    </View>
  )
}

const { BORDER_RADIUS_SMALL, COLORS, FONT_SIZES_REDESIGN, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const { vw } = ScreenMetrics.SafeAreaWithHeader
const AVATAR_WIDTH = (ScreenMetrics.isWideDisplay ? 18 : 25) * vw
const BORDER = 3
export const FRAME_WIDTH = AVATAR_WIDTH + 2 * (PADDING_MEDIUM + BORDER)
/** Two lines below the frame. */
const NAME = { width: AVATAR_WIDTH + 2 * PADDING_MEDIUM, height: 40 }
const ICON_SIZE = Math.max(20, 4 * vw)

const styles = StyleSheet.create({
  player: { flexShrink: 1, alignItems: 'center' },
  frame: {
    flexShrink: 1,
    padding: PADDING_MEDIUM,
    // The place of the border is there without one, so that nothing moves when it appears.
    borderWidth: BORDER,
    borderColor: COLORS.WHITE,
    borderRadius: BORDER_RADIUS_SMALL,
    backgroundColor: COLORS.WHITE,
  },
  avatar: {
    flexShrink: 1,
    width: AVATAR_WIDTH,
    height: 1.5 * AVATAR_WIDTH,
    marginVertical: PADDING_SMALL,
  },
  pressed: { opacity: 0.7 },
  picture: { width: '100%', height: '100%' },
  mark: { position: 'absolute' },
  addFriend: { top: 4, end: 2 * vw },
  sent: { opacity: 0.5 },
  streak: { bottom: 4, start: 4 },
  ready: { bottom: 4, end: 2 * vw },
  name: { maxWidth: FRAME_WIDTH, marginTop: 8, textAlign: 'center' },
})
