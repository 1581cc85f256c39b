import type { CommonsLoader } from '../CommonsLoader'

/** A sponsor or company that an account or a link needs. */
export const neededSponsor = {
  /**
   * Waits a while for the latest sponsors. One that the device doesn't know may be new: it is looked up whatever the cloud has
   * said before. If it is still missing, this tells whether the cloud hasn't got it, either.
   */
  async bringSponsor(this: CommonsLoader, id: number | undefined, patience = 5000): Promise<boolean> {
    const isKnown = id === undefined || !!(await this.asyncStorageService.getSponsors())?.[id]
    return isKnown ? this.onceWithin('syncSponsors', patience) : this.renew('syncSponsors', patience)
  },
}
