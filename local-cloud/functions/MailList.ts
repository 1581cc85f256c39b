import { randomBytes } from 'node:crypto'
import { HttpError } from '../http'
import { Journal } from '../Journal'
import type { Outbox } from '../Outbox'

export type Method = 'POST' | 'GET' | 'PUT' | 'DELETE'

interface Contact {
  mail: string
  id: number
  attributes: Record<string, unknown>
  /** Proof that the confirmation mail was read. */
  code: string
}

/** The list whose new contacts get a mail in which they confirm that they want more. */
const CONFIRMED_LIST = 6

/**
 * Learners' contacts at the mail-list service. Only the cloud has its key, which can read and delete all contacts. Each
 * request is for the address of the account that asks. Without a key the contacts are kept here.
 */
export class MailList {
  private readonly contacts = new Map<string, Contact>()
  private readonly journal: Journal<Contact | { removed: string }>
  private readonly key = process.env.SENDINBLUE_API_KEY
  private readonly url = process.env.SENDINBLUE_API_URL

  constructor(
    dataFolder: string,
    private readonly outbox: Outbox,
  ) {
    this.journal = new Journal(dataFolder, 'mailList', {
      load: (snapshot) => {
        for (const contact of snapshot as Contact[]) this.contacts.set(contact.mail, contact)
      },
      replay: (entry) => {
        if ('removed' in entry) this.contacts.delete(entry.removed)
        else this.contacts.set(entry.mail, entry)
      },
      snapshot: () => [...this.contacts.values()],
    })
  }

  /** Returns the service's answer, or null when it doesn't know the contact. */
  async ask(method: Method, mail: string, attributes: Record<string, unknown>): Promise<object | null> {
    // `OPT_IN` means that the address is confirmed: only the service may set it.
    const { OPT_IN: _, ...own } = attributes
    return this.key && this.url ? this.askService(method, mail, own) : this.keep(method, mail, own)
  }

  /** Confirms the contact whose mail had this code. Returns false when there is none any more. */
  confirm(code: string | null): boolean {
    const contact = [...this.contacts.values()].find((each) => each.code === code)
    if (contact) this.journal.record({ ...contact, attributes: { ...contact.attributes, OPT_IN: true } })
    return contact !== undefined
  }

  close(): void {
    this.journal.close()
  }

  private async askService(method: Method, mail: string, attributes: object): Promise<object | null> {
    const isNew = method === 'POST'
    const body = isNew ? { email: mail, listIds: [CONFIRMED_LIST], attributes } : { attributes }
    const response = await fetch(
      `${this.url?.replace(/\/$/, '')}/v3/contacts${isNew ? '' : `/${encodeURIComponent(mail)}`}`,
      {
        method,
        headers: { accept: 'application/json', 'api-key': this.key ?? '', 'content-type': 'application/json' },
        body: isNew || method === 'PUT' ? JSON.stringify(body) : undefined,
      },
    )
    if (response.status === 404 && !isNew) return null
    if (!response.ok) throw new Error(`The mail-list service answered ${method} with ${response.status}`)
    const text = await response.text()
    return text ? JSON.parse(text) : null
  }

  private keep(method: Method, mail: string, attributes: Record<string, unknown>): object | null {
    const present = this.contacts.get(mail)
    if (method === 'POST') {
      if (present) throw new HttpError(409, { error: { status: 'ALREADY_EXISTS', message: 'The contact is there' } })
      const contact = { mail, id: Date.now(), attributes, code: randomBytes(24).toString('base64url') }
      this.journal.record(contact)
      this.outbox.add('mail', {
        to: mail,
        subject: 'Do you want mails from us?',
        link: `/confirm-mail?code=${contact.code}`,
      })
      return { id: contact.id }
    }
    if (!present) return null
    if (method === 'GET') return { id: present.id, attributes: present.attributes }
    this.journal.record(
      method === 'DELETE' ? { removed: mail } : { ...present, attributes: { ...present.attributes, ...attributes } },
    )
    return null
  }
}
