import type { ApplicationStore } from '#/core/ApplicationStore'
import { FIRST_COMPANY } from '#/core/sponsorIds'

/**
 * The sponsor named by the link that has opened the app. Companies don't count: their people invite friends, too, but use
 * the other edition.
 */
export function linkedSponsorId({ branchParameters }: Pick<ApplicationStore, 'branchParameters'>): number | undefined {
  const id = Number(branchParameters.sponsorId ?? Number.NaN)
  return id < FIRST_COMPANY ? id : undefined
}
