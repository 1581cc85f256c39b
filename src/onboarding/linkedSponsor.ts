import type { ApplicationStore } from '#/core/ApplicationStore'
import { FIRST_COMPANY } from '#/core/sponsorIds'

/**
 * The sponsor that the link names with which the app was opened. A company is none: its people invite friends, too, but use
 * the other edition.
 */
export function linkedSponsorId({ branchParameters }: Pick<ApplicationStore, 'branchParameters'>): number | undefined {
  const id = Number(branchParameters.sponsorId ?? Number.NaN)
  return id < FIRST_COMPANY ? id : undefined
}
