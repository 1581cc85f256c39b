import type { EventModel } from '#/core/records/EventModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { Screens } from '#/core/routes'
import type { Closable } from '#/core/waitingPopups'
import type { ChallengeFriend, ShownUser } from './friends/FriendsListEntry'

/** `popupData` is the event that has come in. */
type EventPopupParameters = Closable & { popupData: EventModel }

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
    FriendRequestReceivedPopup: EventPopupParameters
    FriendRequestAcceptedPopup: EventPopupParameters
    TickerMessagePopup: EventPopupParameters
  }
}

export const socialScreens = {
  Ticker: () => import('./feed/Ticker').then((module) => module.Ticker),
  FriendsList: () => import('./friends/FriendsList').then((module) => module.FriendsList),
  UserDetails: () => import('./friends/UserDetails').then((module) => module.UserDetails),
  FriendRequestReceivedPopup: () =>
    import('./friends/FriendRequestReceivedPopup').then((module) => module.FriendRequestReceivedPopup),
  FriendRequestAcceptedPopup: () =>
    import('./friends/FriendRequestAcceptedPopup').then((module) => module.FriendRequestAcceptedPopup),
  TickerMessagePopup: () => import('./feed/TickerMessagePopup').then((module) => module.TickerMessagePopup),
} satisfies Screens
