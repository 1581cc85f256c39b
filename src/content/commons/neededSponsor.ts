import type { CommonsLoader } from '../CommonsLoader'

/** A sponsor or company that an account or a link needs. */
export const neededSponsor = {
  /**
   * Waits up to `patience` ms for the latest sponsors; when the device doesn't know this one, cached answers don't count.
   * Returns whether the cloud has answered: then a sponsor that is still missing doesn't exist there, either.
   */
  async bringSponsor(this: CommonsLoader, id: number | undefined, patience = 5000): Promise<boolean> {
    const isKnown = id === undefined || !!(await this.asyncStorageService.getSponsors())?.[id]
    return isKnown ? this.onceWithin('syncSponsors', patience) : this.renew('syncSponsors', patience)
  },
}
