import { sendOnlineOnly } from '#/backend/sendOnlineOnly'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { ERROR_IDS } from '#/core/errorIds'
import { notePlace } from '#/core/navigationRef'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { showFailure } from '#/ui/popups/showFailure'
import { inviteFromBot } from '../creating'
import { inviteToMatch } from '../inviteToMatch'
import { showMatchInvites } from '../MatchInvitesService'
import { requireConnection } from '../matchConditions'
import { createBotFromParams } from '../opponents'
import type { LiveMatch } from './LiveMatch'

/** Creates a match against the same bot, whose score has grown by what it has won. */
async function challengeBot({ store, user, opponent, cloud }: LiveMatch, course: UserLanguageModel, goOn: () => void) {
  const bot = createBotFromParams(
    opponent.getUserName(),
    opponent.getUserCharacter(),
    opponent.getUserScore() + opponent.getPointsToCollect(),
    opponent.getFitness(),
    opponent.getSkills(),
  )
  const [language, title] = [opponent.getLanguage(), opponent.getTitle()]
  const match = await store.matchService.createBotMatch(user, course, bot, language, title)
  goOn()
  await inviteFromBot(cloud, user.getFirebaseId(), match)
}

/** How long to wait for the other player's invitation. */
const PATIENCE_MS = 5000

const invitationsOf = ({ store, opponent }: LiveMatch) =>
  Object.entries(store.matchInvites.invites).filter(
    ([, invite]) => invite.isRematch() && invite.getMatch().getHomeUser().getUserId() === opponent.getUserId(),
  )
/** Whether the opponent has sent an invitation to a rematch. It pops up over the result, or when the match is left. */
const isInvited = (live: LiveMatch) => invitationsOf(live).length > 0

/** Shows the opponent's invitation to a rematch over the result. Other invitations wait. Returns the unsubscribe function. */
export function followRematch(live: LiveMatch): () => void {
  const { store, params } = live
  const isGoodTime = () => store._runningMatchId === params.matchID || store.canShowInvites()
  const offer = () => {
    const invites = { invites: Object.fromEntries(invitationsOf(live)), nowReady: {} }
    showMatchInvites(store, invites, isGoodTime).catch(live.warn(ERROR_IDS.MATCH_ASK_FOR_REMATCH_01))
  }
  store.setInMatchInviteHandler(offer)
  offer()
  return () => store.removeInMatchInviteHandler()
}

async function waitForInvitation(live: LiveMatch): Promise<void> {
  for (const end = Date.now() + PATIENCE_MS; !isInvited(live) && Date.now() < end; ) await TimeoutHelper.timeout(200)
}

/** Returns whether the next match is on its way, so that this one can be left. */
async function challengeAgain(live: LiveMatch, isStillThere: () => boolean): Promise<boolean> {
  const { store, user, ownSide, opponent, cloud, params } = live
  if (!(await requireConnection(store))) return false
  const database = new LocalDatabaseService(store.logger)
  const course = await database.getUserLanguageByLanguageAndTitle(user, ownSide.getLanguage(), ownSide.getTitle())
  if (!course) return false
  if (live.isBotMatch) {
    await sendOnlineOnly(user, `bot after ${params.matchID}`, (goOn) => challengeBot(live, course, goOn))
    return true
  }
  const isFirst = () => cloud.rematchAvailable(params.matchID)
  while (isStillThere() && !isInvited(live)) {
    if (await sendOnlineOnly(user, `rematch of ${params.matchID}`, isFirst))
      return inviteToMatch(store, opponent.getUserId(), opponent.getUserName(), course, true)
    // The opponent was quicker: wait for that invitation. If it doesn't come, the next round of this loop may send one.
    await waitForInvitation(live)
  }
  return true
}

export async function askForRematch(live: LiveMatch, leave: () => void): Promise<void> {
  if (!live.ownSide.hasCollectedPoints()) return live.update({ popUpType: 'notFinishedYet' })
  live.update({ loading: true })
  // The opponent's profile asks for it, too, when the match is closed already.
  const isStillThere = live.isOpen ? () => live.isOpen : notePlace()
  const isOnItsWay = await challengeAgain(live, isStillThere).catch((error) => {
    live.warn(ERROR_IDS.MATCH_ASK_FOR_REMATCH_01)(error)
    showFailure(undefined, error)
    return false
  })
  live.update({ loading: false })
  // Not if the user has left already.
  if (isOnItsWay && isStillThere()) leave()
}
