import { useIsFocused } from '@react-navigation/native'
import type { ReactNode } from 'react'
import { Image, Platform, ScrollView, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { Streak } from '#/core/ApplicationServices'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { GameConstants, type PlayerType } from '#/core/GameConstants'
import type { Navigation } from '#/core/navigationRef'
import type { MatchModel } from '#/core/records/MatchModel'
import { askToBeFriends } from '#/people/askToBeFriends'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { Icon } from '#/ui/pictures/Icon'
import { Loading } from '#/ui/progress/Loading'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitText, sized } from '#/ui/texts/fitWords'
import { Heading } from '#/ui/texts/Heading'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { useBackKey } from '#/ui/useBackKey'
import { useLoaded } from '#/ui/useLoaded'
import { MatchAvatarContainer } from '../boards/MatchAvatarContainer'
import { ScoreLine } from '../boards/ScoreLine'
import { requireEnoughWords } from '../matchConditions'
import { Fireworks } from './Fireworks'
import { Reaction } from './Reaction'
import { useScoreCount } from './useScoreCount'

interface Props {
  store: ApplicationStore
  navigation: Navigation
  match: MatchModel
  /** The sides of the learner and of the opponent. */
  userType: PlayerType
  opponentType: PlayerType
  /** Asks for another match. */
  onButtonPrimaryPressed(): void
  /** Leaves. */
  onButtonSecondaryPressed(): void
  areFriends: boolean
  streaks: Record<string, Streak> | null
  /** Opens the board of emojis and stickers. */
  emojiPressed(): void
  showNewStickerPopUp: boolean
  /** The route that the result was opened from, and goes back to; '' after the match itself. */
  navigatedFrom: string
}

const { HOME_USER, GUEST_USER } = GameConstants.PLAYER_TYPE
const { LOST, TIE, WON } = GameConstants.RESULTS
const { matchDraw, matchLost, matchWon } = AppConfig.MASCOT_MAP

/** How a match has ended. */
export function MatchSuccess(props: Props) {
  const { store, navigation, match, navigatedFrom, onButtonSecondaryPressed } = props
  // Without `merge`, that screen would lose its parameters.
  const handleBack = navigatedFrom
    ? () => navigation.navigate(navigatedFrom as 'DuzuDuverOverview', undefined, { merge: true })
    : undefined
  useBackKey(handleBack)
  const isDecided = ([LOST, TIE, WON] as number[]).includes(match.getHomeUser().getResult())
  return (
    <View style={styles.screen}>
      <Header
        title={t('GLOBAL__GAME_RESULTS')}
        sponsorRight={store.sponsor}
        onCloseLeft={handleBack ?? onButtonSecondaryPressed}
      />
      {isDecided ? <Result {...props} /> : <Loading loadingText={t('LOADING_MATCH__WAITING_FOR_OPPONENT')} />}
    </View>
  )
}

function Result(props: Props) {
  const { store, match, userType, opponentType, onButtonPrimaryPressed, onButtonSecondaryPressed, navigatedFrom } =
    props
  const { colorPrimary, logger } = store
  const ownSide = match.getUserByType(userType)
  const hasWon = ownSide.getResult() === WON
  const count = useScoreCount(ownSide.getScore(), hasWon)
  const opponentId = match.getUserByType(opponentType).getUserId()
  // The opponent's profile, too, offers to send one.
  const isFocused = useIsFocused()
  const { value: friendRequestSent = false, retry: readInvitation } = useLoaded(
    () => new AsyncStorageService().getInvitedUser(opponentId, store.user.getFirebaseId()),
    [opponentId, isFocused],
  )

  const playAgain = () =>
    requireEnoughWords(store).then(
      (isEnough) => isEnough && onButtonPrimaryPressed(),
      (error) => logger.logWarning(error),
    )
  const points = `+ ${count.points} ${t('GLOBAL__POINTS')}`
  const player = { ...props, friendRequestSent, readInvitation, total: count.total }
  const title = titleOf(props)
  return (
    <>
      <ScrollView contentContainerStyle={styles.content}>
        {hasWon && <Fireworks />}
        <View>
          <Heading
            center
            text={title}
            style={[styles.title, sized(fitText(title, FONT_SIZES_REDESIGN.HEADLINE_LARGE, TITLE))]}
          />
          <FixedText style={[styles.points, { color: colorPrimary }]}>{count.points > 0 ? points : ' '}</FixedText>
        </View>
        <View style={styles.mascotRow}>
          <Image source={pictureOf(ownSide.getResult())} resizeMode="contain" style={styles.mascot} />
          {hasWon && <WinnerBonus bonus={count.bonus} colorPrimary={colorPrimary} />}
        </View>
        <FinalScore match={match} />
        <View style={styles.players}>
          <Player {...player} side={HOME_USER} />
          <Player {...player} side={GUEST_USER} />
        </View>
      </ScrollView>
      <SafeAreaContainer type="training">
        <ButtonPrimary text={t('BUTTON__REPLAY_MATCH')} buttonPressed={playAgain} />
        {!navigatedFrom && (
          <View style={styles.leave}>
            <ButtonSecondary text={t('BUTTON__CLOSE_MATCH')} buttonPressed={onButtonSecondaryPressed} />
          </View>
        )}
      </SafeAreaContainer>
    </>
  )
}

function titleOf({ match, userType, opponentType }: Props): string {
  const result = match.getUserByType(userType).getResult()
  if (result === WON) return t('MATCH_SUCCESS_TITLE_WINNER')
  if (result === TIE) return t('MATCH_SUCCESS_TITLE_DRAW')
  return t('MATCH_SUCCESS_TITLE_LOOSER', { opponent: match.getUserByType(opponentType).getUserName() })
}

const pictureOf = (result: number) => (result === WON ? matchWon : result === TIE ? matchDraw : matchLost)

function WinnerBonus({ bonus, colorPrimary }: { bonus: number; colorPrimary: string }) {
  const text = `+ ${bonus}`
  const title = t('TEXT_MATCH_RESULT__WINNER_BONUS')
  return (
    <View style={styles.bonus}>
      <HeadingSmall
        center
        text={title}
        style={sized(fitText(title, FONT_SIZES_REDESIGN.HEADLINE_SMALL, BONUS_TITLE))}
      />
      <View style={[styles.bonusBox, { backgroundColor: colorPrimary }]}>
        {bonus > 0 ? (
          <FixedText style={styles.bonusText}>{text}</FixedText>
        ) : (
          <Icon name="md-checkmark" size={BONUS_SIZE} color={COLORS.WHITE} />
        )}
      </View>
    </View>
  )
}

function FinalScore({ match }: { match: MatchModel }) {
  const [home, guest] = [match.getHomeUser(), match.getGuestUser()]
  return (
    <ScoreLine
      home={home.getScore()}
      guest={guest.getScore()}
      style={styles.score}
      homeStyle={home.getResult() === WON && styles.winner}
      guestStyle={guest.getResult() === WON && styles.winner}
    />
  )
}

interface PlayerProps extends Props {
  side: PlayerType
  friendRequestSent: boolean
  readInvitation: () => void
  /** The learner's points so far. */
  total: number
}

function Player({ side, friendRequestSent, readInvitation, total, ...props }: PlayerProps): ReactNode {
  const { store, navigation, match, userType, areFriends, streaks, onButtonPrimaryPressed } = props
  const player = match.getUserByType(side)
  const isOwn = side === userType
  const openOpponentsProfile = () =>
    navigation.navigate('OpponentsProfile', {
      isFriend: areFriends,
      user: { firebaseId: player.getUserId(), name: player.getUserName(), character: player.getUserCharacter() },
      challengeFriend: onButtonPrimaryPressed,
    })
  const opponent = { id: player.getUserId(), name: player.getUserName(), isRandomFriend: true }
  const addFriend = () => askToBeFriends(store, navigation, opponent, readInvitation)
  const points = `${total} ${t('GLOBAL__POINTS')}`
  return (
    <View style={[styles.player, side === HOME_USER && styles.inFront]}>
      <View style={[styles.avatar, !isOwn && styles.raised]}>
        <MatchAvatarContainer
          matchUser={player}
          colorPrimary={store.colorPrimary}
          showBorder={player.getResult() === WON}
          showAddFriendIcon={!isOwn && !areFriends}
          friendRequestSent={friendRequestSent}
          onAddFriendPressed={addFriend}
          showStreak={!isOwn && areFriends}
          streaks={streaks}
          onAvatarPressed={isOwn ? undefined : openOpponentsProfile}
        />
        <Reaction
          player={player}
          isHidden={props.showNewStickerPopUp}
          emojiPressed={isOwn ? props.emojiPressed : undefined}
        />
      </View>
      <FixedText style={styles.total}>{isOwn ? points : ' '}</FixedText>
    </View>
  )
}

const { COLORS, BORDER_RADIUS_SMALL, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_MEDIUM, PADDING_SMALL } =
  StyleConstants
const { vw, vh } = ScreenMetrics.SafeArea
const IS_IOS = Platform.OS === 'ios'
/** Names can be long, and the rest needs its room. */
const TITLE = { width: 100 * vw - 2 * PADDING_MEDIUM, height: 8 * vh }
/** One line beside the mascot: on a small phone, a second one would push the points off the screen. */
const BONUS_TITLE = { width: 70 * vw - 3 * PADDING_MEDIUM, height: 24 }
const BONUS_SIZE = IS_IOS ? 36 : 28

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { flexGrow: 1, justifyContent: 'space-evenly', alignItems: 'center', paddingHorizontal: PADDING_MEDIUM },
  title: { marginTop: PADDING_SMALL, marginBottom: 4 },
  points: {
    textAlign: 'center',
    fontFamily: FONT_FAMILIES_REDESIGN.BOLD,
    fontSize: FONT_SIZES_REDESIGN.TEXT,
  },
  mascotRow: { flexDirection: 'row', alignItems: 'center', gap: PADDING_MEDIUM },
  mascot: { width: 30 * vw, height: 13 * vh },
  bonus: { flexShrink: 1, alignItems: 'center' },
  bonusBox: {
    minWidth: 90,
    minHeight: 60,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BORDER_RADIUS_SMALL,
  },
  bonusText: { fontFamily: FONT_FAMILIES_REDESIGN.BOLD, fontSize: BONUS_SIZE, color: COLORS.WHITE },
  score: { fontFamily: FONT_FAMILIES_REDESIGN.NORMAL, fontSize: IS_IOS ? 30 : 24, color: COLORS.GRAY_700 },
  winner: { fontFamily: FONT_FAMILIES_REDESIGN.BOLD },
  players: { alignSelf: 'stretch', flexDirection: 'row', justifyContent: 'space-evenly' },
  player: { alignItems: 'center' },
  // The home player's emoji reaches over the other avatar.
  inFront: { zIndex: 1 },
  // On a low screen, the avatars shrink.
  avatar: { maxHeight: 23 * vh },
  raised: { borderRadius: BORDER_RADIUS_SMALL, boxShadow: '0 2px 8px rgba(33, 33, 33, 0.2)' },
  total: {
    marginTop: PADDING_SMALL,
    fontFamily: FONT_FAMILIES_REDESIGN.TEXT,
    fontSize: FONT_SIZES_REDESIGN.TEXT,
    color: COLORS.GRAY_700,
  },
  leave: { alignSelf: 'stretch', marginTop: PADDING_SMALL },
})
