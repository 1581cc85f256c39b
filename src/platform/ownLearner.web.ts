// Two windows may belong to two learners, and phones' browsers load their pages anew by themselves.
const KEY = 'learner'

export const readOwnLearner = (): number | undefined => Number(sessionStorage.getItem(KEY)) || undefined

export const noteOwnLearner = (id: number): void => sessionStorage.setItem(KEY, `${id}`)
