import { constant, defineRecord, field } from '../record'

/** The user's totals: the only row of its table. `timePlayed` is in seconds. */
export class StatisticsModel extends defineRecord(
  constant('id', 'ID', 1),
  field('score', 'Score', 0),
  field('timePlayed', 'TimePlayed', 0),
  field('matchesPlayed', 'MatchesPlayed', 0),
  field('trainingsScore', 'TrainingsScore', 0),
  field('matchesScore', 'MatchesScore', 0),
  field('sessionsCount', 'SessionsCount', 0),
) {
  static createDefaultStatistics() {
    return StatisticsModel.createFromParams(0, 0, 0, 0, 0, 0)
  }
}
