import { AppConfig } from '../AppConfig'
import type { ApplicationStore } from '../ApplicationStore'
import { SponsorModel } from '../records/SponsorModel'
import { SharedStorageService } from '../SharedStorageService'

/** Who sponsors the user, and the colour that comes with it. */
export const sponsorOperations = {
  setSponsor(this: ApplicationStore, sponsor: SponsorModel): void {
    this.sponsor = sponsor
    this.logger.setSponsor(sponsor)
    const shared = new SharedStorageService()
    this.share(shared.setSponsorDictionaries(sponsor.getAvailableDictionaries()))
    this.share(shared.setSponsorDict(sponsor.getDict()))
    const color = sponsor.getPrimaryColor()
    if (color) this.setPrimaryColor(color)
  },

  unsetSponsor(this: ApplicationStore): void {
    this.sponsor = SponsorModel.createDummySponsor()
    this.logger.setSponsor(this.sponsor)
    this.setPrimaryColorToDefault()
  },

  setPrimaryColorToDefault(this: ApplicationStore): void {
    this.setPrimaryColor(AppConfig.PRIMARY_COLOR)
  },

  setPrimaryColor(this: ApplicationStore, color: string) {
    this.colorPrimary = color
    this.share(new SharedStorageService().setColorPrimary(color))
  },

  /** The dictionary extension takes what it finds; nobody here waits for it. */
  share(this: ApplicationStore, written: Promise<void>) {
    written.catch((error) => this.logger.logWarning(error))
  },
}
