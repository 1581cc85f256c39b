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
      replay: (message) => this.keep(message),
      snapshot: () => this.messages,
    })
  }

  add(kind: Message['kind'], content: Record<string, unknown>): void {
    const message = { kind, at: Date.now(), content }
    this.journal.append(message)
    this.keep(message)
    this.journal.settle()
  }

  /** Newest first. */
  list(): readonly Message[] {
    return this.messages
  }

  close(): void {
    this.journal.close()
  }

  private keep(message: Message): void {
    this.messages = [message, ...this.messages].slice(0, KEPT)
  }
}
