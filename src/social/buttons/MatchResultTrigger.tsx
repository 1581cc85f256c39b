import { useNavigation, useRoute } from '@react-navigation/native'
import { Image, Pressable, StyleSheet, View } from 'react-native'
import { navigateToMatchStack } from '#/core/navigationRef'
import { useStore } from '#/core/useStore'
import { Emojis } from '#/match/views/EmojiView'
import { Sticker } from '#/match/views/Sticker'
import { t } from '#/texts/texts'
import { ProfilePictureHelper } from '#/ui/people/ProfilePictureHelper'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { useLoaded } from '#/ui/useLoaded'
import { TriggerLink, type TriggerProps, textOf } from './triggerViews'

/** The screens that the match returns to by their name. */
const ORIGINS = ['DuzuDuverOverview', 'ChallengeLeagueGames', 'ChallengeMatches']
/** The screens that it returns to with their current parameters. */
const PLACES = ['TickerStack', 'FriendsUserProfile', 'MatchFriendsUserProfile']
const COLON = ':'
const FALLBACK_CHARACTER = '0-w-1'

/** The addresses of both players' jerseys. Neither waits for the other. */
function useJerseys({ isInside, value }: Pick<TriggerProps, 'isInside' | 'value'>) {
  const store = useStore()
  const { user } = store
  const { value: own = '' } = useLoaded(
    async () => (isInside ? ProfilePictureHelper.getAvatarPath(user.getCharacter(), store) : ''),
    [store, isInside],
  )
  const character = textOf(value.opponentCharacter) || FALLBACK_CHARACTER
  const { value: other = '' } = useLoaded(
    async () => (isInside ? ProfilePictureHelper.getFriendAvatarPath(character, store) : ''),
    [store, isInside, character],
  )
  return value.homeUserId === user.getFirebaseId() ? { home: own, guest: other } : { home: other, guest: own }
}

/** How a match ended. It leads to the match's own result. */
export function MatchResultTrigger({ value, isInside, event }: TriggerProps) {
  const colorPrimary = useStore((current) => current.colorPrimary)
  const navigation = useNavigation()
  const { name, params } = useRoute()
  const characters = useJerseys({ isInside, value })

  const open = () =>
    navigateToMatchStack(navigation, {
      matchID: textOf(value.matchID),
      eventPairKey: event.getPairKey(),
      navigatedFrom: ORIGINS.includes(name) ? name : '',
      shownIn: PLACES.includes(name) ? { name, params } : undefined,
    })
  if (!isInside) return <TriggerLink isInside={false} text={t('BUTTON_TITLE__DUZUDUVER')} onPress={open} />

  const [home, guest] = [Number(value.homeScore), Number(value.guestScore)]
  const bonus = Number(value.ownScoreWithBonus)
  const bonusText = `+${bonus}`
  return (
    <Pressable
      role="button"
      aria-label={`${textOf(value.homeUser)} ${home}:${guest} ${textOf(value.guestUser)}`}
      onPress={open}
      style={({ pressed }) => [styles.row, bonus > 0 && styles.besideBonus, pressed && styles.pressed]}
    >
      <Player character={characters.home} sticker={value.homeSticker} emojiName={value.homeEmojiName} />
      {(Number(value.homeSticker) > 0 || !!value.homeEmojiName) && <View style={styles.gap} />}
      <FixedText style={[styles.score, home > guest && styles.more]}>{home}</FixedText>
      <FixedText style={[styles.score, styles.more]}>{COLON}</FixedText>
      <FixedText style={[styles.score, guest > home && styles.more]}>{guest}</FixedText>
      <Player character={characters.guest} sticker={value.guestSticker} emojiName={value.guestEmojiName} />
      {bonus > 0 && (
        <FixedText style={[styles.bonus, bonus > 99 && styles.long, { color: colorPrimary }]}>{bonusText}</FixedText>
      )}
    </Pressable>
  )
}

interface PlayerProps {
  character: string
  sticker: unknown
  emojiName: unknown
}

/** A player's jersey, with the sticker or emoji that they showed last. */
function Player({ character, sticker, emojiName }: PlayerProps) {
  return (
    <View style={styles.player}>
      {!!character && <Image source={{ uri: character }} style={styles.character} />}
      <View style={styles.badge}>
        {Number(sticker) > 0 && <Sticker size={40} stickerNumber={Number(sticker)} />}
        {!!emojiName && <Emojis emojiName={textOf(emojiName)} style={styles.emoji} />}
      </View>
    </View>
  )
}

const { FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, IS_SMALL_SCREEN } = StyleConstants

const CHARACTER = 56

const styles = StyleSheet.create({
  row: { height: 74, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  besideBonus: { paddingEnd: 64 },
  /** The home player's sticker reaches into it. */
  gap: { width: 20 },
  pressed: { opacity: 0.6 },
  player: { width: CHARACTER, height: CHARACTER, marginHorizontal: StyleConstants.PADDING_SMALL, alignItems: 'center' },
  character: { width: CHARACTER, height: CHARACTER },
  badge: {
    position: 'absolute',
    end: -22,
    bottom: -15,
    width: 50,
    height: 50,
    alignItems: 'center',
    justifyContent: 'center',
  },
  emoji: { fontSize: 30, lineHeight: 50 },
  score: {
    marginHorizontal: 4,
    fontFamily: FONT_FAMILIES_REDESIGN.TEXT,
    fontSize: FONT_SIZES_REDESIGN.TEXT_IMPORTANT,
  },
  more: { fontFamily: FONT_FAMILIES_REDESIGN.TEXT_IMPORTANT },
  bonus: {
    position: 'absolute',
    end: StyleConstants.PADDING_MEDIUM,
    fontFamily: FONT_FAMILIES_REDESIGN.BOLD,
    fontSize: IS_SMALL_SCREEN ? 22 : 28,
  },
  /** Three digits mustn't reach the guest player. */
  long: { fontSize: IS_SMALL_SCREEN ? 17 : 28 },
})
