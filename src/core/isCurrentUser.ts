import type { ApplicationStore } from './ApplicationStore'
import type { UserModel } from './records/UserModel'

/**
 * Whether a learner still uses the app: to be asked after whatever took a while, before it shows something or leads
 * somewhere. Somebody else counts from the moment when they begin to take over.
 */
export const isCurrentUser = ({ wantedUser }: Pick<ApplicationStore, 'wantedUser'>, user: UserModel): boolean =>
  wantedUser.getId() === user.getId()
