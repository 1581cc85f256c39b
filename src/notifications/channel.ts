import brand from '#/basics/brand.json'
import { createChannel } from '#/platform/notifications'

/** Android shows everything that the app plans in one channel. */
export const CHANNEL = 'default'

export const makeChannel = (): Promise<void> => createChannel(CHANNEL, `${brand.quorvo.name}Channel`)
