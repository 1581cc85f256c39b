import { Journal } from './Journal'

const KEPT = 200

export interface Message {
  kind: 'mail' | 'push'
  at: number
  content: Record<string, unknown>
}

/** Mails and pushes that a real cloud would send; here they can be read instead. */
export class Outbox {
  private messages: Message[] = []
  private readonly journal: Journal<Message>

  constructor(dataFolder: string) {
    this.journal = new Journal(dataFolder, 'outbox', {
      load: (snapshot) => {
        this.messages = snapshot as Message[]
      },
      replay: (message) => {
        this.messages = [message, ...this.messages].slice(0, KEPT)
      },
      snapshot: () => this.messages,
    })
  }

  add(kind: Message['kind'], content: Record<string, unknown>): void {
    this.journal.record({ kind, at: Date.now(), content })
  }

  /** Newest first. */
  list(): readonly Message[] {
    return this.messages
  }

  close(): void {
    this.journal.close()
  }
}
