import type { ImageSourcePropType } from 'react-native'
import type { IsWanted } from '#/backend/waitForDownloadSlot'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { GameConstants } from '#/core/GameConstants'
import { EventModel } from '#/core/records/EventModel'
import { addressOf, exists } from '#/platform/files'
import { ProfilePictureHelper } from '#/ui/people/ProfilePictureHelper'
import { didUserWin, type EventKind, kindOf } from './eventKinds'

const { LOST, WON } = GameConstants.RESULTS
const { FRIEND_REQUEST, MATCH } = EventModel.MODES
const { matchWonTicker, matchLostTicker, matchDrawTicker } = AppConfig.MASCOT_MAP
const { getAvatarPath, getFriendAvatarPath } = ProfilePictureHelper

/** The small picture beside an event's text, and the other user for whom it stands, if any. */
interface EventSymbol {
  picture?: ImageSourcePropType
  friendId?: string
}

async function sponsorLogo({ sponsor, logger }: ApplicationStore): Promise<EventSymbol> {
  const logo = sponsor.getImgPath()
  if (!logo) return {}
  const path = `SponsorLogos/${logo}`
  try {
    if (!(await exists(path))) {
      const { FirebaseStorageService } = await import('#/backend/FirebaseStorageService')
      await new FirebaseStorageService().downloadSponsorLogo(logo)
    }
    return (await exists(path)) ? { picture: { uri: addressOf(path) } } : {}
  } catch (error) {
    logger.logWarning(error, 'error_loading_sponsor_image')
    return {}
  }
}

const lookups = new Map<string, Promise<string>>()

/** A list that opens shows the same few people on many cards: the cloud is asked once for each. */
function findPhoto(firebaseId: string, store: ApplicationStore, isWanted?: IsWanted): Promise<string> {
  const underWay = lookups.get(firebaseId)
  if (underWay) return underWay
  const lookup = ProfilePictureHelper.getFriendProfilePicture(firebaseId, store, isWanted)
  lookups.set(firebaseId, lookup)
  return lookup.finally(() => lookups.delete(firebaseId))
}

/** The address of the current user's photo, or else jersey. */
const getProfilePicPath = async (store: ApplicationStore, isWanted?: IsWanted): Promise<string> =>
  (await findPhoto(store.user.getFirebaseId(), store, isWanted)) ||
  getAvatarPath(store.user.getCharacter(), store, isWanted)

async function friend(event: EventModel, store: ApplicationStore, isWanted?: IsWanted): Promise<EventSymbol> {
  const [, friendId, character] = event.getEventValues()
  if (!friendId) return { picture: { uri: await getProfilePicPath(store, isWanted) } }
  const id = String(friendId)
  const photo = await findPhoto(id, store, isWanted)
  if (photo) return { picture: { uri: photo }, friendId: id }
  return { picture: { uri: await getFriendAvatarPath(String(character ?? ''), store, isWanted) }, friendId: id }
}

function matchResult(event: EventModel): EventSymbol {
  const friendId = event.getInsideTriggerValues()[0]?.value?.opponentId
  if (!friendId) return {}
  const pictures: Record<number, ImageSourcePropType | undefined> = { [WON]: matchWonTicker, [LOST]: matchLostTicker }
  return { picture: pictures[didUserWin(event)] ?? matchDrawTicker, friendId: String(friendId) }
}

type Finder = (event: EventModel, store: ApplicationStore, isWanted?: IsWanted) => Promise<EventSymbol> | EventSymbol

const own: Finder = async (_, store, isWanted) => ({ picture: { uri: await getProfilePicPath(store, isWanted) } })

const finders: Record<EventKind['picture'], Finder> = {
  own,
  app: () => ({ picture: AppConfig.APP_LOGO }),
  sponsor: (_, store) => sponsorLogo(store),
  friend(event, store, isWanted) {
    const mode = event.getMode()
    return mode === FRIEND_REQUEST.OPEN || mode === FRIEND_REQUEST.ACCEPTED
      ? friend(event, store, isWanted)
      : own(event, store, isWanted)
  },
  match(event, store, isWanted) {
    if (event.getEventOptions().length === 0) return {}
    if (event.getMode() === MATCH.RESULT) return matchResult(event)
    if (event.getMode() === MATCH.INVITATION) return friend(event, store, isWanted)
    return own(event, store, isWanted)
  },
}

export const getSymbolImagePath = async (
  event: EventModel,
  store: ApplicationStore,
  isWanted?: IsWanted,
): Promise<EventSymbol> => finders[kindOf(event)?.picture ?? 'own'](event, store, isWanted)
