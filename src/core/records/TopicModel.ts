import { SubtopicModel } from './SubtopicModel'

/** The words of one topic of a course, with the user's points in it. */
export class TopicModel extends SubtopicModel {
  /** How many words are started and how many are learned. */
  getProgresses() {
    const phases = this.getWords().map((word) => word.getPhase())
    return {
      progress1: phases.filter((phase) => phase > 1).length,
      progress2: phases.filter((phase) => phase > 10).length,
    }
  }
}
