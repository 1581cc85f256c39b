import { randomBelow, randomOf } from '#/basics/random'
import { AppConfig } from '#/core/AppConfig'
import type { BotProfile } from '#/core/ApplicationServices'
import type { SkillsModel } from '#/core/records/SkillsModel'
import { SponsorModel } from '#/core/records/SponsorModel'
import { FALLBACK_SPONSOR, FIRST_COMPANY } from '#/core/sponsorIds'
import { BOT_NAMES } from '#/people/botNames'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { getCurrentLocale } from '#/texts/texts'

/** How strong a bot with this total score plays; 1 at 5,000 points. */
export const getLevelByScore = (score: number): number => Math.round((score / 5000) * 0.56 * 100) / 100 + 0.44

export const createBotFromParams = (
  name: string,
  trikot: string,
  score: number,
  fitness: number,
  skills: SkillsModel,
): BotProfile => ({
  level: getLevelByScore(score),
  fitness,
  gainedPoints: skills.getGainedPoints(),
  totalPoints: skills.getTotalPoints(),
  name,
  trikot,
  score,
})

/** The sponsors whose jerseys bots wear here. */
async function findSponsors(storage: AsyncStorageService, deviceCountry: string, own: SponsorModel): Promise<number[]> {
  if (own.isBlockingSponsors()) return [own.getSponsorID()]
  const records = (await storage.getSponsors()) ?? {}
  const country = deviceCountry.toLowerCase()
  const isConsumerEdition = AppConfig.FORK === AppConfig.FORKS.QUORVO
  const isShownHere = (sponsor: SponsorModel) => {
    const countries = sponsor.getCountries()
    const id = sponsor.getSponsorID()
    return (
      sponsor.isActive() &&
      (!countries?.length || countries.includes(country)) &&
      (isConsumerEdition ? id < FIRST_COMPANY : id > FIRST_COMPANY)
    )
  }
  return Object.values(SponsorModel.createFromObjectMultipleMap(records, getCurrentLocale()))
    .filter(isShownHere)
    .map((sponsor) => sponsor.getSponsorID())
}

/** The bot that an invitation has named already, an entry of `BOT_NAMES`. */
export type BotName = Partial<(typeof BOT_NAMES)[number]>

export async function createRandomBot(
  deviceCountry: string,
  sponsor: SponsorModel,
  botData?: BotName,
): Promise<BotProfile> {
  const totalPoints = (Math.round(Math.random() * 100) + 200) * 10
  const gainedPoints = Math.round(Math.random() * totalPoints)
  const score = Math.round(Math.random() * 2000) + gainedPoints

  const storage = new AsyncStorageService()
  const jerseys = (await storage.getSponsorTrikots()) ?? {}
  const sponsors = await findSponsors(storage, deviceCountry, sponsor)
  const { name = '', character = '' } = botData?.name ? botData : randomOf(BOT_NAMES)
  const gender = character.split('-')[1] === 'm' ? 'm' : 'w'

  const dressed = sponsors.filter((id) => jerseys[id]?.[gender].length)
  const sponsorId = dressed.length > 0 ? randomOf(dressed) : FALLBACK_SPONSOR
  const trikot = `${sponsorId}-${gender}-${randomBelow(jerseys[sponsorId]?.[gender].length || 1)}`
  return { level: getLevelByScore(score), fitness: randomBelow(100), gainedPoints, totalPoints, name, trikot, score }
}
