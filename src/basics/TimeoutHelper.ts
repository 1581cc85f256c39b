export const TimeoutHelper = {
  /** A pause between two attempts. */
  timeout: (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms)),
}
