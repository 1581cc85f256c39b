import { getCurrentLocale } from '#/texts/texts'
import { AppConfig } from '../AppConfig'
import type { ApplicationStore } from '../ApplicationStore'
import { isCurrentUser } from '../isCurrentUser'
import { SponsorModel } from '../records/SponsorModel'
import type { UserModel } from '../records/UserModel'
import { SharedStorageService } from '../SharedStorageService'

/** The user's sponsor, and the colour that comes with it. */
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

  /** Sets the sponsor that the user has chosen on any device. One that this device doesn't know yet comes later. */
  async loadPersonalSponsor(this: ApplicationStore, user: UserModel): Promise<void> {
    const [row] = await this.services.createLocalDatabaseService(this.logger).checkPersonalSponsor(user.getId())
    if (!row) return
    const load = async () => {
      const record = (await this.services.createAsyncStorageService().getSponsors())?.[row.SponsorID]
      if (record && isCurrentUser(this, user))
        this.setSponsor(SponsorModel.createFromObject(record, getCurrentLocale()))
      return !!record
    }
    if (await load()) return
    this.commonsLoader
      .renew('syncSponsors')
      .then((hasAnswered: boolean) => hasAnswered && load())
      .catch((error: unknown) => this.logger.logWarning(error))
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

  /** Logs a failed write for the dictionary extension. The app doesn't wait for it. */
  share(this: ApplicationStore, written: Promise<void>) {
    written.catch((error) => this.logger.logWarning(error))
  },
}
