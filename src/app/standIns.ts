import type { BotProfile, UserServices } from '#/core/ApplicationServices'
import type { ApplicationStore } from '#/core/ApplicationStore'

/** In place of services whose folders aren't there yet. Each fails when it is asked for what it can't do. */
const missing = (what: string) => (): Promise<never> => Promise.reject(new Error(`The app has no ${what} yet`))

export const createUserServices = async (store: ApplicationStore): Promise<UserServices> => ({
  matchService: { createMatchAndInviteUser: missing('live matches') },
  ...(await import('#/training/userServices')).createTrainingServices(store),
})

export const showMatchInvites = missing('live matches')
export const createRandomBot: () => Promise<BotProfile> = missing('live matches')
