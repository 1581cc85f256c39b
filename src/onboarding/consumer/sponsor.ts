import { randomBelow } from '#/basics/random'
import { filterSponsors, readSponsors, type SponsorMap } from '#/content/sponsorOffer'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { EVENT_NAMES } from '#/core/eventNames'
import { SponsorModel } from '#/core/records/SponsorModel'
import { FALLBACK_SPONSOR } from '#/core/sponsorIds'
import { linkedSponsorId } from '../linkedSponsor'

const LOOK_PATIENCE_MS = 6000
/** The ids of the sponsors for countries that no other one serves, and for everybody. */
const LAST_RESORTS = [FALLBACK_SPONSOR, 0]

async function loadSponsors(store: ApplicationStore): Promise<SponsorMap> {
  const id = linkedSponsorId(store)
  if (id !== undefined) await store.commonsLoader.bringSponsor(id)
  return readSponsors(store.deviceCountry)
}

/** Random: the more often a sponsor is to be seen in this country, the likelier. */
export function pickRandomSponsor(candidates: readonly SponsorModel[], random = Math.random): SponsorModel | undefined {
  const lots = candidates
    .filter((sponsor) => sponsor.getSponsorID() !== 0)
    .flatMap((sponsor) => Array<SponsorModel>(Math.max(0, Math.ceil(sponsor.getFrequency()))).fill(sponsor))
  return lots[Math.floor(random() * lots.length)]
}

/** The sponsor whose link has opened the app, as soon as the device knows it. */
function takeLinked(store: ApplicationStore, sponsors: SponsorMap): SponsorModel | undefined {
  const id = linkedSponsorId(store)
  const linked = id === undefined ? undefined : sponsors[id]
  if (linked) store.setSponsor(linked)
  return linked
}

/**
 * Returns the sponsor that the user has from now on. On a slow connection, the linked sponsor comes while the user chooses
 * a name, and so does what has changed since the app was released: which sponsors there are, and which courses they offer.
 */
export async function lookAgainForSponsor(store: ApplicationStore, formerSponsor: SponsorModel): Promise<SponsorModel> {
  const { commonsLoader, deviceCountry } = store
  const id = linkedSponsorId(store)
  if (store.isConnected)
    await Promise.all([
      commonsLoader.bringSponsor(id, LOOK_PATIENCE_MS),
      commonsLoader.onceWithin('syncTargetLanguages', LOOK_PATIENCE_MS),
    ])
  const sponsors = await readSponsors(deviceCountry)
  const linkedSponsor = takeLinked(store, sponsors)
  if (linkedSponsor) return linkedSponsor
  const offeredSponsors = filterSponsors(store, sponsors, deviceCountry)
  const renewedSponsor = offeredSponsors.find((sponsor) => sponsor.getSponsorID() === formerSponsor.getSponsorID())
  if (!renewedSponsor) return id === undefined ? (await chooseSponsor(store)).sponsor : formerSponsor
  store.setSponsor(renewedSponsor)
  return renewedSponsor
}

/** Makes the sponsor whose link has opened the app, or a random one, that of the new learner. */
export async function chooseSponsor(store: ApplicationStore): Promise<{ sponsor: SponsorModel; chosenTrikot: number }> {
  const { logger } = store
  const sponsors = await loadSponsors(store)
  const linked = takeLinked(store, sponsors)
  if (linked) return { sponsor: linked, chosenTrikot: 0 }
  let sponsor = pickRandomSponsor(filterSponsors(store, sponsors, store.deviceCountry))
  if (!sponsor) {
    logger.logError(new Error('NO FREE SPONSORS'))
    sponsor = LAST_RESORTS.map((id) => sponsors[id]).find(Boolean) ?? SponsorModel.createDummySponsor()
  }
  store.setSponsor(sponsor)
  logger.logEvent(EVENT_NAMES.ONBOARDING_V4_SPONSOR_SET_AUTOMATICALLY, { sponsorID: sponsor.getSponsorID() })
  return { sponsor, chosenTrikot: randomBelow(sponsor.getTrikots().w.length) }
}
