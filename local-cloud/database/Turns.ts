const PATIENCE = 200

interface Turn {
  holder: object
  timer: NodeJS.Timeout
  waiting: { client: object; retry(): void }[]
}

/**
 * Lets clients whose transactions conflict retry one after the other. All at once, the last of a hundred would try a
 * hundred times, and the SDK gives a transaction up after 25.
 */
export class Turns {
  private readonly turns = new Map<string, Turn>()

  /** Queues a client whose transaction came too late. `retry` is called when it is its turn. */
  wait(path: string, client: object, retry: () => void): void {
    const turn = this.turns.get(path)
    if (turn && turn.holder !== client) turn.waiting.push({ client, retry })
    else this.give(path, { client, retry }, turn?.waiting ?? [])
  }

  /** Ends the turn of a client whose transaction has succeeded, or that has gone. */
  finish(path: string, client: object): void {
    const turn = this.turns.get(path)
    if (turn?.holder === client) this.next(path, turn)
  }

  leave(client: object): void {
    for (const [path, turn] of [...this.turns]) {
      turn.waiting = turn.waiting.filter((other) => other.client !== client)
      this.finish(path, client)
    }
  }

  private give(path: string, { client, retry }: Turn['waiting'][number], waiting: Turn['waiting']): void {
    clearTimeout(this.turns.get(path)?.timer)
    const turn: Turn = { holder: client, waiting, timer: setTimeout(() => this.next(path, turn), PATIENCE) }
    this.turns.set(path, turn)
    retry()
  }

  private next(path: string, { timer, waiting }: Turn): void {
    clearTimeout(timer)
    const [first, ...others] = waiting
    if (first) this.give(path, first, others)
    else this.turns.delete(path)
  }
}
