/** The promise, or what `late` returns once the time is up. */
async function race<Value, Late>(promise: Value | Promise<Value>, ms: number, late: () => Late | Promise<Late>) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const timeIsUp = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, ms)
  })
  try {
    return await Promise.race([promise, timeIsUp.then(late)])
  } finally {
    clearTimeout(timer)
  }
}

/** Timeouts. The task itself runs on when the time is up. */
export const PromiseHelper = {
  /** Resolves without a value after the timeout. */
  withTimeout: <Value>(promise: Value | Promise<Value>, ms: number): Promise<Value | undefined> =>
    race(promise, ms, () => undefined),

  /** Rejects without a reason after the timeout. */
  rejectAfterTimeout: <Value>(promise: Value | Promise<Value>, ms: number): Promise<Value> =>
    race(promise, ms, () => Promise.reject<never>()),
}
