import type { EventModel } from '#/core/records/EventModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { Screens } from '#/core/routes'
import type { ChallengeFriend, ShownUser } from './friends/FriendsListEntry'

interface FriendPopupParameters {
  /** What the other one has sent. */
  popupData: EventModel
  /** It had waited; when the popup goes, all that wait with it are dropped. */
  clearPopups?: boolean
}

declare module '#/core/routes' {
  interface ScreenParameters {
    Ticker: undefined
    FriendsList:
      | {
          /** The course that invitation links name. */
          userLanguage?: UserLanguageModel
          friendsCount?: number
        }
      | undefined
    UserDetails: { user: ShownUser; isFriend?: boolean; challengeFriend?: ChallengeFriend }
    FriendRequestReceivedPopup: FriendPopupParameters
    FriendRequestAcceptedPopup: FriendPopupParameters
  }
}

export const socialScreens: Screens = {
  Ticker: () => import('./feed/Ticker').then((module) => module.Ticker),
  FriendsList: () => import('./friends/FriendsList').then((module) => module.FriendsList),
  UserDetails: () => import('./friends/UserDetails').then((module) => module.UserDetails),
  FriendRequestReceivedPopup: () =>
    import('./friends/FriendRequestReceivedPopup').then((module) => module.FriendRequestReceivedPopup),
  FriendRequestAcceptedPopup: () =>
    import('./friends/FriendRequestAcceptedPopup').then((module) => module.FriendRequestAcceptedPopup),
}
