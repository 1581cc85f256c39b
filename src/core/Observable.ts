/**
 * Notifies its subscribers of every assignment to one of its fields. A change inside a field's value is no assignment: put
 * a new value there.
 */
export class Observable {
  private readonly subscribers = new Set<() => void>()

  constructor() {
    // Constructors of subclasses, and all that they start, get the proxy as `this`.
    // biome-ignore lint/correctness/noConstructorReturn: this is how the fields are watched
    return new Proxy(this, {
      set(target, field, value, receiver) {
        const isSet = Reflect.set(target, field, value, receiver)
        target.notifySubscribers()
        return isSet
      },
    })
  }

  notifySubscribers(): void {
    for (const tell of [...this.subscribers]) tell()
  }

  /** Returns what removes it again. */
  subscribe = (tell: () => void): (() => void) => {
    this.subscribers.add(tell)
    return () => this.subscribers.delete(tell)
  }
}
