import type { ComponentType } from 'react'
import { EventModel, type Trigger as TriggerEntry } from '#/core/records/EventModel'
import { AcceptFriendRequestTrigger } from '../friends/AcceptFriendRequestTrigger'
import {
  ChallengeTrigger,
  ChooseCourseTrigger,
  RegistrationTrigger,
  StickerTrigger,
  TrainingOutsideTrigger,
  UnlockStickerTrigger,
} from './courseTriggers'
import { JoinUserChallengeLeagueTrigger } from './JoinUserChallengeLeagueTrigger'
import { MatchResultTrigger } from './MatchResultTrigger'
import {
  AcceptMatchInvitationTrigger,
  BackToBotmatchTrigger,
  BackToDuzuduverTrigger,
  DuzuduverTrigger,
  FriendDuzuDuverTrigger,
  RematchTrigger,
} from './matchTriggers'
import { LinkTrigger, MilestoneTrigger, NotificationTrigger, OptinMailTrigger } from './noticeTriggers'
import type { TriggerProps } from './triggerViews'

const { TRIGGER_IDS } = EventModel

/** Missing ids draw nothing. */
const triggers: Record<number, ComponentType<TriggerProps> | undefined> = {
  [TRIGGER_IDS.TRAINING]: TrainingOutsideTrigger,
  [TRIGGER_IDS.CHOOSE_COURSE]: ChooseCourseTrigger,
  [TRIGGER_IDS.LIVE_MATCH]: DuzuduverTrigger,
  [TRIGGER_IDS.REGISTRATION]: RegistrationTrigger,
  [TRIGGER_IDS.STICKER]: StickerTrigger,
  [TRIGGER_IDS.CHALLENGE]: ChallengeTrigger,
  [TRIGGER_IDS.BACK_TO_LIVE_MATCH]: BackToDuzuduverTrigger,
  [TRIGGER_IDS.MATCH_RESULT]: MatchResultTrigger,
  [TRIGGER_IDS.REMATCH]: RematchTrigger,
  [TRIGGER_IDS.BACK_TO_BOT_MATCH]: BackToBotmatchTrigger,
  [TRIGGER_IDS.IOS_NOTIFICATION]: NotificationTrigger,
  [TRIGGER_IDS.ACCEPT_FRIEND_REQUEST]: AcceptFriendRequestTrigger,
  [TRIGGER_IDS.FRIEND_LIVE_MATCH]: FriendDuzuDuverTrigger,
  [TRIGGER_IDS.JOIN_USER_CHALLENGE_LEAGUE]: JoinUserChallengeLeagueTrigger,
  [TRIGGER_IDS.LINK]: LinkTrigger,
  [TRIGGER_IDS.MILESTONE]: MilestoneTrigger,
  [TRIGGER_IDS.OPTIN_MAIL]: OptinMailTrigger,
  [TRIGGER_IDS.ACCEPT_MATCH_INVITATION]: AcceptMatchInvitationTrigger,
  [TRIGGER_IDS.UNLOCK_STICKER]: UnlockStickerTrigger,
}

interface Props {
  event: EventModel
  /** How many buttons the event's text names. */
  insideCount: number
}

/** The buttons below an event: first those that its text names. */
export function TickerEventButtons({ event, insideCount }: Props) {
  const draw = (entry: TriggerEntry | null, isInside: boolean, index: number) => {
    const Trigger = entry && triggers[entry.id]
    return (
      Trigger && <Trigger key={`${isInside} ${index}`} value={entry.value ?? {}} isInside={isInside} event={event} />
    )
  }
  return (
    <>
      {event
        .getInsideTriggerValues()
        .slice(0, insideCount)
        .map((entry, index) => draw(entry, true, index))}
      {event.getOutsideTriggerValues().map((entry, index) => draw(entry, false, index))}
    </>
  )
}
