/**
 * Notifies its readers of every assignment to one of its fields. A change inside a field's value is no assignment: put
 * a new value there.
 */
export class Observable {
  private readonly readers = new Set<() => void>()

  constructor() {
    // Constructors of subclasses, and all that they start, get the proxy as `this`.
    // biome-ignore lint/correctness/noConstructorReturn: this is how the fields are watched
    return new Proxy(this, {
      set(target, field, value, receiver) {
        const isSet = Reflect.set(target, field, value, receiver)
        target.tellReaders()
        return isSet
      },
    })
  }

  tellReaders(): void {
    for (const tell of [...this.readers]) tell()
  }

  /** Returns what removes it again. */
  addReader = (tell: () => void): (() => void) => {
    this.readers.add(tell)
    return () => this.readers.delete(tell)
  }
}
