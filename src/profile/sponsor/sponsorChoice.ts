import { readSponsorChoice } from '#/content/sponsorOffer'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { SponsorModel } from '#/core/records/SponsorModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { applySponsor, genderOf } from './applySponsor'

/** The sponsors that the user can have, each with its jerseys. */
export async function loadSponsorChoice(store: ApplicationStore): Promise<SponsorModel[]> {
  await store.commonsLoader.initializeSponsors()
  await store.commonsLoader.renew('syncSponsors')
  return readSponsorChoice(store)
}

/** The jersey at the same place in the new sponsor's list, or else the first one. */
async function jerseyOf({ user }: ApplicationStore, sponsorId: number): Promise<string> {
  const [, gender = genderOf(user), position = '0'] = /^\d+-([mw])-(\d+)$/.exec(user.getCharacter()) ?? []
  const files = (await new AsyncStorageService().getSponsorTrikots())?.[sponsorId]?.[gender as 'm' | 'w']
  return `${sponsorId}-${gender}-${files?.[Number(position)] ? position : '0'}`
}

/** Resolves when the device has stored the choice. */
export async function chooseSponsor(store: ApplicationStore, sponsor: SponsorModel): Promise<void> {
  await applySponsor(store, sponsor, await jerseyOf(store, sponsor.getSponsorID()))
}
