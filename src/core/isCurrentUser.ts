import type { ApplicationStore } from './ApplicationStore'
import type { UserModel } from './records/UserModel'

/**
 * Whether `user` is still current. Check it after an `await`, before showing or opening anything. Another user counts
 * as soon as `setUser` is called.
 */
export const isCurrentUser = ({ wantedUser }: Pick<ApplicationStore, 'wantedUser'>, user: UserModel): boolean =>
  wantedUser.getId() === user.getId()
