/** Bounded waiting. The task itself runs on when the time is up. */
export const PromiseHelper = {
  /** Gives up and goes on, with no value. */
  withTimeout<Value>(promise: Value | Promise<Value>, ms: number): Promise<Value | undefined> {
    return Promise.race([promise, new Promise<undefined>((resolve) => setTimeout(resolve, ms))])
  },

  /** Gives up and fails, with no reason. */
  rejectAfterTimeout<Value>(promise: Value | Promise<Value>, ms: number): Promise<Value> {
    return Promise.race([promise, new Promise<never>((_, reject) => setTimeout(reject, ms))])
  },
}
