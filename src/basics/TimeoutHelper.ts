export const TimeoutHelper = {
  /** Resolves after so many milliseconds. */
  timeout: (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms)),
}
