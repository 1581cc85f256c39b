import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffect, useRef, useState } from 'react'
import { Animated, FlatList, StyleSheet, View } from 'react-native'
import type { MatchInvites } from '#/core/ApplicationStore'
import { GameConstants, type InviteType } from '#/core/GameConstants'
import type { MatchInviteModel } from '#/core/records/MatchInviteModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { joinByInvitation } from '#/match/MatchInvitesService'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { useDialog } from '#/ui/popups/useDialog'
import { usePopupMotion } from '#/ui/popups/usePopupMotion'
import { StyleConstants } from '#/ui/StyleConstants'
import { DateFormat } from '#/ui/texts/DateFormat'
import { NATURAL_ALIGN } from '#/ui/texts/FixedText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { SmallText } from '#/ui/texts/SmallText'

const { INVITES, NOW_READY } = GameConstants.INVITE_TYPES

interface Pending {
  type: InviteType
  matchInvites: { key: string; matchInvite: MatchInviteModel }[]
}

/** Only matches in which an opponent waits, if any; otherwise open invitations. The newest is on top. */
function pendingOf({ invites, nowReady }: MatchInvites): Pending {
  const isWaiting = Object.keys(nowReady).length > 0
  const type = isWaiting || Object.keys(invites).length === 0 ? NOW_READY : INVITES
  const matchInvites = Object.entries(type === NOW_READY ? nowReady : invites)
    .map(([key, matchInvite]) => ({ key, matchInvite }))
    .sort((one, other) => other.matchInvite.getInviteTime() - one.matchInvite.getInviteTime())
  return { type, matchInvites }
}

/** All pending invitations at once. While it is open, the store offers none by itself. */
export function MatchInvitePopup({ navigation, route }: ScreenProps<'MatchInvitePopup'>) {
  const store = useStore()
  const [{ type, matchInvites }, setPending] = useState(() => pendingOf(store.matchInvites))
  const motion = usePopupMotion('bounceInDown', 400)
  const warn = (error: unknown) => store.logger.logWarning(error)

  function closePopup() {
    store.setPopupOpen(false)
    motion.leave({ effect: 'slideOutUp' }, () => goBackFrom({ navigation, route }))
  }
  function setMatches() {
    const pending = pendingOf(store.matchInvites)
    setPending(pending)
    // An accepted invitation leaves the list while its match opens.
    if (pending.matchInvites.length === 0 && !store._inMatchCenter && !store._runningMatchId) closePopup()
  }
  const latest = useRef(setMatches)
  latest.current = setMatches
  const followInvites = useCallback(() => {
    store.setPopupOpen(true)
    store.setRefreshMatchInviteFunction(() => latest.current())
    latest.current()
  }, [store])
  useFocusEffect(
    useCallback(() => {
      followInvites()
      return () => store.setPopupOpen(false)
    }, [store, followInvites]),
  )
  useEffect(() => () => store.setRefreshMatchInviteFunction(() => {}), [store])

  function declineAllFromThisType() {
    store.matchService.declineAllFromThisType(matchInvites, type).catch(warn)
    closePopup()
  }
  const back = () =>
    alert(t('ALERT__DECLINE_ALL_ALERT'), t('ALERT__DECLINE_ALL_ALERT_DESC'), [
      { text: t('GLOBAL__YES'), onPress: declineAllFromThisType },
      { text: t('GLOBAL__NO') },
    ])
  const dialog = useDialog(back)

  const acceptMatchInvite = (matchInvite: MatchInviteModel) =>
    joinByInvitation(store, matchInvite, type).then((isIn) => isIn && store.setPopupOpen(false), followInvites)

  const isReady = type === NOW_READY
  return (
    <View style={styles.screen}>
      <Animated.View style={[StyleSheet.absoluteFill, styles.layer, motion.layerStyle]} />
      <Animated.View style={[styles.card, motion.cardStyle]}>
        <View ref={dialog} role="dialog" aria-modal style={styles.content}>
          <View style={styles.title}>
            <HeadingSmall text={t(isReady ? 'POPOVER__NOW_READY_TITLE' : 'POPOVER__INVITE_TITLE')} />
            <RegularText center text={t(isReady ? 'POPOVER__NOW_READY_DESC' : 'POPOVER__INVITE_DESC')} />
          </View>
          <FlatList
            data={matchInvites}
            keyExtractor={({ key }) => key}
            style={styles.list}
            renderItem={({ item: { matchInvite } }) => (
              <Invitation
                matchInvite={matchInvite}
                onAccept={() => void acceptMatchInvite(matchInvite)}
                onDecline={() => void store.matchService.declineSingleMatchInvite(matchInvite, type).catch(warn)}
              />
            )}
          />
          <View style={styles.bottom}>
            <ButtonFlat text={t('POPOVER__DECLINE_ALL')} buttonPressed={declineAllFromThisType} />
          </View>
        </View>
      </Animated.View>
    </View>
  )
}

interface InvitationProps {
  matchInvite: MatchInviteModel
  onAccept: () => void
  onDecline: () => void
}

function Invitation({ matchInvite, onAccept, onDecline }: InvitationProps) {
  const { sponsor } = useStore()
  const inviter = matchInvite.getMatch().getUserByType(matchInvite.getInviterUserType())
  return (
    <View style={styles.row}>
      <TrikotComponent
        character={inviter.getUserCharacter()}
        size="Small"
        userSponsorId={Math.max(0, sponsor.getSponsorID())}
        resizeMode="contain"
        style={styles.avatar}
      />
      <View style={styles.texts}>
        <SmallText text={DateFormat.howLongAgo(matchInvite.getInviteTime())} />
        <HeadingSmall text={inviter.getUserName()} style={styles.name} />
        <View style={styles.buttons}>
          <ButtonFlat
            text={t('BUTTON_MATCHMODAL__REJECT_AND_CLOSE')}
            colorPrimary={COLORS.DARK_GREY_2}
            buttonPressed={onDecline}
          />
          <ButtonFlat text={t('ALERT__OK')} buttonPressed={onAccept} />
        </View>
      </View>
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  layer: { backgroundColor: 'rgba(0,0,0,0.8)' },
  card: { width: '90%', height: '70%', borderRadius: BORDER_RADIUS_LARGE, backgroundColor: COLORS.WHITE },
  content: { flex: 1 },
  title: { alignItems: 'center', gap: PADDING_SMALL, padding: PADDING_MEDIUM },
  list: { flex: 1 },
  bottom: { borderTopWidth: 1, borderTopColor: COLORS.LIGHT_GREY_2 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: PADDING_MEDIUM,
    padding: PADDING_MEDIUM,
    borderTopWidth: 1,
    borderTopColor: COLORS.LIGHT_GREY_2,
  },
  avatar: { width: 50, height: 75 },
  texts: { flex: 1 },
  name: { textAlign: NATURAL_ALIGN },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: PADDING_MEDIUM },
})
