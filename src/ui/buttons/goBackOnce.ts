export const DOUBLE_TAP_MS = 300
let last = 0

/** Ignores a second tap right after the first: it would go back twice, also when it lands on the next screen's arrow. */
export function goBackOnce(goBack: () => void): void {
  const now = Date.now()
  if (now - last < DOUBLE_TAP_MS && now >= last) return
  last = now
  try {
    goBack()
  } catch (error) {
    console.warn('Going back failed.', error)
  }
}
