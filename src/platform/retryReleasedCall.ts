/**
 * Makes a call of the phone's database once more that was refused for no reason: while another call begins, Android can
 * take for released what it has just been given (expo/expo#50939, mended in Expo 58). Only for what may happen twice.
 */
export const retryReleasedCall = <Value>(call: () => Promise<Value>): Promise<Value> =>
  call().catch((error) => {
    if (!/already released|valid id/.test(String(error))) throw error
    return call()
  })
