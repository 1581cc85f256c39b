import { createChannel } from '#/platform/notifications'
import { withOwnNames } from '#/texts/ownNames'

/** Android shows everything that the app plans in one channel. */
export const CHANNEL = 'default'

export const makeChannel = (): Promise<void> => createChannel(CHANNEL, withOwnNames({ name: 'QuorvoChannel' }).name)
