import { codeOf } from '#/basics/codeOf'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import { EventModel, makeEvent } from '#/core/records/EventModel'
import type { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale } from '#/texts/texts'
import { request } from './connectionCheck'
import { isSignedIn } from './isSignedIn'

interface Contact {
  id?: number
  attributes?: Record<string, unknown>
}

/**
 * Keeps the user's contact at the mail-list service. A cloud function passes the requests on: it holds the service's
 * key, and acts for the address of the signed-in account alone. Failures are logged and never reach the caller.
 */
export class SendinBlueService {
  private readonly localDatabase: LocalDatabaseService
  /** The current user when the service was made: an answer may come after a change of user. */
  private readonly user: UserModel

  constructor(private readonly store: Pick<ApplicationStore, 'logger' | 'sponsor' | 'stateContainer'>) {
    this.localDatabase = new LocalDatabaseService(store.logger)
    this.user = store.stateContainer.getState().user.user
  }

  /** Returns null when the service doesn't know the contact, and when the cloud has no mail list. */
  private async send(method: 'POST' | 'GET' | 'PUT' | 'DELETE', attributes?: object): Promise<Contact | null> {
    if (!this.user.getMail()) return null
    if (!(await isSignedIn(this.user.getFirebaseId()))) throw new Error('Another contact would be meant')
    const { functions, httpsCallable } = await import('./sdk')
    const ask = httpsCallable<object, Contact | null>(functions, 'askMailList')
    try {
      return (await request(() => ask({ method, attributes }))).data
    } catch (error) {
      if (codeOf(error) === 'functions/not-found') return null
      throw error
    }
  }

  /** The service then sends its confirmation mail. Resolves at once. */
  async createContact(registrationType: string, campaignMail: string): Promise<void> {
    void this.sendContact(registrationType, campaignMail)
  }

  /** Whether the service has taken the contact. */
  private async sendContact(REGISTRATION_TYPE: string, CAMPAIGN_MAIL: string): Promise<boolean> {
    const { logger, sponsor } = this.store
    const mail = this.user.getMail()
    const today = this.getUtcDate()
    const attributes = {
      CAMPAIGN_MAIL,
      REGISTRATION_TYPE,
      USERNAME: this.user.getName(),
      USER_LANGUAGE: getCurrentLocale(),
      SPONSOR_ID: sponsor?.getSponsorID(),
      LAST_APP_OPENED: today,
      LAST_OPTIN_MAIL_SENT: today,
    }
    try {
      const contact = await this.send('POST', attributes)
      if (contact) logger.logEvent(EVENT_NAMES.SEND_IN_BLUE_CREATED_CONTACT, { mail, id: contact.id })
      return !!contact
    } catch (error) {
      logger.logError(error, ERROR_IDS.SEND_IN_BLUE_CONTACT_CREATION_FAILED)
      return false
    }
  }

  async deleteContact(): Promise<void> {
    await this.send('DELETE').catch((error) =>
      this.store.logger.logError(error, ERROR_IDS.SEND_IN_BLUE_CONTACT_DELETION_FAILED),
    )
  }

  async updateAttributes({ attributes }: { attributes: Record<string, unknown> }): Promise<void> {
    await this.send('PUT', attributes).catch((error) =>
      this.store.logger.logError(error, ERROR_IDS.SEND_IN_BLUE_ATTRIBUTE_UPDATE_FAILED),
    )
  }

  async getContactAttributes(): Promise<Record<string, unknown>> {
    try {
      return (await this.send('GET'))?.attributes ?? {}
    } catch (error) {
      this.store.logger.logError(error, ERROR_IDS.SEND_IN_BLUE_GET_ATTRIBUTES_FAILED)
      return {}
    }
  }

  // These resolve at once.

  async updateAppLastOpened(): Promise<void> {
    void this.updateAttributes({ attributes: { LAST_APP_OPENED: this.getUtcDate() } })
  }

  async updateLastTrainingPlayed(): Promise<void> {
    void this.updateAttributes({ attributes: { LAST_TRAINING_PLAYED: this.getUtcDate() } })
  }

  async updateLastMatchPlayed(): Promise<void> {
    void this.updateAttributes({ attributes: { LAST_MATCH_PLAYED: this.getUtcDate() } })
  }

  async updateLastDictionaryUsed(): Promise<void> {
    void this.updateAttributes({ attributes: { LAST_DICTIONARY_USED: this.getUtcDate() } })
  }

  async updateFriendInvited(): Promise<void> {
    void this.updateAttributes({ attributes: { FRIEND_INVITED: true } })
  }

  async wasOptInDoubleConfirmed(): Promise<boolean> {
    return Boolean((await this.getContactAttributes()).OPT_IN)
  }

  /**
   * Only a new contact gets the confirmation mail. `campaignMail` is for one that the service has never heard of: its first
   * request may have failed.
   */
  async resendOptInMail(campaignMail: string): Promise<'sent' | 'confirmed' | 'failed'> {
    let contact: Contact | null
    try {
      contact = await this.send('GET')
    } catch (error) {
      this.store.logger.logError(error, ERROR_IDS.SEND_IN_BLUE_GET_ATTRIBUTES_FAILED)
      return 'failed'
    }
    if (contact?.attributes?.OPT_IN) return 'confirmed'
    const mail = contact ? contact.attributes?.CAMPAIGN_MAIL : campaignMail
    if (!mail) return 'failed'
    if (contact) await this.deleteContact()
    return (await this.sendContact(AppConfig.PROVIDER.MAIL, String(mail))) ? 'sent' : 'failed'
  }

  /** Reminds the user to confirm, in the feed. */
  createOptInEvent(campaignMail: string): Promise<void> {
    const { EVENT_IDS, TRIGGER_IDS } = EventModel
    const buttons = [{ id: TRIGGER_IDS.OPTIN_MAIL, value: { campaignMail } }]
    const event = makeEvent({ eventId: EVENT_IDS.OPTIN_MAIL_SENT, outsideTriggerValues: buttons })
    return this.localDatabase.addEvent(this.user, event)
  }

  /** Year, month and day. */
  getUtcDate(): string {
    return new Date().toISOString().slice(0, 10)
  }
}
