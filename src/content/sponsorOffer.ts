import type { ApplicationStore } from '#/core/ApplicationStore'
import { SponsorModel, type TrikotFiles, type Trikots } from '#/core/records/SponsorModel'
import { FALLBACK_SPONSOR, FIRST_COMPANY } from '#/core/sponsorIds'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { getCurrentLocale } from '#/texts/texts'

export type SponsorMap = Record<number, SponsorModel>

/** The entry for users without a sponsor, who can choose from the jerseys of all sponsors. */
export const NO_SPONSOR = 0

/** Sponsors of this category are there for other parts of the app. */
const HIDDEN_CATEGORY = 999

const idsOf = (sponsors: SponsorMap) =>
  Object.keys(sponsors)
    .map(Number)
    .sort((one, other) => one - other)

/** Gives each sponsor of the map its jerseys. Each keeps the code of its own sponsor, wherever it is offered. */
export function setTrikotsForSponsor(
  sponsors: SponsorMap,
  files: Readonly<Record<string, TrikotFiles | undefined>>,
): SponsorMap {
  const gathered: Trikots = { m: [], w: [] }
  for (const id of idsOf(sponsors)) {
    const sponsor = sponsors[id]
    const jerseysOf = (gender: 'm' | 'w') =>
      (files[id]?.[gender] ?? []).map((path, position) => ({ key: `${id}-${gender}-${position}`, path }))
    const own = { m: jerseysOf('m'), w: jerseysOf('w') }
    sponsor.setTrikots(own)
    if (!sponsor.isActive() || id >= FIRST_COMPANY) continue
    gathered.m.push(...own.m)
    gathered.w.push(...own.w)
  }
  sponsors[NO_SPONSOR]?.setTrikots(gathered)
  return sponsors
}

/** Returns all sponsors that the device knows, with their jerseys and their order in this country. */
export async function readSponsors(country: string): Promise<SponsorMap> {
  const entries = new AsyncStorageService()
  const [records, files] = await Promise.all([entries.getSponsors(), entries.getSponsorTrikots()])
  const sponsors = SponsorModel.createFromObjectMultipleMap(records ?? {}, getCurrentLocale(), country)
  return setTrikotsForSponsor(sponsors, files ?? {})
}

/** The sponsors that users in this country can choose from, in their order. */
export function filterSponsors(store: ApplicationStore, sponsors: SponsorMap, deviceCountry: string): SponsorModel[] {
  const country = deviceCountry.toLowerCase()
  const valid = idsOf(sponsors)
    .filter((id) => id > NO_SPONSOR && id < FIRST_COMPANY)
    .map((id) => sponsors[id])
    .filter((sponsor) => sponsor.isActive() && sponsor.getExpirationDate() > Date.now())
  let offered = valid.filter((sponsor) => sponsor.getCountries()?.includes(country))
  if (offered.length === 0) offered = valid.filter((sponsor) => !sponsor.getCountries()?.length)
  if (offered.length === 0 && sponsors[FALLBACK_SPONSOR]) {
    offered = [sponsors[FALLBACK_SPONSOR]]
    store.logger.logEvent('NO_SPONSOR_AVAILABLE', { DEVICE_COUNTRY: store.deviceCountry })
  }
  if (sponsors[NO_SPONSOR]?.isActive()) offered.push(sponsors[NO_SPONSOR])
  return offered.sort((one, other) => one.getOrdering() - other.getOrdering())
}

/** The sponsors that can replace one that has ended. */
export async function readSponsorChoice(store: ApplicationStore): Promise<SponsorModel[]> {
  const country = store.deviceCountry || 'DE'
  const offered = filterSponsors(store, await readSponsors(country), country)
  return offered.filter((sponsor) => sponsor.getCategory() !== HIDDEN_CATEGORY)
}
