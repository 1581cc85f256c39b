import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { BranchInput, LinkFriend } from '#/core/DefaultBranchInput'
import { EventModel, type EventOption, type Trigger } from '#/core/records/EventModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import type { HomeStart } from './useHomeStart'

const { REGISTERED, FRIEND_REQUEST_RECEIVED, FRIEND_REQUEST_SENT } = EventModel.EVENT_IDS
const { REGISTRATION, INVITE_TO_DUZUDUVER } = EventModel.TRIGGER_IDS

interface FriendLink {
  userId: string
  friendData: LinkFriend
  eventPairKey: string
  sponsorId: number
  matchInvite: boolean
}

/** Acts once on the invitation that the app was opened with. */
export function followLink(start: HomeStart) {
  const { store } = start
  const link: BranchInput = { ...store.branchParameters }
  store.resetBranchParameters()
  const { userId, friendData, eventPairKey, sponsorId, matchId, matchInvite } = link
  const log = (error: unknown) => store.logger.logWarning(error)
  if (userId && friendData && eventPairKey && sponsorId)
    void handleOpenURLFriend(start, {
      ...{ userId, friendData, eventPairKey },
      sponsorId: Number(sponsorId),
      matchInvite: !!matchInvite,
    }).catch(log)
  else if (matchId && eventPairKey) void keepMatch(start, matchId, eventPairKey).catch(log)
}

const event = (id: number, pairKey: string, values: string[], options: EventOption[], triggers: Trigger[]) =>
  EventModel.createFromParams('', Date.now(), id, values, options, [], triggers, false, pairKey)

/** Without an account it waits for the registration. */
async function keepMatch({ store }: HomeStart, matchId: string, eventPairKey: string) {
  const { user, logger } = store
  if (user.getFirebaseId()) return
  const database = new LocalDatabaseService(logger)
  await database.addEvent(user, event(REGISTERED, eventPairKey, [], [{ id: 2 }], [{ id: REGISTRATION, value: {} }]))
  await database.addInvitation(user, 'MATCH', matchId, { eventPairKey })
}

async function handleOpenURLFriend({ store, navigation }: HomeStart, link: FriendLink) {
  const { user, logger, colorPrimary } = store
  const { userId, friendData, eventPairKey, sponsorId, matchInvite } = link
  const name = friendData.name ?? ''
  const ownId = user.getFirebaseId()
  const database = new LocalDatabaseService(logger)
  if (!ownId) {
    const invitation = event(REGISTERED, eventPairKey, [name], [{ id: 1 }], [{ id: REGISTRATION, value: {} }])
    await database.addEvent(user, invitation)
    const data = { friendData, eventPairKey, friendUserId: userId, matchInvite, friendSponsorId: sponsorId }
    return database.addInvitation(user, 'FRIEND', userId, data)
  }
  const popup = { colorPrimary, cancelable: true, primaryColoredButton: 1, primaryButtonText: t('GLOBAL__OK') }
  if (ownId === userId)
    return navigation.navigate('NavigateablePopupCenter', {
      ...popup,
      header: t('ALERT_TICKER__FRIEND_REQUEST_SELF_ERROR_TITLE'),
      infoText: t('ALERT_TICKER__FRIEND_REQUEST_SELF_ERROR_DESC'),
    })

  logger.logEvent('friend_request_accepted', { inviterId: userId, userId: ownId })
  const statistics = await database.getStatistics(user.getId())
  const own = {
    name: user.getName(),
    character: user.getCharacter(),
    score: statistics.getScore(),
    timePlayed: statistics.getTimePlayed(),
  }
  const cloud = new FirebaseDatabaseService(user, logger)
  await cloud.firebaseConnector.addFriend(ownId, userId, friendData, own)
  const challenge = (userName: string, userID: string, userCharacter: unknown, userSponsorID: unknown) => [
    { id: INVITE_TO_DUZUDUVER, value: { userName, userID, userCharacter, userSponsorID } },
  ]
  const received = challenge(name, userId, friendData.character, sponsorId)
  await database.updateOrAddEventByPairKey(
    user,
    event(FRIEND_REQUEST_RECEIVED, eventPairKey, [name], [{ mode: '2' }], received),
    true,
  )
  const { tokens, locale } = await cloud.firebaseConnector.getNotificationTokens(userId)
  const sent = challenge(own.name, ownId, own.character, store.sponsor.getSponsorID())
  const news = event(FRIEND_REQUEST_SENT, eventPairKey, [own.name], [{ mode: '2' }], sent)
  await cloud.addForeignEvent(userId, news, tokens ?? [], locale)

  navigation.navigate('NavigateablePopupCenter', {
    ...popup,
    header: t('ALERT_TICKER__ADDED_NEW_FRIEND_TITLE'),
    infoText: t('ALERT_TICKER__ADDED_NEW_FRIEND_MESSAGE', { name }),
    component: (
      <TrikotComponent
        character={friendData.character}
        size="Large"
        resizeMode="contain"
        downloader={store.downloader}
        logger={logger}
        userSponsorId={sponsorId}
        style={{ width: 35 * ScreenMetrics.SafeArea.vw, height: 25 * ScreenMetrics.SafeArea.vh }}
      />
    ),
  })
}
