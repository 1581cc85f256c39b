import type { PlayerType } from '../GameConstants'
import { defineRecord, field, nested, optional } from '../record'
import { MatchModel } from './MatchModel'

const onlyTrue = (stored: boolean) => stored === true

/** An invitation to a live match, with a copy of the match as it stood then. */
export class MatchInviteModel extends defineRecord(
  nested('match', 'match', MatchModel),
  field('matchId', 'matchId', ''),
  field('inviteTime', 'inviteTime', 0),
  field('inviterUserType', 'inviterUserType', 'homeUser' as PlayerType),
  { ...optional('postponed', 'postponed', false), getter: 'hasBeen', parse: onlyTrue },
  { ...optional('rematch', 'rematch', false), getter: 'is', parse: onlyTrue },
) {
  postponeInvitation() {
    this.setPostponed(true)
  }
}
