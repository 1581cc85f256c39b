import type { ApplicationStore } from '#/core/ApplicationStore'
import { type Navigation, START_SCREEN } from '#/core/navigationRef'
import type { SponsorModel } from '#/core/records/SponsorModel'
import { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

export const genderOf = (user: UserModel): 'm' | 'w' => (user.getGender() === 'm' ? 'm' : 'w')

/** Makes a sponsor that of the current user on this device, who wears its jersey from now on. */
export async function takeSponsor(store: ApplicationStore, sponsor: SponsorModel, character: string): Promise<void> {
  const user = UserModel.getByValue(store.user)
  user.setCharacter(character)
  const database = new LocalDatabaseService(store.logger)
  await database.updateUser(user)
  await database.setPersonalSponsor(user.getId(), sponsor.getSponsorID())
  store.setSponsor(sponsor)
  await store.setUser(user)
}

/** The app starts again with the user as they are now. */
export function startAgain(store: ApplicationStore, navigation: Navigation): void {
  // An earlier logout would let the start wait for a choice.
  store.isFirstLoad = true
  navigation.navigate('StartStack', { screen: START_SCREEN })
}
