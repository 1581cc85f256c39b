import { isConnected } from '#/platform/connectivity'
import type { TextKey } from '#/texts/texts'

/** What to say in place of something that couldn't be loaded. */
export const failureText = async (): Promise<TextKey> =>
  (await isConnected()) ? 'ALERT__OTHER_ERROR_MESSAGE' : 'ALERT__NO_CONNECTION_MESSAGE'
