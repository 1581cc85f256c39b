import { GameConstants, type PlayerType } from '../GameConstants'
import { defineRecord, field, nested, optional } from '../record'
import { shared } from '../untrusted'
import { MatchModel } from './MatchModel'

const { GUEST_USER, HOME_USER } = GameConstants.PLAYER_TYPE

const onlyTrue = (stored: boolean) => stored === true

/** An invitation to a live match, with a copy of the match as it stood then. */
export class MatchInviteModel extends defineRecord(
  nested('match', 'match', MatchModel),
  shared(field('matchId', 'matchId', '')),
  shared(field('inviteTime', 'inviteTime', 0)),
  {
    ...field('inviterUserType', 'inviterUserType', HOME_USER as PlayerType),
    parse: (stored: PlayerType) => (stored === HOME_USER ? HOME_USER : GUEST_USER),
  },
  { ...optional('postponed', 'postponed', false), getter: 'hasBeen', parse: onlyTrue },
  { ...optional('rematch', 'rematch', false), getter: 'is', parse: onlyTrue },
) {
  postponeInvitation() {
    this.setPostponed(true)
  }
}
