import { randomOf } from '#/basics/random'
import { getVolume } from '#/platform/device'
import type { MatchQuestion } from '../questionSet'
import { getSuitableExerciseTypes, type MatchExerciseType } from './matchExerciseTypes'

export interface QuestionCard {
  index: number
  question: MatchQuestion
  type: MatchExerciseType
}

/** Hands out the questions of a half one by one, each with an exercise that can ask it. */
export class QuestionQueue {
  private index = -1
  private chosen?: { question: MatchQuestion; type: Promise<MatchExerciseType | undefined> }

  /** The questions are read anew for each card. */
  constructor(
    private readonly getQuestions: () => readonly MatchQuestion[],
    private readonly isInSilentMode: () => boolean,
  ) {}

  /** Undefined at the end. Skips what no exercise can ask. */
  async next(): Promise<QuestionCard | undefined> {
    for (;;) {
      const index = ++this.index
      const question = this.getQuestions()[index]
      if (!question) return
      const type = await this.choose(question)
      if (type) return { index, question, type }
    }
  }

  /** Chooses the next exercise while a card is on show: looking for files takes time that the half doesn't have. */
  prepare(): void {
    const question = this.getQuestions()[this.index + 1]
    if (question) void this.choose(question)
  }

  private choose(question: MatchQuestion) {
    if (this.chosen?.question !== question) {
      const types = this.isSilent().then((isSilent) => getSuitableExerciseTypes(question, isSilent))
      this.chosen = { question, type: types.then(randomOf) }
    }
    return this.chosen.type
  }

  /** At volume 0, questions by ear can't be answered either. */
  private isSilent = async () => this.isInSilentMode() || (await getVolume().catch(() => 1)) === 0
}
