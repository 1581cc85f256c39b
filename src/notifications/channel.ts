import { createChannel } from '#/platform/notifications'

/** Android shows everything that the app plans in one channel. */
export const CHANNEL = 'default'

export const makeChannel = (): Promise<void> => createChannel(CHANNEL, 'QuorvoChannel')
