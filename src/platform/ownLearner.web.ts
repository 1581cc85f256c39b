import type { OwnLearner } from './ownLearner'

// Two windows may belong to two learners, and phones' browsers load their pages anew by themselves.
const KEY = 'learner'

export function readOwnLearner(): OwnLearner | undefined {
  const noted = sessionStorage.getItem(KEY)
  return noted ? JSON.parse(noted) : undefined
}

export const noteOwnLearner = (learner?: OwnLearner): void =>
  learner ? sessionStorage.setItem(KEY, JSON.stringify(learner)) : sessionStorage.removeItem(KEY)
