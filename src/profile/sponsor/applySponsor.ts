import type { ApplicationStore } from '#/core/ApplicationStore'
import type { SponsorModel } from '#/core/records/SponsorModel'
import type { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

export const genderOf = (user: UserModel): 'm' | 'w' => (user.getGender() === 'm' ? 'm' : 'w')

/** Makes a sponsor that of the current user on this device, who wears its jersey from now on. */
export async function applySponsor(store: ApplicationStore, sponsor: SponsorModel, character: string): Promise<void> {
  const id = store.user.getId()
  await new LocalDatabaseService(store.logger).setPersonalSponsor(id, sponsor.getSponsorID())
  store.setSponsor(sponsor)
  await store.changeUser(id, (user) => user.setCharacter(character))
}
