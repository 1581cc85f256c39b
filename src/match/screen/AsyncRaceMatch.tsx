import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { GameConstants } from '#/core/GameConstants'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { useBackKey } from '#/ui/useBackKey'
import { EmojiBoard } from '../boards/EmojiBoard'
import { MatchWaiting } from '../boards/MatchWaiting'
import { MatchWaitingHalfTime } from '../boards/MatchWaitingHalfTime'
import { MatchSuccess } from '../result/MatchSuccess'
import { settleMatch } from './ending'
import { HalfView } from './HalfView'
import { LiveMatch } from './LiveMatch'
import { LobbyView, MatchHeader } from './LobbyView'
import { back, backWithPushCheck } from './leaving'
import { MatchPopups } from './MatchPopups'
import { asksBeforeLeaving, halfClock, phaseOf } from './phases'
import { sendEmoji, sendSticker, updateFriendsResult } from './reactions'
import { askForRematch, followRematch } from './rematch'
import { unlockedStickerCategorys } from './stickerSets'

const { READY_PHASE_LENGTH } = GameConstants

/** A live match, from the lobby to its result. */
export function AsyncRaceMatch(props: ScreenProps<'AsyncRaceMatch'>) {
  return <Match key={props.route.params.matchID} {...props} />
}

function Match({ navigation, route }: ScreenProps<'AsyncRaceMatch'>) {
  const store = useStore()
  const streaks = useStore((current) => current.streaks)
  const [, draw] = useState<LiveMatch['view']>()
  const [live] = useState(() => new LiveMatch(store, route.params, draw, settleMatch))
  const { view } = live
  const { match, userType, opponentType, now } = view
  const start = live.ownSide.getUserDeviceStartTime() ?? 0

  useEffect(() => {
    void live.open()
    return () => {
      updateFriendsResult(live)
      live.close()
    }
  }, [live])

  const leave = () => void back(live, navigation)
  const doLeaveMatch = () => {
    store.setInDuzuduver(false)
    leave()
  }
  const leaveMatchAfterStart = () => live.update({ popUpType: 'afterStart' })
  useBackKey(() => (asksBeforeLeaving(start, now) ? leaveMatchAfterStart() : doLeaveMatch()))

  if (view.missing)
    return (
      <View style={styles.screen}>
        <MatchHeader onClose={doLeaveMatch} />
        <Loading loadingText={t(view.missing === 'match' ? 'ALERT__OTHER_ERROR_MESSAGE' : 'MESSAGE__NO_CONNECTION')} />
      </View>
    )
  const phase = phaseOf(match, userType, now)
  const loading = view.loading && <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
  if (loading && phase !== 'result') return loading

  const shared = { timeNow: now, userDeviceStartTime: start, colorPrimary: store.colorPrimary }
  return (
    <View style={styles.screen}>
      {phase === 'lobby' && (
        <LobbyView
          match={match}
          isWaiting={live.ownSide.isReady()}
          navigation={navigation}
          userReady={live.userReady}
          leave={leaveMatchAfterStart}
        />
      )}
      {phase === 'countdown' && (
        <MatchWaiting
          {...shared}
          counter={Math.ceil(READY_PHASE_LENGTH - (now - start) / 1000)}
          counterStart={READY_PHASE_LENGTH}
          matchUser={live.ownSide}
          sponsor={store.sponsor}
        />
      )}
      {(phase === 'firstHalf' || phase === 'secondHalf') && (
        <HalfView
          key={phase}
          {...halfClock(now - start)}
          match={match}
          homeSponsor={view.homeSponsor}
          guestSponsor={view.guestSponsor}
          matchWords={view.matchWords}
          addScore={live.addScore}
          addError={live.addError}
        />
      )}
      {phase === 'halfTime' && (
        <MatchWaitingHalfTime {...shared} homeUser={match.getHomeUser()} guestUser={match.getGuestUser()} />
      )}
      {phase === 'waiting' && (
        <>
          <MatchHeader onClose={leaveMatchAfterStart} />
          <Loading loadingText={t('LOADING_MATCH__WAITING_FOR_OPPONENT')} />
        </>
      )}
      {phase === 'result' && (
        <>
          {loading || <RematchOffer live={live} />}
          {/* It stays: a rematch that can't be had doesn't count the points once more. */}
          <View style={loading ? styles.hidden : styles.screen}>
            <MatchSuccess
              store={store}
              navigation={navigation}
              match={match}
              userType={userType}
              opponentType={opponentType}
              onButtonPrimaryPressed={() => askForRematch(live, () => void back(live, navigation, true))}
              onButtonSecondaryPressed={() => void backWithPushCheck(live, navigation)}
              areFriends={view.friendIds.includes(live.opponent.getUserId())}
              streaks={streaks}
              emojiPressed={() => live.update({ emojiBoardVisible: true })}
              showNewStickerPopUp={view.showNewStickerPopUp}
              navigatedFrom={route.params.navigatedFrom ?? ''}
            />
          </View>
          <EmojiBoard
            visible={view.emojiBoardVisible}
            unlockedCategorys={unlockedStickerCategorys(view.friendIds.length)}
            back={() => live.update({ emojiBoardVisible: false })}
            emojiPressed={(name) => void sendEmoji(live, name)}
            stickerPressed={(number) => void sendSticker(live, number)}
          />
        </>
      )}
      <MatchPopups view={view} live={live} navigation={navigation} doLeaveMatch={doLeaveMatch} back={leave} />
    </View>
  )
}

function RematchOffer({ live }: { live: LiveMatch }) {
  useEffect(() => followRematch(live), [live])
  return null
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: StyleConstants.COLORS.WHITE },
  hidden: { display: 'none' },
})
