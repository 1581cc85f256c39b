import { useState } from 'react'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { useStore } from '#/core/useStore'
import { inviteToMatch } from '#/match/inviteToMatch'
import { FriendRequestService } from './FriendRequestService'
import type { ChallengeFriend } from './FriendsListEntry'

/** Invites friends to a match, and other people to become friends. Both tell the user what goes wrong. */
export function useFriendInvitations(course?: UserLanguageModel) {
  const store = useStore()
  const [invitedId, setInvitedId] = useState('')
  const [isSharing, setIsSharing] = useState(false)
  const log = (error: unknown) => store.logger.logWarning(error)

  const challengeFriend: ChallengeFriend = async (id, name) => {
    setInvitedId(id)
    await inviteToMatch(store, id, name, course).catch(log)
    setInvitedId('')
  }
  async function addFriend(withMatch = false) {
    if (isSharing) return
    setIsSharing(true)
    await new FriendRequestService(store).onAddFriend(course, withMatch).catch(log)
    setIsSharing(false)
  }
  return { invitedId, challengeFriend, isSharing, addFriend }
}
