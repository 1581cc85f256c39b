/** A phone has one window, whose learner is that of the device. */
export const readOwnLearner = (): number | undefined => undefined

export const noteOwnLearner = (_id: number): void => {}
