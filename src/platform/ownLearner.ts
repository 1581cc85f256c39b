export interface OwnLearner {
  /** On this device. */
  id: number
  /** In the cloud; empty without one. */
  account: string
}

/** A phone has one window, whose learner is that of the device. */
export const readOwnLearner = (): OwnLearner | undefined => undefined

export const noteOwnLearner = (_learner?: OwnLearner): void => {}
