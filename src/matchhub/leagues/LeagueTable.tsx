import { useNavigation } from '@react-navigation/native'
import type { Ref } from 'react'
import { FlatList, StyleSheet, View } from 'react-native'
import type { LeaguePlayer } from '#/core/records/monthlyChallenge'
import { useStore } from '#/core/useStore'
import { inviteToMatch } from '#/match/inviteToMatch'
import type { ChallengeFriend } from '#/social/friends/FriendsListEntry'
import { useFriends } from '#/social/friends/useFriends'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { RegularText } from '#/ui/texts/RegularText'
import { textStyles } from '#/ui/texts/textStyles'
import { GAP, LeagueEntryComponent } from './LeagueEntryComponent'
import { ListPlaceholder } from './ListPlaceholder'
import { ROW_HEIGHT } from './playersTable'

interface Props {
  players: LeaguePlayer[]
  /** Where a tap on a player leads. */
  profile: 'FriendsUserProfile' | 'MatchFriendsUserProfile'
  hasFailed: boolean
  ref?: Ref<FlatList<LeaguePlayer>>
}

/** Players from the first to the last, each with the way to their profile and to a match. */
export function LeagueTable({ players, profile, hasFailed, ref }: Props) {
  const store = useStore()
  const navigation = useNavigation()
  const colorPrimary = useStore((current) => current.colorPrimary)
  const myId = useStore((current) => current.user.getFirebaseId())
  const friends = useFriends()

  const userIsFriend = ({ firebaseId }: LeaguePlayer) => !!friends && firebaseId in friends
  const challengeFriend: ChallengeFriend = (firebaseId, name) =>
    inviteToMatch(store, firebaseId, name).catch((error) => store.logger.logWarning(error))
  const onUserSelect = (user: LeaguePlayer) =>
    navigation.navigate(profile, { isFriend: userIsFriend(user), user: { ...user }, challengeFriend })

  if (players.length === 0) return <ListPlaceholder hasFailed={hasFailed} />
  return (
    <>
      <View style={styles.labels}>
        <FixedText style={[textStyles.regular, styles.position]}>{t('LEAGUE_ENTRY_LABEL_POSITION')}</FixedText>
        <FixedText style={[textStyles.regular, styles.name]}>{t('LEAGUE_ENTRY_LABEL_NAME')}</FixedText>
        <View style={styles.score}>
          <RegularText text={t('LEAGUE_ENTRY_LABEL_SCORE')} />
        </View>
      </View>
      <FlatList
        ref={ref}
        data={players}
        keyExtractor={({ firebaseId }) => firebaseId}
        // All of them, so that no row is missing while the list scrolls to the user.
        initialNumToRender={120}
        getItemLayout={(_, index) => ({ length: ROW_HEIGHT, offset: ROW_HEIGHT * index, index })}
        renderItem={({ item }) => (
          <Touchable onPress={() => onUserSelect(item)} style={({ pressed }) => pressed && styles.pressed}>
            <LeagueEntryComponent player={item} playerPosition={item.position} myId={myId} color={colorPrimary} />
          </Touchable>
        )}
        style={styles.list}
      />
    </>
  )
}

const { COLORS, HORIZONTAL_PADDING } = StyleConstants

const styles = StyleSheet.create({
  labels: {
    minHeight: 5 * ScreenMetrics.SafeAreaWithHeaderAndTabs.vh,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 1.5 * HORIZONTAL_PADDING,
    backgroundColor: COLORS.GRAY_000,
  },
  position: { flex: 13 },
  name: { flex: 21, marginStart: GAP },
  score: { flex: 8, alignItems: 'flex-end' },
  list: { flex: 1 },
  pressed: { opacity: 0.7 },
})
