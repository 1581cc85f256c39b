/**
 * Tells its readers of every assignment to one of its fields, whoever makes it. A change inside a field's value is no
 * assignment: put a new value there.
 */
export class Observable {
  private readonly readers = new Set<() => void>()

  constructor() {
    // Whatever a constructor below this one starts gets the same watched object as `this`.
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

  /** Gives the function that ends it. */
  addReader = (tell: () => void): (() => void) => {
    this.readers.add(tell)
    return () => this.readers.delete(tell)
  }
}
